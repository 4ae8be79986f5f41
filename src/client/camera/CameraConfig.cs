namespace Mirad;

/// <summary>From where to where the world's camera sees, in metres.</summary>
public static class CameraConfig
{
    public const float cameraNearPlane = 0.3f, cameraFarPlane = 100;
}
