/*
 * Blends clips in two phases: Add is called for each clip state and accumulates weighted samples
 * in shared targets, then Write has each target apply its result. The first Add of a state binds
 * its tracks to transforms and fields below the root, and the state keeps that binding for later
 * calls. Clear forgets the targets.
 */
namespace Mirad.Engine;

/// <summary>Blends the playing clips of a tree and applies the result.</summary>
internal sealed class PoseWriter
{
    private readonly List<MoveTarget> _moves = [];
    private readonly List<FieldTarget> _fields = [];
    private readonly Dictionary<Transform, MoveTarget> _moveOf = [];
    /// <summary>
    /// A null value records a field that was not found, so the lookup isn't repeated.
    /// </summary>
    private readonly Dictionary<(GameObject, string), FieldTarget?> _fieldOf = [];

    public void Add(Transform root, ClipState state, WrapMode wrap)
    {
        if (state.Moves == null) Bind(root, state);
        var (time, weight, clip) = (state.PoseTime(wrap), state.Weight, state.Clip);
        for (var i = 0; i < clip.Moves.Count; i++)
        {
            // The binding has one entry per track in clip order, null where no transform matched;
            // such tracks are skipped.
            if (state.Moves![i] is not { } target) continue;
            var track = clip.Moves[i];
            if (track.Position != null)
            {
                // Each track owns three neighbouring hints, for position, rotation and scale:
                // track 2 uses 6, 7 and 8.
                var fraction = track.Position.Find(time, ref state.Hints[i * 3], out var from, out var to);
                target.AddPosition(Vector3.LerpUnclamped(from, to, fraction), weight);
            }
            if (track.Rotation != null)
            {
                var fraction = track.Rotation.Find(time, ref state.Hints[i * 3 + 1], out var from, out var to);
                target.AddRotation(Quaternion.LerpUnclamped(from, to, fraction), weight);
            }
            if (track.Scale != null)
            {
                var fraction = track.Scale.Find(time, ref state.Hints[i * 3 + 2], out var from, out var to);
                target.AddScale(Vector3.LerpUnclamped(from, to, fraction), weight);
            }
        }
        for (var i = 0; i < clip.Fields.Count; i++) state.Fields![i]?.Add(clip.Fields[i].Curve.Evaluate(time), weight);
    }

    public void Write()
    {
        foreach (var target in _moves) target.Write();
        foreach (var target in _fields) target.Write();
    }

    /// <summary>
    /// States that are already bound keep their old targets, which Write no longer visits; they
    /// reach it again only once their Moves is null and Add rebinds them.
    /// </summary>
    public void Clear()
    {
        _moves.Clear();
        _fields.Clear();
        _moveOf.Clear();
        _fieldOf.Clear();
    }

    private void Bind(Transform root, ClipState state)
    {
        var clip = state.Clip;
        state.Hints = new int[clip.Moves.Count * 3];
        state.Moves = [.. clip.Moves.Select(track => Find(root, track.Path) is { } transform ? MoveOf(transform) : null)];
        state.Fields = [.. clip.Fields.Select(track => Find(root, track.Path) is { } transform ? FieldOf(transform.GameObject, track.Field) : null)];
    }

    /// <summary>
    /// States that move the same transform get the same target, so their weights meet there and it
    /// is written once.
    /// </summary>
    private MoveTarget MoveOf(Transform transform)
    {
        if (!_moveOf.TryGetValue(transform, out var target)) _moves.Add(_moveOf[transform] = target = new(transform));
        return target;
    }

    private FieldTarget? FieldOf(GameObject item, string field)
    {
        if (!_fieldOf.TryGetValue((item, field), out var target))
        {
            _fieldOf[(item, field)] = target = FieldTarget.Find(item, field);
            if (target != null) _fields.Add(target);
        }
        return target;
    }

    // Characters that share bones but not the whole hierarchy can share clips: the bone is then found by name alone.
    private static Transform? Find(Transform root, string path) => root.Find(path) ?? FindDescendant(root, path[(path.LastIndexOf('/') + 1)..]);

    /// <summary>
    /// Depth first: a child's whole subtree is searched before its next sibling, and the first
    /// match wins. The starting transform itself is not tested.
    /// </summary>
    private static Transform? FindDescendant(Transform transform, string name)
    {
        foreach (var child in transform)
        {
            if (child.Name == name) return child;
            if (FindDescendant(child, name) is { } found) return found;
        }
        return null;
    }
}
