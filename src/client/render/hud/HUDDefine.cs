using Mirad;

namespace HUD.NHUD;

/// <summary>What all displays share.</summary>
public static class HUDDefine
{
    /// <summary>How many units of each type are created in advance.</summary>
    public const int MAXUnitTypeNum = 15;

    /// <summary>The position of hidden elements, far off the screen.</summary>
    public static Vector3 HUD_Impossible_Position => new(-100f * Screen.Width, -100f * Screen.Height, 0);
}
