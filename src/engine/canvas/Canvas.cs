namespace Mirad.Engine;

/// <summary>Draws the graphics below its object, down to the next canvas, in the order of the tree.</summary>
/// <remarks>
/// A canvas without another one above it fills the view of its camera. Each canvas is made anew by itself, so put what changes
/// every frame on one of its own. It shows on the layer of its own object: moving that object to another layer hides or shows it whole.
/// </remarks>
[Needs(typeof(RectTransform))]
public sealed partial class Canvas : Behaviour
{
    private bool _overrideSorting;
    private int _sortingOrder;
    private float _scaleFactor = 1;

    /// <summary>Whose view the canvas fills. When null, it takes the first flat camera that shows its layer. Nested canvases follow the one
    /// above.</summary>
    public Camera? Camera { get; set; }

    /// <summary>The camera that the canvas is made for; null while none shows its layer.</summary>
    public Camera? ViewCamera => Root.Camera != null ? Root.Camera : FlatCameraFor(Root.GameObject.Layer);

    /// <summary>How far in front of its camera it stands, in world units.</summary>
    public float PlaneDistance { get; set; } = 1;

    /// <summary>Gives a nested canvas a sorting order of its own, instead of its place in the canvas above.</summary>
    public bool OverrideSorting
    {
        get => _overrideSorting;
        set
        {
            _overrideSorting = value;
            Canvases.Current.MarkOrderDirty();
        }
    }

    /// <summary>Among canvases, effects and models before one camera, a higher one is drawn on top.</summary>
    public int SortingOrder
    {
        get => _sortingOrder;
        set
        {
            _sortingOrder = value;
            Canvases.Current.MarkOrderDirty();
        }
    }

    /// <summary>Screen pixels for each canvas unit.</summary>
    public float ScaleFactor => Root._scaleFactor;

    public bool IsRoot => Outer == null;

    /// <summary>The canvas around this one; null for a root.</summary>
    public Canvas? Outer => Transform.Parent == null ? null : Above(Transform.Parent);

    public Canvas Root
    {
        get
        {
            var canvas = this;
            while (canvas.Outer is { } outer) canvas = outer;
            return canvas;
        }
    }

    public RectTransform RectTransform => (RectTransform)Transform;

    /// <summary>Brings all canvases up to date before the frame does, for a camera that is told to draw now.</summary>
    public static void UpdateAll() => World.Current.Canvases.Frame();

    /// <summary>The canvas that draws what stands at this place in the tree; null outside of canvases.</summary>
    public static Canvas? Above(Transform? transform)
    {
        for (; transform != null; transform = transform.Parent)
        {
            if (transform is RectTransform { Canvas: { } canvas }) return canvas;
        }
        return null;
    }

    /// <summary>A screen point on the plane of this canvas, in world space.</summary>
    public Vector3 ScreenToWorld(Vector2 screen)
    {
        var root = Root;
        var size = root.RectTransform.Rect.Size;
        var point = screen / root._scaleFactor - size * root.RectTransform.Pivot;
        return root.Transform.TransformPoint(point);
    }

    /// <summary>A screen point in the units of a rectangle of this canvas, from its pivot.</summary>
    public Vector2 ScreenToLocal(Vector2 screen, RectTransform rect) => rect.InverseTransformPoint(ScreenToWorld(screen));

    protected override void OnCreated()
    {
        RectTransform.Canvas = this;
        Canvases.Current.Add(this);
        // What the canvas above has drawn until now is this one's from here on.
        MarkTreeDirty(Transform.Parent);
    }

    protected override void OnEnabled() => Canvases.Current.MarkOrderDirty();

    protected override void OnDestroyed()
    {
        RectTransform.Canvas = null;
        MarkTreeDirty(Transform);
        Canvases.Current.Remove(this);
        DropPictures();
    }

    private static Camera? FlatCameraFor(int layer)
    {
        foreach (var camera in Camera.All)
        {
            if (camera.Orthographic && (camera.CullingMask >> layer & 1) != 0) return camera;
        }
        return null;
    }

    /// <summary>Sizes a root canvas so that it fills its camera's view.</summary>
    internal void FitToScreen()
    {
        var screen = new Vector2(Screen.Width, Screen.Height);
        var scaler = GameObject.Get<CanvasScaler>();
        var factor = scaler != null && scaler.Enabled ? scaler.FactorFor(screen) : 1;
        if (factor != _scaleFactor)
        {
            _scaleFactor = factor;
            Canvases.Current.MarkTextsDirty();
        }
        var size = screen / factor;
        if (!RectTransform.SizeDelta.Equals(size)) RectTransform.SizeDelta = size;

        var camera = ViewCamera;
        if (camera == null) return;
        var place = camera.Transform;
        var height = camera.Orthographic
            ? 2 * camera.OrthographicSize
            : 2 * PlaneDistance * MathF.Tan(camera.FieldOfView * MathF.PI / 360);
        var scale = height / size.y;
        if (RectTransform.LocalScale.x != scale) RectTransform.LocalScale = new Vector3(scale, scale, scale);
        var position = place.Position + place.Forward * PlaneDistance;
        if (!RectTransform.Position.Equals(position)) RectTransform.Position = position;
        if (!RectTransform.Rotation.Equals(place.Rotation)) RectTransform.Rotation = place.Rotation;
    }
}
