namespace Mirad;

/// <summary>Hears of what characters show over their heads.</summary>
public static partial class HUDHelper
{
    public static void InitHUDDataTrigger() => Unbuilt.Report();
}
