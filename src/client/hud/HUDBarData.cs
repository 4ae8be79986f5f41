using Mirad;

namespace HUD.NHUD;

/// <summary>How full a bar is.</summary>
public readonly record struct HUDBarData(float value, float max, float current)
{
    /// <summary>Empty without a maximum.</summary>
    public static HUDBarData Of(long current, long max) => new(max > 0 ? Numbers.Clamp01((float)current / max) : 0, max, current);

    /// <summary>For hosts whose values may not have come yet: a current value of 0 shows full, and one above the maximum raises it.</summary>
    public static HUDBarData AtFirst(long current, long max)
    {
        if (current <= 0) current = max;
        return Of(current, Math.Max(current, max));
    }
}

/// <summary>What all displays share.</summary>
public static class HUDDefine
{
    /// <summary>How many units of a kind are made in advance.</summary>
    public const int MAXUnitTypeNum = 15;

    private static float unitHeightScale = -1;

    /// <summary>Where things wait that are not to be seen.</summary>
    public static Vector3 HUD_Impossible_Position => new(-100f * Screen.Width, -100f * Screen.Height, 0);

    /// <summary>How far rows stand apart, by their own height.</summary>
    public static float UnitHeightScale
    {
        get
        {
            if (unitHeightScale <= 0) unitHeightScale = globalSetupData.Get("HUDNameSpacing") is { Param: > 0 } row ? row.Param / 100f : 1;
            return unitHeightScale;
        }
    }
}
