/*
 * Plays effects for an owner and remembers their ids, so that they can be stopped, slowed or moved
 * together. Each way to play runs through the same steps: Load gets an effect from the manager,
 * the effect is placed in the scene, and Start sets it up, plays it and lists its id. The list
 * holds ids and not effects, so each use asks the manager again and must expect null for an effect
 * that is gone.
 */
using Mirad;

namespace ZuzOzidi.VFX;

/// <summary>The effects of one character. Bound ones are attached to it and move with it automatically.</summary>
public sealed class BindVFXContainer
{
    private readonly List<uint> m_vfxIds = [];
    private Transform? m_owner;

    private static VFXManager Effects => VFXManager.Instance;

    /// <summary>
    /// Effects of a previous owner are stopped; binding the same owner again leaves them running.
    /// </summary>
    public void Bind(Transform owner)
    {
        if (m_owner != owner) StopAll();
        m_owner = owner;
    }

    /// <summary>Removes finished effects from the list, and returns how many are left.</summary>
    public int Update()
    {
        // The pattern also matches null, so ids that the manager no longer knows are dropped along
        // with finished ones.
        m_vfxIds.RemoveAll(static id => Effects.Get(id) is not { IsFinished: false });
        return m_vfxIds.Count;
    }

    public void StopAll() => StopWhere(static _ => true);

    /// <summary>
    /// Any parent counts as bound, not just the current owner.
    /// </summary>
    public void StopAllBinded() => StopWhere(static effect => effect.transform != null && effect.transform.Parent != null);

    // A callback on an effect's end may play the next effect here.
    private void StopWhere(Predicate<VFXBase> stops)
    {
        // The loop runs over a copy, because a callback that adds to the list would break its
        // enumeration. An effect started that way is not in the copy and so keeps playing.
        var known = ListPool<uint>.Get();
        known.AddRange(m_vfxIds);
        foreach (var id in known)
            if (Effects.Get(id) is { } effect && stops(effect)) Effects.Remove(id);
        ListPool<uint>.Release(known);
        Update();
    }

    /// <summary>Moves all attached effects from one object to another.</summary>
    public void SwitchBindedParent(Transform current, Transform target)
    {
        foreach (var id in m_vfxIds)
        {
            if (Effects.Get(id)?.transform is { } place && place.Parent == current) place.SetParent(target);
        }
        Update();
    }

    /// <summary>Detaches an effect, which continues at its current position.</summary>
    public bool SeparateBindedVFXId(uint id)
    {
        // Once its id is off the list, StopAll and SetSpeed no longer reach the effect.
        if (!m_vfxIds.Remove(id) || Effects.Get(id)?.transform is not { } place || place.Parent == null) return false;
        place.SetParent(null);
        return true;
    }

    public bool Stop(uint id)
    {
        // 0 is what Play returns on failure. The result tells whether the id was listed; if the
        // manager doesn't remove the effect at once, the id stays until a later Update.
        if (id == 0 || !m_vfxIds.Contains(id)) return false;
        if (Effects.RemoveImmediate(id)) m_vfxIds.Remove(id);
        return true;
    }

    public void SetSpeed(float speed)
    {
        // Affects the effects listed now; later ones start with the speed given to Play.
        foreach (var id in m_vfxIds) Effects.Get(id)?.SetSpeedScale(speed);
    }

    /// <summary>Only in the main city may loading an effect block the game.</summary>
    public static bool IsAsyncLoad(string path, bool withRootPath) =>
        !GameSceneManager.Instance.IsMainScene && !Effects.ExistsInPool(path, withRootPath, -1);

