namespace Mirad.Engine;

/// <summary>
/// An object that cameras can draw: a renderer's mesh, a canvas, a particle cloud. Visuals are listed by layer, so that
/// layers that no camera draws cost nothing.
/// </summary>
public abstract class Visual
{
    private Stage? _stage;
    private int _layer;

    /// <summary>True if it is drawn.</summary>
    public bool Shown
    {
        get => _stage != null;
        set
        {
            if (value == Shown) return;
            if (value) (_stage = Stage.Current).Add(this, _layer);
            else
            {
                _stage!.Remove(this, _layer);
                _stage = null;
            }
        }
    }

    public int Layer
    {
        get => _layer;
        set
        {
            if (_layer == value) return;
            _stage?.Remove(this, _layer);
            _layer = value;
            _stage?.Add(this, value);
        }
    }

    /// <summary>Transparent objects are drawn in ascending order.</summary>
    public int SortingOrder { get; set; }

    /// <summary>Compared after the sorting order and before the distance; set by canvases.</summary>
    public int Sibling { get; set; }

    /// <summary>Its index in its layer's list.</summary>
    internal int ListIndex { get; set; } = -1;

    /// <summary>The last frame in which a camera saw it.</summary>
    internal int SeenInFrame { get; set; } = -1;

    /// <summary>In world space.</summary>
    internal abstract Bounds WorldBounds { get; }

    /// <summary>False if every camera of its layer draws it, regardless of its position.</summary>
    internal virtual bool CanBeCulled => true;

    /// <summary>Called just before a camera draws it.</summary>
    internal virtual void NotifyWillDraw(Camera camera) { }

    /// <summary>Adds its draw calls to the list.</summary>
    internal abstract void Draw(DrawList list, Camera camera, in DrawOrder order);
}
