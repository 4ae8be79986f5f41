namespace Mirad.Engine;

/// <summary>Draws the graphics below its object in tree order. Nested canvases draw their own part.</summary>
/// <remarks>
/// A root canvas fills the view of its camera. Each canvas is rebuilt separately, so put what changes every frame on a canvas of its
/// own. All of it is visible if its own object's layer is; the layers of the children don't matter.
/// </remarks>
[Needs(typeof(RectTransform))]
public sealed partial class Canvas : Behaviour
{
    private bool _overrideSorting;
    private int _sortingOrder;
    private float _scaleFactor = 1;

    /// <summary>The camera whose view the canvas fills. When null, the first orthographic camera that shows its layer. Nested canvases use their
    /// root's.</summary>
    public Camera? Camera { get; set; }

    /// <summary>The camera in use; null if none shows the canvas's layer.</summary>
    public Camera? ViewCamera => Root.Camera != null ? Root.Camera : FlatCameraFor(Root.GameObject.Layer);

    /// <summary>Distance from its camera, in world units.</summary>
    public float PlaneDistance { get; set; } = 1;

    /// <summary>Gives a nested canvas its own sorting order instead of its position in the outer canvas.</summary>
    public bool OverrideSorting
    {
        get => _overrideSorting;
        set
        {
            _overrideSorting = value;
            Canvases.Current.MarkOrderDirty();
        }
    }

    /// <summary>Canvases, effects and models before one camera are drawn in ascending order.</summary>
    public int SortingOrder
    {
        get => _sortingOrder;
        set
        {
            _sortingOrder = value;
            Canvases.Current.MarkOrderDirty();
        }
    }

    /// <summary>Screen pixels per canvas unit.</summary>
    public float ScaleFactor => Root._scaleFactor;

    public bool IsRoot => Outer == null;

    /// <summary>The canvas above this one; null for a root.</summary>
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

    /// <summary>Updates all canvases now, for a camera that renders before the end of the frame.</summary>
    public static void UpdateAll() => World.Current.Canvases.Frame();

    /// <summary>The canvas that draws this transform; null outside of canvases.</summary>
    public static Canvas? Above(Transform? transform)
    {
        for (; transform != null; transform = transform.Parent)
        {
            if (transform is RectTransform { Canvas: { } canvas }) return canvas;
        }
        return null;
    }

    /// <summary>Projects a screen point onto the plane of this canvas, in world space.</summary>
    public Vector3 ScreenToWorld(Vector2 screen)
    {
        var root = Root;
        var size = root.RectTransform.Rect.Size;
        var point = screen / root._scaleFactor - size * root.RectTransform.Pivot;
        return root.Transform.TransformPoint(point);
    }

    /// <summary>Converts a screen point to the local space of a rectangle of this canvas.</summary>
    public Vector2 ScreenToLocal(Vector2 screen, RectTransform rect) => rect.InverseTransformPoint(ScreenToWorld(screen));

    protected override void OnCreated()
    {
        RectTransform.Canvas = this;
        Canvases.Current.Add(this);
        // From here on, this canvas draws what the outer one drew until now.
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

    /// <summary>Resizes a root canvas to fill its camera's view.</summary>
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
        var view = camera.Transform;
        var height = camera.Orthographic
            ? 2 * camera.OrthographicSize
            : 2 * PlaneDistance * MathF.Tan(camera.FieldOfView * MathF.PI / 360);
        var scale = height / size.y;
        if (RectTransform.LocalScale.x != scale) RectTransform.LocalScale = new Vector3(scale, scale, scale);
        var position = view.Position + view.Forward * PlaneDistance;
        if (!RectTransform.Position.Equals(position)) RectTransform.Position = position;
        if (!RectTransform.Rotation.Equals(view.Rotation)) RectTransform.Rotation = view.Rotation;
    }
}
