namespace Mirad;

/// <summary>The camera's position relative to its target.</summary>
public sealed class CameraControlParams
{
    public float followDistance = 10;
    public float followDistanceScale = 1;

    /// <summary>Offsets along the camera's own axes, for one frame only.</summary>
    public float forwardOffset = 1, upOffset = 1;

    /// <summary>How high above the target the camera looks.</summary>
    public float targetOffsetY = 0.5f;

    /// <summary>The camera looks this way and stands behind the target.</summary>
    public Quaternion rotation = Quaternion.Identity;

    public CameraControlParams Copy() => (CameraControlParams)MemberwiseClone();
}
