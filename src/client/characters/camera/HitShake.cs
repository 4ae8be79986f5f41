namespace Mirad;

/// <summary>A camera shake from the design data.</summary>
public sealed record HitShake(CameraShaker.Type m_type, float m_shakeTime, float m_shakePower, int m_shakeID)
{
    public const int ParamTypeIndex = 0, ParamTimeIndex = 1, ParamPowerIndex = 2, ParamID = 3, ParamNum = 4;

    /// <summary>From the values type, seconds, power and curve. Null for any other number of values.</summary>
    public static HitShake? From(IReadOnlyList<float>? values) =>
        values is { Count: ParamNum }
            ? new((CameraShaker.Type)(int)values[ParamTypeIndex], values[ParamTimeIndex], values[ParamPowerIndex], (int)values[ParamID])
            : null;
}
