/*
 * Takes a comment from the input field to the server and limits how often that can happen.
 * OnClickSend checks the cool-down and any unanswered comment, then calls Send directly for a free
 * colour or through Afford for a paid one. The reply reaches SendBarrageSuccess, which ends the
 * waiting and, on success, empties the field and starts the cool-down for a free colour; UpdateUI
 * counts it down. The switch for hiding comments is a static flag that other panels read through
 * IsHideBarrage.
 */
namespace Mirad;

/// <summary>The input field for comments. Free colours have a cool-down, the others a price.</summary>
public sealed partial class BarrageInputPanel : WeddingPanel
{
    private const string Bar = "InputPanel/Input/Panel/";

    // For hidden and for visible comments.
    private static readonly string[] m_hideBarragePath = ["Atlas64/64_btn_YanJing001", "Atlas64/64_btn_YanJing"];

    // Kept when the panel is closed or the map is left.
    private static bool m_hideBarrage;

    [Child("InputPanel/Input")] private readonly ClipPlayer m_inputAnimation = null!;
    [Child(Bar + "InputField")] private readonly InputField m_inputField = null!;
    [Child(Bar + "SendButton")] private readonly Button m_sendButton = null!;
    [Child(Bar + "SendButton/CD")] private readonly Image m_sendCD = null!;
    [Child(Bar + "HideBarrage")] private readonly Button m_hideBarrageButton = null!;

    private ulong m_curChannel;
    /// <summary>
    /// The seconds left of the cool-down, where exactly 0 means none, and its full length from the
    /// settings.
    /// </summary>
    private float m_limitTime, m_limitTimeConfig;

    private PendingAnswer m_waitServer;

    public static bool IsHideBarrage() => m_hideBarrage;

    protected override void InitBattleUI()
    {
        Captions(Bar, ("InputField/Default", "BranchAuto2808"));
        m_sendButton.Clicked.Add(OnClickSend);
        m_hideBarrageButton.Clicked.Add(OnClickHideBarrage);
        m_limitTimeConfig = Setting("DanMuCD");
        // UpdateUI leaves the image alone while no cool-down runs, so it has to start empty here.
        m_sendCD.FillAmount = 0;
        m_inputAnimation.Show(false);
        ShowHideSwitch();
        InitPickers();
    }

    public void EnterChannel(ulong id) => m_curChannel = id;

    /// <summary>Opens the input panel, or closes an open one.</summary>
    public void OpenInputPanel()
    {
        if (IsOpen(m_inputAnimation)) CloseInputPanel();
        else OpenBox(m_inputAnimation);
    }

    /// <summary>
    /// The lists of phrases and colours are boxes of their own and are closed along with the input.
    /// </summary>
    public void CloseInputPanel()
    {
        CloseBox(m_inputAnimation);
        CloseBox(m_stringAnimation);
        CloseBox(m_colorAnimation);
    }

    public override bool OnESCKeyDown() => CloseByKey(m_stringAnimation, OnClickCloseStringPanel)
        || CloseByKey(m_colorAnimation, OnClickCloseColorPanel) || CloseByKey(m_inputAnimation, CloseInputPanel);

    /// <summary>Handles the server's response. A rejected comment stays in the field.</summary>
    public void SendBarrageSuccess(bool success, int color)
    {
        // Comes before the check for success, so that a rejected comment can be sent again at
        // once.
        m_waitServer = default;
        if (!success) return;
        // Uses the colour from the reply, because the player may have picked another one while
        // waiting.
        if (PriceOf(DanmuColorData.Get(color)) is [_, var paid]) ShowPopup("DanMu_text14", paid);
        else m_limitTime = m_limitTimeConfig;
        m_inputField.Value = "";
    }

    public override void UpdateUI(float time)
    {
        // The comparison with 0 is exact because Math.Max below ends at precisely 0. It also keeps
        // a configured length of 0 from being used as a divisor. With a length of 10 and 4 left,
        // the image is filled to 0.4.
        if (m_limitTime == 0) return;
        m_limitTime = Math.Max(m_limitTime - time, 0);
        m_sendCD.FillAmount = m_limitTime / m_limitTimeConfig;
    }

    /// <summary>The currency and amount for this player; null for a free colour.</summary>
    private static List<int>? PriceOf(DanmuColorData? color) => (IsCouple ? color?.ownersPrice : color?.price) is [var first, ..] ? first : null;

    private void OnClickSend()
    {
        if (m_limitTime != 0 || m_waitServer.IsAwaited)
        {
            ShowPopup("DanMu_text11");
            return;
        }
        if (m_inputField.Value.Length == 0) return;
        if (PriceOf(DanmuColorData.Get(m_curColorIndex)) is not { } price) Send();
        else if (price is [var currency, not 0 and var amount]) Afford(currency, amount, Send);
    }

    private void Send()
    {
        NetSender.Instance.SendDanmaku(m_curChannel, m_curColorIndex, LuaCallCS.BlockKeywords(m_inputField.Value));
        // Blocks further sending until SendBarrageSuccess resets it. The text stays in the field
        // meanwhile, in case the server rejects it.
        m_waitServer = PendingAnswer.Await();
    }

    private void OnClickHideBarrage()
    {
        m_hideBarrage = !m_hideBarrage;
        ShowHideSwitch();
        // The flag has already changed by now, so the panels that are refreshed read the new
        // value.
        Manager.RefreshHideBarrage();
        ShowPopup(m_hideBarrage ? "DanMu_text12" : "DanMu_text13");
    }

    private void ShowHideSwitch() => SpriteLoader.SetSprite(m_hideBarrageButton.Get<Image>(), m_hideBarragePath[m_hideBarrage ? 0 : 1]);
}
