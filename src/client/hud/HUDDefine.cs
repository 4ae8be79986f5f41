using Mirad;

namespace HUD.NHUD;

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
