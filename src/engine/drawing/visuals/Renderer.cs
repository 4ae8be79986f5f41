namespace Mirad.Engine;

/// <summary>Draws something at its object's transform.</summary>
public abstract class Renderer : Component
{
    private readonly RendererVisual _visual;
    private Material?[] _materials = [];
    private ulong _own;
    private bool _enabled = true;
    private bool _wasVisible;
    private PropertyBlock? _properties;
    private Action? _becameVisible;
    private Action? _becameInvisible;

    private protected Renderer() => _visual = new RendererVisual(this);

    public bool Enabled
    {
        get => _enabled;
        set
        {
            _enabled = value;
            Refresh();
        }
    }

    /// <summary>In world space.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Transparent objects are drawn in ascending order.</summary>
    public int SortingOrder { get => _visual.SortingOrder; set => _visual.SortingOrder = value; }

    /// <summary>Index into <see cref="RenderSettings.Lightmaps"/>; -1 for none.</summary>
    public int LightmapIndex { get; set; } = -1;

    /// <summary>Scale in x and y, offset in z and w.</summary>
    public Vector4 LightmapScaleOffset { get; set; } = new(1, 1, 0, 0);

    /// <summary>Only stored for callers. A shader's tags decide if it casts shadows, a keyword if it receives them.</summary>
    public bool CastsShadows { get; set; } = true;

    /// <inheritdoc cref="CastsShadows"/>
    public bool ReceivesShadows { get; set; } = true;

    /// <summary>The first material; other objects may use it too.</summary>
    public Material? SharedMaterial
    {
        get => _materials.Length == 0 ? null : _materials[0];
        set
        {
            if (_materials.Length == 0) _materials = new Material?[1];
            _materials[0] = value;
            _own &= ~1ul;
        }
    }

    /// <summary>One per part of the mesh. If there are fewer, the last is used for all remaining parts; extra materials draw the last part again.
    /// Returns a copy of the array.</summary>
    public Material?[] SharedMaterials
    {
        get => [.. _materials];
        set
        {
            _materials = [.. value];
            _own = 0;
        }
    }

    /// <summary>This renderer's own material: the first read copies the shared one.</summary>
    [NotData]
    public Material? Material
    {
        get => OwnMaterial(0);
        set
        {
            SharedMaterial = value;
            _own |= 1;
        }
    }

    /// <inheritdoc cref="Material"/>
    [NotData]
    public Material?[] Materials
    {
        get
        {
            for (var i = 0; i < _materials.Length; i++) OwnMaterial(i);
            return SharedMaterials;
        }
        set
        {
            SharedMaterials = value;
            _own = ~0ul;
        }
    }

    /// <summary>True if a camera saw it in this frame or the last.</summary>
    public bool IsVisible => _visual.SeenInFrame >= Clock.Frame - 1;

    /// <summary>Raised when it becomes visible to a first camera, and when it is no longer visible to any.</summary>
    public event Action? BecameVisible
    {
        add { _becameVisible += value; WatchVisibility(); }
        remove => _becameVisible -= value;
    }

    /// <inheritdoc cref="BecameVisible"/>
    public event Action? BecameInvisible
    {
        add { _becameInvisible += value; WatchVisibility(); }
        remove => _becameInvisible -= value;
    }

    /// <summary>Raised just before a camera draws it. The handler may render other cameras first.</summary>
    public event Action<Camera>? WillDraw;

    internal int MaterialCount => _materials.Length;

    internal PropertyBlock? Properties => _properties is { IsEmpty: false } ? _properties : null;

    internal Texture2D? Lightmap => (uint)LightmapIndex < (uint)RenderSettings.Lightmaps.Count ? RenderSettings.Lightmaps[LightmapIndex] : null;

    /// <summary>Copies the values; they override the material's. Null or an empty block clears them.</summary>
    public void SetProperties(PropertyBlock? properties)
    {
        if (properties == null || properties.IsEmpty) _properties?.Clear();
        else (_properties ??= new PropertyBlock()).CopyFrom(properties);
    }

    public void GetProperties(PropertyBlock into)
    {
        into.Clear();
        if (_properties != null) into.Add(_properties);
    }

    internal abstract void Draw(DrawList list, Camera camera, in DrawOrder order);

    /// <summary>The material for a part of the mesh, or null.</summary>
    internal Material? PartMaterial(int part)
    {
        if (_materials.Length == 0) return null;
        var material = _materials[Math.Min(part, _materials.Length - 1)];
        return material != null ? material : null;
    }

    internal override void Refresh()
    {
        _visual.Layer = GameObject.Layer;
        _visual.Shown = _enabled && !IsDestroyed && GameObject.ActiveInHierarchy;
    }

    internal override void LayerChanged() => _visual.Layer = GameObject.Layer;

    protected override void OnReleased() => _visual.Shown = false;

    internal void NotifyWillDraw(Camera camera) => WillDraw?.Invoke(camera);

    /// <summary>Raises the visibility events for the last frame.</summary>
    internal void ReportVisibility()
    {
        var visible = _visual.SeenInFrame == Clock.Frame;
        if (visible == _wasVisible) return;
        _wasVisible = visible;
        (visible ? _becameVisible : _becameInvisible)?.Invoke();
    }

    private void WatchVisibility()
    {
        var watched = Stage.Current.Watched;
        if (!watched.Contains(this)) watched.Add(this);
    }

    private Material? OwnMaterial(int index)
    {
        if (index >= _materials.Length) return null;
        var material = _materials[index];
        if (material == null || (_own >> index & 1) != 0) return material;
        _own |= 1ul << index;
        return _materials[index] = new Material(material);
    }

    private sealed class RendererVisual(Renderer owner) : Visual
    {
        internal override Bounds WorldBounds => owner.Bounds;

        internal override void NotifyWillDraw(Camera camera) => owner.NotifyWillDraw(camera);

        internal override void Draw(DrawList list, Camera camera, in DrawOrder order) => owner.Draw(list, camera, order);
    }
}
