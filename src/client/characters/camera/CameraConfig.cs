namespace Mirad;

/// <summary>Near and far plane of the world's camera, in metres.</summary>
public static class CameraConfig
{
    public const float cameraNearPlane = 0.3f, cameraFarPlane = 100;
}
