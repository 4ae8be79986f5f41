using System.Runtime.InteropServices;

namespace Mirad.Engine;

public enum ClearFlags { Skybox = 1, Color = 2, Depth = 3, Nothing = 4 }

/// <summary>Draws the layers of its mask from its transform's place, along its forward.</summary>
public sealed partial class Camera : Behaviour
{
    private float _aspect;
    private Matrix4x4? _view;
    private Matrix4x4? _projection;

    /// <summary>All cameras that are on.</summary>
    public static ReadOnlySpan<Camera> All => CollectionsMarshal.AsSpan(Stage.Current.Cameras);

    /// <summary>The first camera that is on and tagged "MainCamera".</summary>
    public static Camera? Main
    {
        get
        {
            foreach (var camera in Stage.Current.Cameras)
                if (camera.Tag == "MainCamera") return camera;
            return null;
        }
    }

    /// <summary>Cameras of a higher depth draw later, on top.</summary>
    public float Depth { get; set; }

    /// <summary>One bit for each layer that it draws.</summary>
    public int CullingMask { get; set; } = -1;

    public ClearFlags ClearFlags { get; set; } = ClearFlags.Skybox;

    public Color Background { get; set; } = new(0.19f, 0.3f, 0.47f);

    public float Near { get; set; } = 0.3f;

    public float Far { get; set; } = 100;

    /// <summary>Vertical, in degrees.</summary>
    public float FieldOfView { get; set; } = 60;

    public bool Orthographic { get; set; }

    /// <summary>Half the height of what it sees, in metres.</summary>
    public float OrthographicSize { get; set; } = 5;

    /// <summary>Width by height. That of its pixels until it is set.</summary>
    [NotData]
    public float Aspect
    {
        get => _aspect > 0 ? _aspect : (float)PixelWidth / PixelHeight;
        set => _aspect = value;
    }

    /// <summary>The part of the target that it draws, 0 to 1.</summary>
    public Rect Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>
    /// The part of its picture that anybody will look at, 0 to 1. What lies wholly outside of it is not drawn. Other cameras don't take it over.
    /// </summary>
    [NotData]
    public Rect NeededPart { get; set; } = new(0, 0, 1, 1);

    /// <summary>Null is the window.</summary>
    public RenderTexture? Target { get; set; }

    /// <summary>Another texture whose depth buffer it draws against; null is the target's own.</summary>
    public RenderTexture? DepthTarget { get; set; }

    /// <summary>For each layer how far it is drawn, in metres; 0 stands for the far plane. 32 entries, or none.</summary>
    public float[] LayerCullDistances { get; set; } = [];

    /// <summary>Only stored, for screen effects that read it back. The source they get always has its depth texture.</summary>
    public int DepthTextureMode { get; set; }

    /// <summary>Shows the backs of faces instead of the fronts, for mirrored views.</summary>
    public bool FlipFaces { get; set; }

    public int PixelWidth => Math.Max(1, (int)MathF.Round(Viewport.Width * TargetWidth));

    public int PixelHeight => Math.Max(1, (int)MathF.Round(Viewport.Height * TargetHeight));

    /// <summary>From the world into the camera's space, which looks along -z. Follows the transform until it is set.</summary>
    [NotData]
    public Matrix4x4 View
    {
        get => _view ?? Matrix4x4.Scale(new Vector3(1, 1, -1)) * Matrix4x4.Trs(Transform.Position, Transform.Rotation, Vector3.One).Inverse;
        set => _view = value;
    }

    /// <summary>From the camera's space to the screen, with depths from -1 to 1. Follows the lens until it is set.</summary>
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

    /// <summary>The part of the picture in which a box is seen, 0 to 1. All of it when the box reaches behind the camera.</summary>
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

    /// <summary>Takes over all settings, the place and the layer of another camera.</summary>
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
