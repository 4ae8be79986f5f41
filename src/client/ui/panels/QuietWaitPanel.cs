namespace Mirad;

/// <summary>A panel that blocks input while waiting. It stays invisible during short waits.</summary>
public abstract class QuietWaitPanel(string effect, int effectLayer) : UIScene
{
    /// <summary>Seconds before anything is shown.</summary>
    private const float HiddenTime = 0.5f;

    [Child("Text")] private readonly Text msgText = null!;
    [Child("Tud")] private readonly GameObject tud = null!;

    private readonly PanelEffect curEff = new(effect);
    private string showMsg = "";
    private bool notShow = true;

    /// <summary>Seconds since the start of the wait, or since the last reset.</summary>
    protected float showTime;

    public void hieghLighUI()
    {
        msgText.Value = showMsg;
        tud.SetActive(true);
        curEff.Show(tud.Transform, effectLayer);
    }

    protected void Begin(string message)
    {
        SetActive(true);
        (notShow, showTime, showMsg) = (true, 0, message);
        msgText.Value = "";
        tud.SetActive(false);
    }

    /// <summary>Ends the wait and treats the connection as lost.</summary>
    protected void TimeOut()
    {
        GameSceneManager.Instance.HeartBeater?.SetHeartBeatOutTime();
        HideUIScene();
    }

    protected override void OnFrame()
    {
        showTime += Clock.Delta;
        if (!notShow || showTime <= HiddenTime) return;
        notShow = false;
        hieghLighUI();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        curEff.Remove();
    }
}
