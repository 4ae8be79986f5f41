using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>Moves and draws what characters show over their heads.</summary>
public static partial class HUDSys
{
    public static void Refrash(float deltaTime) => Unbuilt.Report();
    public static void RefreshHUD(Character character, int mask) => Unbuilt.Report();
}
