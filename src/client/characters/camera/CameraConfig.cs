using Mirad.Maths;

namespace Mirad;

/// <summary>The world's camera, where a map says nothing else.</summary>
public static class CameraConfig
{
    /// <summary>In metres.</summary>
    public const float cameraNearPlane = 0.3f, cameraFarPlane = 100;
    /// <summary>In degrees.</summary>
    public const float fieldOfView = 60;
    public static readonly Color background = new(0.19f, 0.3f, 0.47f);
}
