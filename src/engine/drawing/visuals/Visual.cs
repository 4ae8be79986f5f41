namespace Mirad.Engine;

/// <summary>
/// One object that cameras can draw: a renderer's mesh, a canvas, a cloud of particles. It is listed by layer, so that
/// whatever stands on a layer that no camera draws costs nothing.
/// </summary>
public abstract class Visual
{
    private Stage? _stage;
    private int _layer;

    /// <summary>Whether it is drawn at all.</summary>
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

    /// <summary>Among transparent objects, a higher one is drawn on top.</summary>
    public int SortingOrder { get; set; }

    /// <summary>Decides between equal sorting orders before distance does: canvases number themselves here.</summary>
    public int Sibling { get; set; }

    /// <summary>Its place in its layer's list.</summary>
    internal int ListIndex { get; set; } = -1;

    /// <summary>The last frame in which a camera saw it.</summary>
    internal int SeenInFrame { get; set; } = -1;

    /// <summary>In world space.</summary>
    internal abstract Bounds WorldBounds { get; }

    /// <summary>False for what every camera of its layer draws, wherever it stands.</summary>
    internal virtual bool CanBeCulled => true;

    /// <summary>Runs just before a camera draws it.</summary>
    internal virtual void Announce(Camera camera) { }

    /// <summary>Adds its draws to the list.</summary>
    internal abstract void Draw(DrawList list, Camera camera, in DrawOrder order);
}
