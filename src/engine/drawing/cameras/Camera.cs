using System.Runtime.InteropServices;

namespace Mirad.Engine;

public enum ClearFlags { Skybox = 1, Color = 2, Depth = 3, Nothing = 4 }

/// <summary>Renders the layers of its culling mask, looking along its transform's forward.</summary>
public sealed partial class Camera : Behaviour
{
    private float _aspect;
    private Matrix4x4? _view;
    private Matrix4x4? _projection;

    /// <summary>All enabled cameras.</summary>
    public static ReadOnlySpan<Camera> All => CollectionsMarshal.AsSpan(Stage.Current.Cameras);

    /// <summary>The first enabled camera with the tag "MainCamera".</summary>
    public static Camera? Main
    {
        get
        {
            foreach (var camera in Stage.Current.Cameras)
                if (camera.Tag == "MainCamera") return camera;
            return null;
        }
    }

    /// <summary>Cameras with a higher depth render later, on top.</summary>
    public float Depth { get; set; }

    /// <summary>One bit per layer.</summary>
    public int CullingMask { get; set; } = -1;

    public ClearFlags ClearFlags { get; set; } = ClearFlags.Skybox;

    public Color Background { get; set; } = new(0.19f, 0.3f, 0.47f);

    public float Near { get; set; } = 0.3f;

    public float Far { get; set; } = 100;

    /// <summary>Vertical, in degrees.</summary>
    public float FieldOfView { get; set; } = 60;

    public bool Orthographic { get; set; }

    /// <summary>Half the height of the view, in metres.</summary>
    public float OrthographicSize { get; set; } = 5;

    /// <summary>Width / height. Defaults to that of its pixels.</summary>
    [NotData]
    public float Aspect
    {
        get => _aspect > 0 ? _aspect : (float)PixelWidth / PixelHeight;
        set => _aspect = value;
    }

    /// <summary>The part of the target to render into, from 0 to 1.</summary>
    public Rect Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>
    /// The part of the image that will be visible, from 0 to 1. Nothing is drawn outside of it. Not copied by <see cref="CopyFrom"/>.
    /// </summary>
    [NotData]
    public Rect NeededPart { get; set; } = new(0, 0, 1, 1);

    /// <summary>Null means the window.</summary>
    public RenderTexture? Target { get; set; }

    /// <summary>Another texture whose depth buffer is used; null means the target's own.</summary>
    public RenderTexture? DepthTarget { get; set; }

    /// <summary>Maximum distance per layer, in metres; 0 means the far plane. 32 entries, or none.</summary>
    public float[] LayerCullDistances { get; set; } = [];

    /// <summary>Only stored, for image effects that read it back. Their source always has a depth texture.</summary>
    public int DepthTextureMode { get; set; }

    /// <summary>Culls front faces instead of back faces, for mirrored views.</summary>
    public bool FlipFaces { get; set; }

    public int PixelWidth => Math.Max(1, (int)MathF.Round(Viewport.Width * TargetWidth));

    public int PixelHeight => Math.Max(1, (int)MathF.Round(Viewport.Height * TargetHeight));

    /// <summary>World to camera space, which looks along -z. Follows the transform unless set.</summary>
    [NotData]
    public Matrix4x4 View
    {
        get => _view ?? Matrix4x4.Scale(new Vector3(1, 1, -1)) * Matrix4x4.Trs(Transform.Position, Transform.Rotation, Vector3.One).Inverse;
        set => _view = value;
    }

    /// <summary>Camera to clip space, with depths from -1 to 1. Computed from the camera's settings unless set.</summary>
    [NotData]
    public Matrix4x4 Projection
    {
        get => _projection ?? (Orthographic
            ? Matrix4x4.Orthographic(-OrthographicSize * Aspect, OrthographicSize * Aspect, -OrthographicSize, OrthographicSize, Near, Far)
            : Matrix4x4.Perspective(FieldOfView, Aspect, Near, Far));
        set => _projection = value;
    }

    public Matrix4x4 CameraToWorld => View.Inverse;

    internal int TargetWidth => Target != null ? Target.Width : Screen.Width;

    internal int TargetHeight => Target != null ? Target.Height : Screen.Height;

    /// <summary>The bounds of a box in the image, from 0 to 1. The whole image if the box reaches behind the camera.</summary>
    public Rect PartOf(in Bounds box)
    {
        Vector2 low = Vector2.One, high = Vector2.Zero;
        for (var corner = 0; corner < 8; corner++)
        {
            var side = new Vector3(corner & 1, corner >> 1 & 1, corner >> 2 & 1) * 2 - Vector3.One;
            var seen = WorldToViewport(box.Center + Vector3.Scale(box.Extents, side));
            if (seen.z < Near) return new(0, 0, 1, 1);
            (low, high) = (Vector2.Min(low, seen), Vector2.Max(high, seen));
        }
        return Rect.FromEdges(low.x, low.y, high.x, high.y);
    }

    /// <summary>Copies all settings, the position, rotation and layer of another camera.</summary>
    public void CopyFrom(Camera other)
    {
        Depth = other.Depth;
        CullingMask = other.CullingMask;
        ClearFlags = other.ClearFlags;
        Background = other.Background;
        Near = other.Near;
        Far = other.Far;
        FieldOfView = other.FieldOfView;
        Orthographic = other.Orthographic;
        OrthographicSize = other.OrthographicSize;
        Viewport = other.Viewport;
        Target = other.Target;
        DepthTarget = other.DepthTarget;
        LayerCullDistances = other.LayerCullDistances;
        DepthTextureMode = other.DepthTextureMode;
        FlipFaces = other.FlipFaces;
        _aspect = other._aspect;
        _view = other._view;
        _projection = other._projection;
        GameObject.Layer = other.GameObject.Layer;
        Transform.SetPositionAndRotation(other.Transform.Position, other.Transform.Rotation);
    }

    protected override void OnEnabled() => Stage.Current.Cameras.Add(this);

    protected override void OnDisabled() => Stage.Current.Cameras.Remove(this);
}
