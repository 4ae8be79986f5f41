using Mirad;

namespace HUD.NHUD;

/// <summary>How full a bar is.</summary>
public readonly record struct HUDBarData(float value, float max, float current)
{
    /// <summary>Empty without a maximum.</summary>
    public static HUDBarData Of(float current, float max) => new(max > 0 ? Numbers.Clamp01(current / max) : 0, max, current);

    /// <summary>For hosts whose values may not have arrived yet: a current value of 0 shows a full bar, one above the maximum raises it.</summary>
    public static HUDBarData AtFirst(long current, long max)
    {
        if (current <= 0) current = max;
        return Of(current, Math.Max(current, max));
    }

    public float GetValue() => value;
}
