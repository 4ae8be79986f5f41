namespace Mirad;

/// <summary>Shown while the server is asked something. Short waits don't show anything.</summary>
public sealed class WaitMsgPanel : UIScene
{
    /// <summary>Seconds before the player is told that the game waits.</summary>
    internal const float QuietTime = 0.5f;

    private const float LongestWait = 10;

    [Child("Text")] private readonly Text msgText = null!;
    [Child("Ground")] private readonly Image ground = null!;
    [Child("Tud")] private readonly GameObject tud = null!;

    private readonly PanelEffect curEff = new("Prefabs/VFX/UI/Fx_UI_jiemian_duanxian");
    private string showMsg = "";
    private float showTime;
    private bool notShow = true;

    public void ShowPanel(string message)
    {
        SetActive(true);
        (notShow, showTime, showMsg) = (true, 0, message);
        msgText.Value = "";
        tud.SetActive(false);
    }

    public void ShowBlackGround(bool enable) => ground.Enabled = enable;

    public void hieghLighUI()
    {
        msgText.Value = showMsg;
        tud.SetActive(true);
        curEff.Show(tud.Transform, LayerUtils.UI3D_4);
    }

    protected override void OnFrame()
    {
        showTime += Clock.Delta;
        if (notShow && showTime > QuietTime)
        {
            notShow = false;
            hieghLighUI();
        }
        if (showTime <= LongestWait) return;
        GameSceneManager.Instance.HeartBeater?.SetHeartBeatOutTime();
        HideUIScene();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        curEff.Remove();
    }
}
