using Mirad;

namespace HUD.NHUD;

/// <summary>What all displays share.</summary>
public static class HUDDefine
{
    /// <summary>How many units of a kind are made in advance.</summary>
    public const int MAXUnitTypeNum = 15;

    /// <summary>Where things wait that are not to be seen.</summary>
    public static Vector3 HUD_Impossible_Position => new(-100f * Screen.Width, -100f * Screen.Height, 0);
}
