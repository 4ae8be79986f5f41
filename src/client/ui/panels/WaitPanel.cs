namespace Mirad;

/// <summary>Waits and calls the caller back after each period, up to a limit.</summary>
public sealed class WaitPanel() : QuietWaitPanel("Prefabs/VFX/UI/HD/UI_loding", LayerUtils.UI3D)
{
    private int times;
    private Action? outTimeCall;
    private float perTime = 3;
    private float reCallTimes = 3;

    protected override void OnCreated()
    {
        base.OnCreated();
        // The wait goes on behind a cinematic.
        IsShownAgain = true;
    }

    /// <param name="outTimeCall">Called after each period.</param>
    /// <param name="reCallTimes">The maximum number of calls; after them, the connection is treated as lost.</param>
    /// <param name="perTime">Seconds, at least one.</param>
    public void ShowPanel(Action? outTimeCall, float reCallTimes, float perTime, string message)
    {
        Hide(UIManager.Instance.ScreenHold.Holders, false);
        Begin(message);
        (times, this.outTimeCall, this.perTime, this.reCallTimes) = (0, outTimeCall, Math.Max(1, perTime), Math.Max(0, reCallTimes));
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (showTime <= perTime) return;
        if (reCallTimes < ++times)
        {
            TimeOut();
            return;
        }
        showTime = 0;
        outTimeCall?.Invoke();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        outTimeCall = null;
        (showTime, times) = (0, 0);
    }
}
