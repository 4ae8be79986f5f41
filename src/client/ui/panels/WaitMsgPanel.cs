namespace Mirad;

/// <summary>Shown while waiting for a response of the server. It lies above everything, so it makes room for questions.</summary>
public sealed class WaitMsgPanel() : QuietWaitPanel("Prefabs/VFX/UI/Fx_UI_jiemian_duanxian", LayerUtils.UI3D_4)
{
    private const float MaxWait = 10;

    [Child("Ground")] private readonly Image ground = null!;

    public void ShowPanel(string message) => Begin(message);

    public void ShowBlackGround(bool enable) => ground.Enabled = enable;

    protected override void OnFrame()
    {
        base.OnFrame();
        var asks = UIManager.Instance.Questions.Shown != null;
        if (IsHiddenBy(Holder.Question) != asks) Hide(Holder.Question, asks);
        if (showTime > MaxWait) TimeOut();
    }
}
