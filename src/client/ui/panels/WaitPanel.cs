namespace Mirad;

/// <summary>Waits, and asks the caller again after every period until it gives up.</summary>
public sealed class WaitPanel : UIScene
{
    [Child("Text")] private readonly Text msgText = null!;
    [Child("Tud")] private readonly GameObject tud = null!;

    private readonly PanelEffect curEff = new("Prefabs/VFX/UI/HD/UI_loding");
    private string showMsg = "";
    private float showTime;
    private int times;
    private bool notShow = true;
    private Action? outTimeCall;
    private float perTime = 3;
    private float reCallTimes = 3;

    /// <param name="outTimeCall">Called after each period.</param>
    /// <param name="reCallTimes">How many periods may end with a call; after them the connection counts as lost.</param>
    /// <param name="perTime">Seconds, at least one.</param>
    public void ShowPanel(Action? outTimeCall, float reCallTimes, float perTime, string message)
    {
        SetActive(true);
        (notShow, showTime, times, showMsg) = (true, 0, 0, message);
        (this.outTimeCall, this.perTime, this.reCallTimes) = (outTimeCall, Math.Max(1, perTime), Math.Max(0, reCallTimes));
        msgText.Value = "";
        tud.SetActive(false);
    }

    public void hieghLighUI()
    {
        msgText.Value = showMsg;
        tud.SetActive(true);
        curEff.Show(tud.Transform, LayerUtils.UI3D);
    }

    protected override void OnFrame()
    {
        showTime += Clock.Delta;
        if (notShow && showTime > WaitMsgPanel.QuietTime)
        {
            notShow = false;
            hieghLighUI();
        }
        if (showTime <= perTime) return;
        times++;
        if (reCallTimes < times)
        {
            GameSceneManager.Instance.HeartBeater?.SetHeartBeatOutTime();
            HideUIScene();
            return;
        }
        showTime = 0;
        outTimeCall?.Invoke();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        curEff.Remove();
        outTimeCall = null;
        (showTime, times) = (0, 0);
    }
}
