namespace Mirad.Engine;

/// <summary>All canvases of a world, and their update in each frame.</summary>
internal sealed class Canvases
{
    /// <summary>Building one text may evict another's glyphs from a full atlas; that text is then rebuilt in the next pass.</summary>
    private const int MaxPasses = 3;

    private readonly List<Canvas> _all = [];
    private bool _orderDirty = true;
    private bool _textsDirty;
    private int _atlasVersion;

    public static Canvases Current => World.Current.Canvases;

    public CanvasBatcher Batcher { get; } = new();

    public List<HitTester> HitTesters { get; } = [];

    public List<Selectable> Selectables { get; } = [];

    /// <summary>Layout groups to be arranged again.</summary>
    public List<RectTransform> DirtyLayouts { get; } = [];

    public EventSystem? EventSystem { get; set; }

    /// <summary>Incremented whenever a canvas was rebuilt.</summary>
    public int Rebuilds { get; set; }

    /// <summary>Updates all canvases. An unchanged canvas only costs a check.</summary>
    public void Frame()
    {
        foreach (var canvas in _all)
        {
            if (canvas.IsRoot && canvas.GameObject.ActiveInHierarchy) canvas.FitToScreen();
        }
        Update();
        Layout.RebuildDirty();
        for (var pass = 0; pass < MaxPasses; pass++)
        {
            Update();
            if (_atlasVersion != GlyphAtlas.Shared.Version)
            {
                _atlasVersion = GlyphAtlas.Shared.Version;
                _textsDirty = true;
            }
            foreach (var canvas in _all)
            {
                if (!canvas.GameObject.ActiveInHierarchy)
                    canvas.Hide();
                else if (canvas.IsRoot)
                {
                    if (_textsDirty) canvas.MarkTextsDirty();
                    canvas.Draw();
                }
            }
            _textsDirty = false;
            if (_atlasVersion == GlyphAtlas.Shared.Version) break;
        }
    }

    public void Add(Canvas canvas) => _all.Add(canvas);

    public void Remove(Canvas canvas) => _all.Remove(canvas);

    public void MarkOrderDirty() => _orderDirty = true;

    public void MarkTextsDirty() => _textsDirty = true;

    /// <summary>Updates what changed and numbers the canvases in drawing order.</summary>
    private void Update()
    {
        foreach (var canvas in _all)
        {
            if (canvas.IsRoot && canvas.GameObject.ActiveInHierarchy) _orderDirty |= canvas.UpdateTree();
        }
        if (!_orderDirty) return;
        _orderDirty = false;
        var next = 0;
        foreach (var canvas in _all)
        {
            if (canvas.IsRoot && canvas.GameObject.ActiveInHierarchy) next = canvas.AssignDrawOrder(next, 0);
        }
    }
}
