using System.Runtime.CompilerServices;
using Common;

namespace Mirad;

/// <summary>
/// The look of a new pooled widget. Its users add badges to it, recolour it and fill in its texts; the next one gets it as new.
/// </summary>
internal sealed class PooledLook
{
    private static readonly ConditionalWeakTable<GameObject, PooledLook> s_looks = [];

    private readonly Dictionary<Transform, (bool Shown, Vector3 Scale)> _children = [];
    private readonly List<(Graphic Graphic, bool Enabled, Color Color, Material? Material, string? Text)> _graphics = [];

    private readonly string _pool;

    private PooledLook(GameObject widget, string pool)
    {
        _pool = pool;
        foreach (var child in widget.Transform) _children.Add(child, (child.GameObject.ActiveSelf, child.LocalScale));
        foreach (var graphic in widget.GetAllInChildren<Graphic>(true))
            _graphics.Add((graphic, graphic.Enabled, graphic.Color, graphic.Material, (graphic as Text)?.Value));
    }

    /// <summary>Does nothing for a widget that was used before.</summary>
    public static void Remember(GameObject widget, string pool) => s_looks.GetValue(widget, made => new PooledLook(made, pool));

    /// <summary>Scripts may release a widget with the function of another pool.</summary>
    public static bool IsFrom(string pool, GameObject widget) => s_looks.TryGetValue(widget, out var look) && look._pool == pool;

    public static void Restore(GameObject widget)
    {
        if (!s_looks.TryGetValue(widget, out var look)) return;
        foreach (var child in widget.Transform)
        {
            var known = look._children.TryGetValue(child, out var own);
            KivoUtils.SetActiveSelf(child, own.Shown);
            if (known) child.LocalScale = own.Scale;
        }
        foreach (var (graphic, enabled, color, material, text) in look._graphics)
        {
            if (graphic == null) continue;
            (graphic.Enabled, graphic.Color, graphic.Material) = (enabled, color, material);
            if (graphic is Text label) label.Value = text!;
        }
    }
}
