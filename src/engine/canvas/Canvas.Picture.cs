using System.Runtime.InteropServices;

namespace Mirad.Engine;

// The output for the device: the meshes of all graphics, merged into as few batches as their order allows.
public sealed partial class Canvas
{
    /// <summary>One per run of graphics between nested canvases, so that those are drawn at the right depth.</summary>
    private readonly List<CanvasPicture> _pictures = [];
    private int _pictureCount = 1;
    private bool _pictureDirty = true;

    /// <summary>Counts the rebuilds; an idle canvas stays at its number.</summary>
    internal int Rebuilds { get; private set; }

    /// <summary>What the device draws of this canvas.</summary>
    internal IEnumerable<CanvasPicture> Pictures => _pictures.Where(picture => picture.Shown);

    /// <summary>Assigns the drawing order of all pictures. Returns the next free number.</summary>
    internal int AssignDrawOrder(int next, int order)
    {
        if (_overrideSorting || IsRoot) order = _sortingOrder;
        var picture = 0;
        SetDrawOrder(picture, next++, order);
        foreach (ref readonly var item in CollectionsMarshal.AsSpan(_items))
        {
            if (item.Inner is not { } inner) continue;
            next = inner.AssignDrawOrder(next, order);
            SetDrawOrder(++picture, next++, order);
        }
        DrawOrder = order;
        return next;
    }

    /// <summary>Its sorting order, or that of the outer canvas.</summary>
    internal int DrawOrder { get; private set; }

    private void CountPictures()
    {
        _pictureCount = 1;
        foreach (ref readonly var item in CollectionsMarshal.AsSpan(_items))
        {
            if (item.Inner is not null) _pictureCount++;
        }
        while (_pictures.Count < _pictureCount) _pictures.Add(new CanvasPicture());
    }

    private void SetDrawOrder(int picture, int sibling, int order)
    {
        _pictures[picture].Sibling = sibling;
        _pictures[picture].SortingOrder = order;
    }

    /// <summary>Rebuilds the meshes that changed.</summary>
    internal void Draw()
    {
        if (_resized) MarkResizedGraphics();
        if (_pictureDirty) RebuildPicture();
        _resized = _pictureDirty = false;
        var shown = IsActiveAndEnabled;
        for (var i = 0; i < _pictures.Count; i++)
        {
            var picture = _pictures[i];
            picture.Shown = shown && i < _pictureCount && picture.VertexCount > 0;
            if (!picture.Shown) continue;
            picture.Layer = GameObject.Layer;
            picture.ToWorld = Transform.LocalToWorld;
        }
        foreach (ref readonly var item in CollectionsMarshal.AsSpan(_items))
        {
            if (item.Inner is { } inner) inner.Draw();
        }
    }

    internal void MarkTextsDirty()
    {
        _pictureDirty = true;
        foreach (ref readonly var item in CollectionsMarshal.AsSpan(_items))
        {
            if (item.Graphic is Text text) text.MarkVerticesDirty();
            if (item.Inner is { } inner) inner.MarkTextsDirty();
        }
    }

    internal void Hide()
    {
        foreach (var picture in _pictures) picture.Shown = false;
    }

    private void DropPictures()
    {
        foreach (var picture in _pictures) picture.Dispose();
        _pictures.Clear();
    }

    private void MarkResizedGraphics()
    {
        foreach (ref readonly var item in CollectionsMarshal.AsSpan(_items))
        {
            if (item.Graphic is { MeshDirty: false } graphic && !graphic.MeshSize.Equals(graphic.RectTransform.Rect.Size))
                graphic.MarkVerticesDirty();
        }
    }

    private void RebuildPicture()
    {
        Rebuilds++;
        Canvases.Current.Rebuilds++;
        var batcher = Canvases.Current.Batcher;
        var toCanvas = Transform.WorldToLocal;
        var picture = 0;
        batcher.Begin(_pictures[picture]);
        foreach (ref readonly var item in CollectionsMarshal.AsSpan(_items))
        {
            if (item.Graphic is { } graphic)
            {
                if (graphic.MeshDirty) graphic.RebuildMesh();
                batcher.Add(graphic, item.Alpha, item.Mask, toCanvas);
            }
            else
            {
                batcher.End();
                batcher.Begin(_pictures[++picture]);
            }
        }
        batcher.End();
    }
}
