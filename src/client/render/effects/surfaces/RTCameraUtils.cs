using Common;
using Mirad;

namespace VisualEffect;

/// <summary>Renders reflections and refractions of flat surfaces with one hidden camera that all surfaces share.</summary>
public static class RTCameraUtils
{
    // Waves also move the picture of the shore into view. Without this strip above the surface, the sky would show there.
    private const float ShoreHeight = 0.3f;

    private static Camera? m_rtCamera;

    /// <summary>A reflection is being rendered. Other surfaces visible in it keep their last textures.</summary>
    internal static bool IsRendering => m_rtCamera != null && Camera.Current == m_rtCamera;

    public static Camera GetAssistCamera()
    {
        if (m_rtCamera != null) return m_rtCamera;
        m_rtCamera = new GameObject("[RTCamera]").Add<Camera>();
        m_rtCamera.Enabled = false;
        m_rtCamera.Transform.SetParent(Root.ProgramRoot, false);
        return m_rtCamera;
    }

    /// <summary>Half the size, which is sharp enough under waves. After a change of the window's size the picture is a new one.</summary>
    internal static void Fit(ref RenderTexture? picture, int width, int height)
    {
        (width, height) = (Math.Max(width / 2, 1), Math.Max(height / 2, 1));
        if (picture != null && picture.Width == width && picture.Height == height) return;
        Release(picture);
        picture = RenderTextureFactory.Get(width, height, 16, RenderFormat.Rgb565);
    }

    public static void Release(RenderTexture? rt) => RenderTextureFactory.Release(rt);

    /// <param name="offsetY">Raises the mirror plane above the surface. Whatever is between the two is still drawn.</param>
    public static void ReflectionRender(RenderTexture? reflectTexture, Camera? main, Vector3 pos, Vector3 normal, float offsetY, int cullingMask)
    {
        if (main == null || reflectTexture == null) return;
        var camera = CopyCamera(main, reflectTexture, cullingMask);
        var mirror = Matrix4x4.Identity;
        GraphicsUtils.CalculateReflectionMatrix(ref mirror, new Vector4(normal, -Vector3.Dot(normal, pos) - offsetY));
        camera.Transform.Position = mirror.MultiplyPoint(main.Transform.Position);
        camera.Background = Color.Black;
        // Mirroring reverses the winding of each triangle.
        (camera.View, camera.FlipFaces) = (main.View * mirror, !main.FlipFaces);
        RenderSideOf(camera, pos, normal, 1);
    }

    public static void RefractionRender(RenderTexture? fractionTexture, Camera? main, Vector3 pos, Vector3 normal, int cullingMask)
    {
        if (main != null && fractionTexture != null)
            RenderSideOf(CopyCamera(main, fractionTexture, cullingMask), pos + normal * ShoreHeight, normal, -1);
    }

    private static Camera CopyCamera(Camera main, RenderTexture target, int cullingMask)
    {
        var camera = GetAssistCamera();
        camera.CopyFrom(main);
        // A reflection must not show more than its viewer sees, for example the UI.
        (camera.Target, camera.DepthTarget, camera.Viewport, camera.CullingMask) = (target, null, new Rect(0, 0, 1, 1),
            cullingMask & CameraManager.Instance.LayersSeenBy(main));
        camera.Projection = main.Projection;
        if (camera.ClearFlags != ClearFlags.Skybox) camera.ClearFlags = ClearFlags.Color;
        return camera;
    }

    private static void RenderSideOf(Camera camera, Vector3 pos, Vector3 normal, float side)
    {
        var projection = camera.Projection;
        GraphicsUtils.CalculateObliqueMatrix(ref projection, GraphicsUtils.CameraSpacePlane(camera, pos, normal, side));
        camera.Projection = projection;
        camera.Render();
    }
}
