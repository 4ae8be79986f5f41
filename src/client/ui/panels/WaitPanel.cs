namespace Mirad;

/// <summary>Waits, and asks the caller again after every period until it gives up.</summary>
public sealed class WaitPanel : UIScene
{
    public void ShowPanel(Action? outTimeCall, float reCallTimes, float perTime, string message) => Unbuilt.Report();

    public void hieghLighUI() => Unbuilt.Report();
}
