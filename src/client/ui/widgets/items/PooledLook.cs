/*
 * Records the components, layout and graphics of a widget once, and writes them back when the
 * widget is to be used again. Remember has to run while the widget still looks as new, because
 * Restore returns it to whatever was recorded then. The two meet in a static table keyed by the
 * widget, where the first record stays. A widget without a record only has its presses forgotten.
 */
using System.Runtime.CompilerServices;
using Common;

namespace Mirad;

/// <summary>
/// The look of a new pooled widget. Its users listen to it, resize it, recolour it, add badges and fill in texts and pictures; the next one
/// gets it as new.
/// </summary>
internal sealed class PooledLook
{
    /// <summary>
    /// Keys are held weakly, even though a record refers to parts of its own widget, so remembering
    /// a widget doesn't keep it in memory.
    /// </summary>
    private static readonly ConditionalWeakTable<GameObject, PooledLook> s_looks = [];

    private readonly string _pool;
    /// <summary>
    /// Compared by reference, so that membership doesn't depend on an equality which components
    /// define themselves.
    /// </summary>
    private readonly HashSet<Component> _components;
    private readonly Dictionary<Transform, (bool Shown, Vector3 Scale)> _parts = [];
    private readonly List<(RectTransform Rect, Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Pivot, Vector2 Size, Vector2 Position)> _places = [];
    private readonly List<(Graphic Graphic, bool Enabled, bool TakesHits, Color Color, Material? Material, object? Content)> _graphics = [];

    private PooledLook(GameObject widget, string pool)
    {
        _pool = pool;
        _components = new(widget.GetAllInChildren<Component>(true), ReferenceEqualityComparer.Instance);
        // The root is left out, so Restore doesn't touch its active state and scale. Its rectangle
        // is recorded below like the others.
        foreach (var part in widget.GetAllInChildren<Transform>(true))
            if (part != widget.Transform) _parts.Add(part, (part.GameObject.ActiveSelf, part.LocalScale));
        foreach (var rect in widget.GetAllInChildren<RectTransform>(true))
            _places.Add((rect, rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta, rect.AnchoredPosition));
        foreach (var graphic in widget.GetAllInChildren<Graphic>(true))
            _graphics.Add((graphic, graphic.Enabled, graphic.TakesHits, graphic.Color, graphic.Material, ContentOf(graphic)));
    }

    /// <summary>Does nothing for a widget that was used before.</summary>
    public static void Remember(GameObject widget, string pool) => s_looks.GetValue(widget, made => new PooledLook(made, pool));

    /// <summary>Scripts may release a widget with the function of another pool.</summary>
    public static bool IsFrom(string pool, GameObject widget) => s_looks.TryGetValue(widget, out var look) && look._pool == pool;

    public static void Restore(GameObject widget)
    {
        EventSystem.ForgetPresses(widget.Transform);
        if (!s_looks.TryGetValue(widget, out var look)) return;
        // Destroys only components that were added to recorded objects. An object added later has
        // no Transform in the set and keeps its components: a script put on an original icon goes,
        // while a badge cloned under the root stays whole and is hidden by the next loop.
        foreach (var component in widget.GetAllInChildren<Component>(true))
            if (look._components.Contains(component.Transform) && !look._components.Contains(component)) EngineObject.DestroyNow(component);
        foreach (var child in widget.Transform)
            if (!look._parts.ContainsKey(child)) KivoUtils.SetActiveSelf(child, false);
        foreach (var (part, (shown, scale)) in look._parts)
        {
            // The user may have destroyed the part. It then equals null although the record still
            // holds it, and it isn't created again.
            if (part == null) continue;
            KivoUtils.SetActiveSelf(part, shown);
            part.LocalScale = scale;
        }
        foreach (var (rect, anchorMin, anchorMax, pivot, size, position) in look._places)
        {
            if (rect == null) continue;
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta, rect.AnchoredPosition) = (anchorMin, anchorMax, pivot, size, position);
        }
        foreach (var (graphic, enabled, takesHits, color, material, content) in look._graphics)
        {
            if (graphic == null) continue;
            (graphic.Enabled, graphic.TakesHits, graphic.Color, graphic.Material) = (enabled, takesHits, color, material);
            // The casts must match the tuples built in ContentOf, element by element; a type
            // changed in only one of them throws here.
            switch (graphic)
            {
                case Text label:
                    (label.Value, label.Size, label.Anchor, var outline) = ((string, int, TextAnchor, Color))content!;
                    LuaCallCS.SetTextEffectColor(label, outline);
                    break;
                case Image image:
                    image.Sprite = (Sprite?)content;
                    break;
                case RawImage image:
                    (image.Picture, image.UvRect) = ((Texture?, Rect))content!;
                    break;
            }
        }
    }

    /// <summary>
    /// Boxes what is specific to a type of graphic. Other types give null and have no case in
    /// Restore, so only their common properties come back.
    /// </summary>
    private static object? ContentOf(Graphic graphic) => graphic switch
    {
        Text label => (label.Value, label.Size, label.Anchor, LuaCallCS.GetTextEffectColor(label)),
        Image image => image.Sprite,
        RawImage image => (image.Picture, image.UvRect),
        _ => null,
    };
}
