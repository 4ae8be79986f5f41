namespace Mirad;

/// <summary>A shake of the camera as design data give it.</summary>
public sealed record HitShake(CameraShaker.Type m_type, float m_shakeTime, float m_shakePower, int m_shakeID)
{
    public const int ParamNum = 4;

    /// <summary>From the values type, seconds, power and curve. Any other number of values is no shake.</summary>
    public static HitShake? From(IReadOnlyList<float>? values) =>
        values is { Count: ParamNum } ? new((CameraShaker.Type)(int)values[0], values[1], values[2], (int)values[3]) : null;
}
