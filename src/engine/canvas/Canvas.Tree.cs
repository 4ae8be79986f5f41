using System.Runtime.InteropServices;

namespace Mirad.Engine;

// The graphics of the canvas in drawing order. Collected again only after an object was added, moved in the tree, enabled or disabled.
public sealed partial class Canvas
{
    /// <summary>A graphic or nested canvas, with the combined effect of the groups and masks above it.</summary>
    private struct Item
    {
        public Graphic? Graphic;
        public Canvas? Inner;
        public ClipMask? Mask;
        public float Alpha;
        public bool PassesTouches;
    }

    private readonly List<Item> _items = [];
    private readonly List<LayoutGroup> _layouts = [];
    private bool _treeDirty = true;
    private bool _resized = true;
    private bool _layoutsDirty;
    private int _drawnSize;

    // Inherited from the outer canvas.
    private float _outerAlpha = 1;
    private bool _outerPassesTouches;
    private ClipMask? _outerMask;

    /// <summary>Call after something below this transform was added, removed, reordered, enabled or disabled.</summary>
    internal static void MarkTreeDirty(Transform? transform)
    {
        if (Above(transform) is { } canvas) canvas._treeDirty = true;
    }

    internal static void MarkMoved(RectTransform transform)
    {
        // Moving the canvas itself does not change its mesh, which is in the canvas's own units.
        if (transform.Canvas is null && Above(transform) is { } canvas) canvas._pictureDirty = true;
    }

    /// <summary>Call after this transform was resized, which may resize those stretched over it.</summary>
    internal static void MarkResized(RectTransform transform)
    {
        if (Above(transform) is { } canvas) canvas._pictureDirty = canvas._resized = canvas._layoutsDirty = true;
    }

    internal static void MarkPictureDirty(Transform transform)
    {
        if (Above(transform) is { } canvas) canvas._pictureDirty = true;
    }

    /// <summary>Collects the graphics again if the tree changed, then those of nested canvases. Returns true if anything changed.</summary>
    internal bool UpdateTree()
    {
        // Stretched over something outside that was resized, such as the window.
        if (_drawnSize != RectTransform.SizeVersion)
        {
            _drawnSize = RectTransform.SizeVersion;
            _pictureDirty = _resized = _layoutsDirty = true;
        }
        var changed = _treeDirty;
        if (_treeDirty)
        {
            _treeDirty = false;
            _pictureDirty = true;
            _items.Clear();
            _layouts.Clear();
            CollectGraphics(RectTransform, _outerAlpha, _outerPassesTouches, _outerMask);
            CountPictures();
            _layoutsDirty = true;
        }
        if (_layoutsDirty)
        {
            _layoutsDirty = false;
            foreach (var layout in _layouts) Layout.Mark(layout.Transform);
        }
        foreach (ref readonly var item in CollectionsMarshal.AsSpan(_items))
        {
            if (item.Inner is { } inner) changed |= inner.UpdateTree();
        }
        return changed;
    }

    private void CollectGraphics(Transform transform, float alpha, bool passesTouches, ClipMask? mask)
    {
        if (transform.GameObject.Get<CanvasGroup>() is { Enabled: true } group)
        {
            alpha *= group.Alpha;
            passesTouches |= !group.BlocksHits;
        }
        var innerMask = mask;
        foreach (var part in transform.GameObject.Components)
        {
            switch (part)
            {
                case Graphic { Enabled: true } graphic:
                    _items.Add(new Item { Graphic = graphic, Alpha = alpha, PassesTouches = passesTouches, Mask = mask });
                    break;
                case ClipMask { Enabled: true } clip:
                    clip.Outer = mask;
                    innerMask = clip;
                    break;
                case LayoutGroup { Enabled: true } layout:
                    _layouts.Add(layout);
                    break;
            }
        }
        for (var i = 0; i < transform.ChildCount; i++)
        {
            var child = transform.Child(i);
            if (!child.GameObject.ActiveSelf) continue;
            if (child is RectTransform { Canvas: { } canvas })
            {
                canvas.SetOuter(alpha, passesTouches, innerMask);
                _items.Add(new Item { Inner = canvas });
            }
            else
                CollectGraphics(child, alpha, passesTouches, innerMask);
        }
    }

    private void SetOuter(float alpha, bool passesTouches, ClipMask? mask)
    {
        _treeDirty |= passesTouches != _outerPassesTouches || !ReferenceEquals(mask, _outerMask) || alpha != _outerAlpha;
        (_outerAlpha, _outerPassesTouches, _outerMask) = (alpha, passesTouches, mask);
    }
}
