namespace Mirad;

/// <summary>Shown while the server is asked something. Short waits don't show anything.</summary>
public sealed class WaitMsgPanel : UIScene
{
    public void ShowPanel(string message) => Unbuilt.Report();

    public void ShowBlackGround(bool enable) => Unbuilt.Report();

    public void hieghLighUI() => Unbuilt.Report();
}
