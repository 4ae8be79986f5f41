namespace Mirad.Engine;

/// <summary>Something that a canvas draws. It makes its own mesh, and only when it changed.</summary>
[Needs(typeof(RectTransform))]
public abstract class Graphic : Behaviour
{
    private Color _color = Color.White;
    private Color _tint = Color.White;
    private Material? _material;
    private bool _takesHits = true;
    private bool _cutAtEdges;

    public Color Color
    {
        get => _color;
        set
        {
            if (_color.Equals(value)) return;
            _color = value;
            MarkVerticesDirty();
        }
    }

    /// <summary>Null draws with the interface's own material.</summary>
    public Material? Material
    {
        get => _material;
        set
        {
            if (ReferenceEquals(_material, value)) return;
            _material = value;
            MarkMaterialDirty();
        }
    }

    /// <summary>Whether it takes touches. Texts and ornaments let them through to what lies below.</summary>
    public bool TakesHits
    {
        get => _takesHits;
        set => _takesHits = value;
    }

    /// <summary>
    /// Has the device cut it off at its rectangle, and at the masks around it. For materials that move the corners: masks cut
    /// before that. It costs a draw of its own.
    /// </summary>
    public bool CutAtEdges
    {
        get => _cutAtEdges;
        set
        {
            _cutAtEdges = value;
            MarkPictureDirty();
        }
    }

    public abstract Texture? Texture { get; }

    public RectTransform RectTransform => (RectTransform)Transform;

    /// <summary>The nearest canvas above; null while it stands in none.</summary>
    public Canvas? Canvas => Canvas.Above(Transform);

    /// <summary>Multiplies its colours without a new mesh: buttons tint their picture with it.</summary>
    public Color Tint
    {
        get => _tint;
        set
        {
            if (_tint.Equals(value)) return;
            _tint = value;
            MarkPictureDirty();
        }
    }

    public event Action? VerticesDirtied;

    public event Action? MaterialDirtied;

    public event Action? LayoutDirtied;

    /// <summary>Has the mesh made anew before the next picture.</summary>
    public void MarkVerticesDirty()
    {
        MeshDirty = true;
        MarkPictureDirty();
        VerticesDirtied?.Invoke();
    }

    public void MarkMaterialDirty()
    {
        MarkPictureDirty();
        MaterialDirtied?.Invoke();
    }

    /// <summary>Has the layout groups above ask for its size again.</summary>
    public void MarkLayoutDirty()
    {
        Layout.Mark(Transform);
        LayoutDirtied?.Invoke();
    }

    public void MarkAllDirty()
    {
        MarkLayoutDirty();
        MarkMaterialDirty();
        MarkVerticesDirty();
    }

    /// <summary>Takes the size of the shown picture.</summary>
    public virtual void SetNativeSize()
    {
    }

    /// <summary>What it is really drawn with, asked after its mesh was made.</summary>
    protected internal virtual Material? DrawnMaterial => _material;

    /// <summary>Adds what is drawn to the empty mesh, in units from the rectangle's pivot.</summary>
    protected virtual void FillMesh(CanvasMesh mesh)
    {
        var rect = RectTransform.Rect;
        mesh.AddRect(rect.XMin, rect.YMin, rect.XMax, rect.YMax, UvRect.Full, Color);
    }

    /// <summary>Whether a point inside the rectangle really meets it. The point counts from the pivot.</summary>
    protected internal virtual bool Hits(Vector2 point) => true;

    protected override void OnEnabled()
    {
        MeshDirty = true;
        Canvas.MarkTreeDirty(Transform);
    }

    protected override void OnDisabled() => Canvas.MarkTreeDirty(Transform);

    internal bool MeshDirty { get; set; } = true;

    internal CanvasMesh Mesh { get; } = new();

    /// <summary>The rectangle's size when the mesh was made: another size makes it anew.</summary>
    internal Vector2 MeshSize { get; private set; }

    /// <summary>What the mesh covers, from the pivot. Letters and shadows may stand over the rectangle's edge.</summary>
    internal Rect MeshBounds { get; private set; }

    internal void RebuildMesh()
    {
        MeshDirty = false;
        MeshSize = RectTransform.Rect.Size;
        Mesh.Clear();
        FillMesh(Mesh);
        foreach (var component in GameObject.Components)
        {
            if (component is MeshModifier { IsActiveAndEnabled: true } modifier) modifier.Modify(Mesh);
        }
        MeshBounds = Mesh.MeasureBounds();
    }

    private void MarkPictureDirty()
    {
        if (IsActiveAndEnabled) Canvas.MarkPictureDirty(Transform);
    }
}