    /// <param name="place">The object it is attached to, or at whose position it plays; null for the owner.</param>
    public uint Play(string path, bool bind, Transform? place, Vector3? direction, int layer, float speedScale, float scaleSize, Vector3? offset,
        bool withRootPath, bool async, bool useHighQuality)
    {
        var effect = Load<VFXffect>(path, withRootPath, async, useHighQuality);
        if (effect?.transform is not { } at) return 0;
        var parent = place != null ? place : m_owner;
        // Here -1 means the layer of the parent or owner, even for an unbound effect. In the
        // generic overloads it reaches Start, which then leaves the layers alone.
        if (layer == -1) layer = parent != null ? parent.GameObject.Layer : LayerUtils.VFX;
        Put(at, bind, parent, place);
        if (direction is { } ahead) at.Rotation = Quaternion.Look(ahead);
        // Added after Put has set the position: along the parent's axes for a bound effect, along
        // the world's for an unbound one.
        if (offset is { } aside) at.LocalPosition += aside;
        return Start(effect, layer, speedScale, scaleSize);
    }

    public uint Play(string path, Vector3 point, Vector3? direction, int layer, float speedScale, float scaleSize,
        bool withRootPath, bool async, bool useHighQuality)
    {
        Play<VFXffect>(path, out var id, point, layer, speedScale, scaleSize, withRootPath, async, useHighQuality);
        // The generic overload resets the rotation, so the direction has to be applied after it.
        // If loading failed, the id is 0.
        if (direction is { } ahead && Effects.Get(id)?.transform is { } at) at.Rotation = Quaternion.Look(ahead);
        return id;
    }

    public T? Play<T>(string path, out uint id, int layer, bool bind, Transform? place, float speedScale, float scaleSize, bool withRootPath,
        bool async,
        bool useHighQuality) where T : VFXBase, new()
    {
        id = 0;
        var effect = Load<T>(path, withRootPath, async, useHighQuality);
        if (effect?.transform is not { } at) return null;
        Put(at, bind, place != null ? place : m_owner, place);
        // Put has copied the rotation of the place to an unbound effect; this overload takes over
        // only the position.
        if (!bind) at.LocalRotation = Quaternion.Identity;
        id = Start(effect, layer, speedScale, scaleSize);
        return effect;
    }

    public T? Play<T>(string path, out uint id, Vector3 point, int layer, float speedScale, float scaleSize, bool withRootPath, bool async,
        bool useHighQuality) where T : VFXBase, new()
    {
        id = 0;
        var effect = Load<T>(path, withRootPath, async, useHighQuality);
        if (effect?.transform is not { } at) return null;
        at.SetParent(null);
        at.Position = point;
        at.LocalRotation = Quaternion.Identity;
        id = Start(effect, layer, speedScale, scaleSize);
        return effect;
    }

    private T? Load<T>(string path, bool withRootPath, bool async, bool useHighQuality) where T : VFXBase, new()
    {
        // Clearing out here keeps finished ids from piling up between calls of Update.
        Update();
        // A caller can demand asynchronous loading but not rule it out: false still loads that way
        // outside the main scene when the pool lacks the effect.
        return Effects.RequireLoad<T>(path, withRootPath, async || IsAsyncLoad(path, withRootPath), useHighQuality);
    }

    private static void Put(Transform at, bool bind, Transform? parent, Transform? place)
    {
        if (bind)
        {
            at.SetParent(parent, false);
            at.LocalPosition = Vector3.Zero;
            at.LocalRotation = Quaternion.Identity;
            return;
        }
        // Detached first, so that the effect doesn't follow its former parent. Without a place it
        // lands at the world's origin, where an offset from Play then acts as its position.
        at.SetParent(null);
        at.Position = place != null ? place.Position : Vector3.Zero;
        at.Rotation = place != null ? place.Rotation : Quaternion.Identity;
    }

    private uint Start(VFXBase effect, int layer, float speedScale, float scaleSize)
    {
        // Callers have checked that the transform isn't null.
        var at = effect.transform!;
        if (layer != -1) Common.KivoUtils.SetLayer(at, layer, recursive: true);
        // The object comes from a pool and may still have the scale of an earlier use.
        at.LocalScale = Vector3.One;
        effect.SetSpeedScale(speedScale);
        effect.SetScaleSize(scaleSize);
        effect.Play(true, true);
        m_vfxIds.Add(effect.id);
        return effect.id;
    }
}
