namespace Mirad;

/// <summary>Battery, network and time of day.</summary>
public sealed class SysInfoPanel : UIScene
{
    /// <summary>Has the clock written anew in the next frame.</summary>
    public void UpdateNow() => Unbuilt.Report();

    public void UpdatePowerNetInfo(bool force) => Unbuilt.Report();
}
