namespace Mirad.Engine;

/// <summary>Something that a canvas draws. Rebuilds its mesh only after a change.</summary>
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

    /// <summary>Null means the interface's default material.</summary>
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

    /// <summary>True if it takes touches. Texts and pure decoration let them through.</summary>
    public bool TakesHits
    {
        get => _takesHits;
        set => _takesHits = value;
    }

    /// <summary>
    /// Clips it in the device, at its rectangle and the masks around it. For materials that move the vertices, since masks clip
    /// before that. Costs a draw call.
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

    /// <summary>The nearest canvas above, or null.</summary>
    public Canvas? Canvas => Canvas.Above(Transform);

    /// <summary>Multiplies the colours without rebuilding the mesh: buttons tint their picture with it.</summary>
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

    /// <summary>Requests a new mesh.</summary>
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

    /// <summary>Makes the layout groups above query its size again.</summary>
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

    /// <summary>Resizes it to its picture's size.</summary>
    public virtual void SetNativeSize()
    {
    }

    /// <summary>The material that is used for drawing; read after the mesh was built.</summary>
    protected internal virtual Material? DrawnMaterial => _material;

    /// <summary>Builds the mesh, in units from the rectangle's pivot. The given mesh is empty.</summary>
    protected virtual void FillMesh(CanvasMesh mesh)
    {
        var rect = RectTransform.Rect;
        mesh.AddRect(rect.XMin, rect.YMin, rect.XMax, rect.YMax, UvRect.Full, Color);
    }

    /// <summary>True if a point inside the rectangle hits the graphic. The point is relative to the pivot.</summary>
    protected internal virtual bool Hits(Vector2 point) => true;

    protected override void OnEnabled()
    {
        MeshDirty = true;
        Canvas.MarkTreeDirty(Transform);
    }

    protected override void OnDisabled() => Canvas.MarkTreeDirty(Transform);

    internal bool MeshDirty { get; set; } = true;

    internal CanvasMesh Mesh { get; } = new();

    /// <summary>The rectangle's size when the mesh was built; a new size needs a new mesh.</summary>
    internal Vector2 MeshSize { get; private set; }

    /// <summary>The mesh's bounds, relative to the pivot. Letters and shadows may exceed the rectangle.</summary>
    internal Rect MeshBounds { get; private set; }

    internal virtual void RebuildMesh()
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
