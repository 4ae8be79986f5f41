using System.Runtime.InteropServices;

namespace Mirad.Engine;

// What stands on the canvas, in drawing order. Walked again only after something was added, moved in the tree or switched.
public sealed partial class Canvas
{
    /// <summary>A graphic, or a canvas between graphics, with what the groups and masks around it do to it.</summary>
    private struct Item
    {
        public Graphic? Graphic;
        public Canvas? Inner;
        public ClipMask? Mask;
        public float Alpha;
        public bool LetsFingersThrough;
    }

    private readonly List<Item> _items = [];
    private readonly List<LayoutGroup> _layouts = [];
    private bool _treeDirty = true;
    private bool _resized = true;
    private bool _layoutsDirty;
    private int _drawnSize;

    // Passed down by the canvas above.
    private float _outerAlpha = 1;
    private bool _outerLetsThrough;
    private ClipMask? _outerMask;

    /// <summary>Something below the place was added, removed, reordered or switched.</summary>
    internal static void MarkTreeDirty(Transform? place)
    {
        if (Above(place) is { } canvas) canvas._treeDirty = true;
    }

    internal static void MarkMoved(RectTransform place)
    {
        // Moving the canvas itself does not change its mesh, which is in the canvas's own units.
        if (place.Canvas is null && Above(place) is { } canvas) canvas._pictureDirty = true;
    }

    /// <summary>The place has another size, and what is stretched over it may have too.</summary>
    internal static void MarkResized(RectTransform place)
    {
        if (Above(place) is { } canvas) canvas._pictureDirty = canvas._resized = canvas._layoutsDirty = true;
    }

    internal static void MarkPictureDirty(Transform place)
    {
        if (Above(place) is { } canvas) canvas._pictureDirty = true;
    }

    /// <summary>Walks the tree if it changed, then the canvases inside. Returns whether anything changed.</summary>
    internal bool Walk()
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
            WalkObject(RectTransform, _outerAlpha, _outerLetsThrough, _outerMask);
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
            if (item.Inner is { } inner) changed |= inner.Walk();
        }
        return changed;
    }

    private void WalkObject(Transform place, float alpha, bool letsThrough, ClipMask? mask)
    {
        if (place.GameObject.Get<CanvasGroup>() is { Enabled: true } group)
        {
            alpha *= group.Alpha;
            letsThrough |= !group.BlocksHits;
        }
        var innerMask = mask;
        foreach (var part in place.GameObject.Components)
        {
            switch (part)
            {
                case Graphic { Enabled: true } graphic:
                    _items.Add(new Item { Graphic = graphic, Alpha = alpha, LetsFingersThrough = letsThrough, Mask = mask });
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
        for (var i = 0; i < place.ChildCount; i++)
        {
            var child = place.Child(i);
            if (!child.GameObject.ActiveSelf) continue;
            if (child is RectTransform { Canvas: { } canvas })
            {
                canvas.SetOuter(alpha, letsThrough, innerMask);
                _items.Add(new Item { Inner = canvas });
            }
            else
                WalkObject(child, alpha, letsThrough, innerMask);
        }
    }

    private void SetOuter(float alpha, bool letsThrough, ClipMask? mask)
    {
        _treeDirty |= letsThrough != _outerLetsThrough || !ReferenceEquals(mask, _outerMask) || alpha != _outerAlpha;
        (_outerAlpha, _outerLetsThrough, _outerMask) = (alpha, letsThrough, mask);
    }
}
