/*
 * Runs the panels in which players comment, send gifts and follow a wedding. EnterChannel is the
 * way in: an id other than 0 opens the four channel panels, hands the id on and picks the buttons
 * for the player's role, while 0 ends the wedding. Later calls for these panels go through Get()
 * and do nothing while the panel is missing; those for the banquet and the notice use Tell and can
 * wait. The wedding experience is summed here and handed to the button panel as a total.
 */
using Network.Messages;

namespace Mirad;

// The panels for comments, gifts and weddings. Four of them only open when the player has entered a channel.
public sealed partial class BattleUIManager
{
    private const int WeddingExperience = 3;

    private readonly PanelRef<BarragePanel> m_barragePanel = new("BarragePanel");
    private readonly PanelRef<BarrageInputPanel> m_barrageInputPanel = new("BarrageInputPanel", 0, 99);
    private readonly PanelRef<BarrageButtonPanel> m_barrageButtonPanel = new("BarrageButtonPanel", 0, 97);
    private readonly PanelRef<BarrageGiftPanel> m_barrageGiftPanel = new("BarrageGiftPanel", 0, 105);
    private readonly PanelRef<SuperBarragePanel> m_superBarragePanel = new("SuperBarragePanel");
    private readonly PanelRef<BanquetPanel> m_banquetPanel = new("BanquetPanel", 0, 200);
    private readonly PanelRef<MarryNoticePanel> m_marryNoticePanel = new("MarryNoticePanel", 0, 100);
    private readonly PanelRef<StormDragonCityBarragePanel> m_StormDragonCityBarragePanel = new("StormDragonCityBarragePanel");

    /// <summary>
    /// The sum is kept outside the button panel so that RefreshWeddingRole can pass it on after the
    /// panel was opened or the role has changed.
    /// </summary>
    private ulong m_marryExp;

    /// <param name="id">0 at the end of the wedding.</param>
    public void EnterChannel(ulong id)
    {
        // With id 0 nothing is opened. If isSelfLovers is true, only the script is told of the
        // end; for others HideBarrageUI runs.
        if (id != 0) OpenChannelPanels(id);
        if (MarryManager.Instance.isSelfLovers())
            LuaScriptManager.GetInstance().CallPushWithVoid(id != 0 ? "MarryManager.OnWeddingHideUI" : "MarryManager.WeddingFinishShowUI");
        else if (id == 0) HideBarrageUI();
    }

    public void ClearChannel()
    {
        // Leaves the channel itself, which EnterChannel of this class does not do for id 0.
        m_barragePanel.Get()?.EnterChannel(0);
        HideBarrageUI();
    }

    /// <summary>
    /// 0 stands for no channel and is also the answer while the panel is missing.
    /// </summary>
    public ulong GetBarrageChannel() => m_barragePanel.Get()?.GetBarrageChannel() ?? 0;

    public void HideBarrageUI()
    {
        m_barrageButtonPanel.Get()?.SetActive(false);
        CloseBarrageBoxes();
    }

    public void CloseBarrageBoxes()
    {
        m_barrageInputPanel.Get()?.CloseInputPanel();
        m_barrageGiftPanel.Get()?.CloseGiftPanel();
    }

    public void InsertBarrage(List<danmakuInfo> danmakuList) => m_barragePanel.Get()?.InsertBarrage(danmakuList);
    public void InsertNPCBarrage(string name, int headID, string content) => m_barragePanel.Get()?.InsertNPCBarrage(name, headID, content);
    public void OpenBarrageInputPanel() => m_barrageInputPanel.Get()?.OpenInputPanel();
    public void SendBarrageSuccess(bool success, int color) => m_barrageInputPanel.Get()?.SendBarrageSuccess(success, color);

    public void InsertGiftInfo(GS2U_sendPresentInfo msg)
    {
        var (before, now) = ((int)msg.m_times, (int)msg.m_curTimes);
        m_barragePanel.Get()?.InsertGiftInfo(msg.m_giftID, msg.m_id, msg.m_tycoonName ?? "", msg.m_headID, before, now, msg.m_frame, msg.m_career);
        m_superBarragePanel.Get()?.InsertSuperBarrage(msg.m_giftID, before, now, msg.m_content ?? "");
    }

    /// <summary>
    /// Feeds only the comment panel; the super barrage needs its own call. The counts before and
    /// after are 0 and count. The id is reinterpreted without a check, so -1 becomes
    /// 18446744073709551615 and does not raise an overflow.
    /// </summary>
    public void InsertNPCGift(int giftID, int id, string name, int headID, int count) =>
        m_barragePanel.Get()?.InsertNPCGiftInfo((uint)giftID, unchecked((ulong)id), name, (uint)headID, 0, count);

    public void InsertNPCSuperBarrage(uint giftID, int baseNum, int maxNum, string content) =>
        m_superBarragePanel.Get()?.InsertSuperBarrage(giftID, baseNum, maxNum, content);

    public void OpenBarrageGiftPanel() => m_barrageGiftPanel.Get()?.OpenGiftPanel();
    public void GiveGiftSuccess(uint giftID, uint count) => m_barrageGiftPanel.Get()?.GiveGiftSuccess(giftID, count);
    public void UpdateDanmakuPresentTimes(ulong id, List<presentTimes>? present) => m_barrageGiftPanel.Get()?.UpdateDanmakuPresentTimes(id, present);

    public void SetSendInvitedRedPoint(bool show) => m_barrageButtonPanel.Get()?.RefreshInvitedRedpoint(show);
    public void RefreshHideBarrage() => m_barrageButtonPanel.Get()?.RefreshHideBarrage();

    /// <summary>Shows the buttons again, which are hidden in photos.</summary>
    public void EnableBarrageButton() => m_barrageButtonPanel.Get()?.Hide(Holder.Photo, false);

    public void MarryAddExp(GS2U_AddExp msg)
    {
        if (msg.m_reason != WeddingExperience) return;
        m_marryExp += msg.m_exp;
        // The panel gets the sum and not the increase: gains of 100 and then 50 arrive as 100 and
        // 150.
        m_barrageButtonPanel.Get()?.OnAddExp(m_marryExp);
    }

    /// <summary>Called when the character leaves the game.</summary>
    public void BackToLogin()
    {
        ClearMarryExp();
        SuperBarragePanel.DropWaiting();
        LuaCallCS.ClearFloatText();
    }

    /// <summary>
    /// Both must be reset together. If only the panel were cleared, the next MarryAddExp or
    /// RefreshWeddingRole would bring the old sum back.
    /// </summary>
    public void ClearMarryExp()
    {
        m_marryExp = 0;
        m_barrageButtonPanel.Get()?.ClearMarryExp();
    }

    /// <summary>Updates the buttons, because the player may marry at one wedding and be a guest at the next.</summary>
    public void RefreshWeddingRole()
    {
        m_barrageInputPanel.Get()?.FillColors();
        m_barrageButtonPanel.Get()?.ChooseButtons(m_marryExp);
    }

    public void OpenBanquetPanel() => m_banquetPanel.Get()?.OpenPanel();

    public void CollectFinishCountDown(uint time) => Tell(m_banquetPanel, panel => panel.CollectFinishCountDown(time));

    public void ShowMarryNotice(string message) => Tell(m_marryNoticePanel, panel => panel.ShowNoticeMessage(message));

    /// <summary>
    /// Opened on request with the caller's layer and order, not by an Init method. Until then
    /// InsertStormDCBarrage has no panel to fill.
    /// </summary>
    public StormDragonCityBarragePanel? OpenStormBarragePanel(int cameraLayer, int sortlayer) =>
        m_StormDragonCityBarragePanel.Open(cameraLayer, sortlayer);

    /// <param name="tb">A list of tables with the fields of <see cref="dragon_city_text"/>.</param>
    public void InsertStormDCBarrage(LuaTable? tb)
    {
        if (tb == null) return;
        var votes = new List<dragon_city_text>();
        // Lua lists start at 1, so three entries are read as 1, 2 and 3.
        for (int i = 1, count = tb.Count; i <= count; i++)
        {
            // The reference to the script's table is released at the end of each round. ReadVote
            // has copied the values by then, so the votes stay usable. Entries that are not tables
            // are skipped.
            using var vote = tb[i] as LuaTable;
            if (vote != null) votes.Add(ReadVote(vote));
        }
        m_StormDragonCityBarragePanel.Get()?.InsertBarrage(votes);
    }

    /// <summary>
    /// A missing field becomes 0, an empty string or false. Numbers must fit their type because
    /// Convert throws on overflow: a server id may be 65535 at most. The player id is read as a
    /// signed number and keeps its bits, so -1 becomes the highest ulong.
    /// </summary>
    private static dragon_city_text ReadVote(LuaTable vote) => new()
    {
        m_index = Convert.ToUInt32(vote.RawGet("m_index")),
        m_server_id = Convert.ToUInt16(vote.RawGet("m_server_id")),
        m_server_name = $"{vote.RawGet("m_server_name")}",
        m_player_id = unchecked((ulong)Convert.ToInt64(vote.RawGet("m_player_id"))),
        m_player_name = $"{vote.RawGet("m_player_name")}",
        m_is_up = vote.RawGet("m_is_up") is true,
        m_text_id = Convert.ToUInt32(vote.RawGet("m_text_id")),
        m_time = Convert.ToUInt32(vote.RawGet("m_time")),
    };

    private void OpenChannelPanels(ulong id)
    {
        // The panels are opened first because the calls below only reach panels that exist. The
        // role comes last, as it fills the colours and buttons of the panels opened here.
        InitBarragePanel();
        InitBarrageInputPanel();
        InitBarrageButtonPanel();
        InitBarrageGiftPanel();
        foreach (var panel in (PanelRef[])[m_barragePanel, m_barrageInputPanel, m_barrageButtonPanel, m_barrageGiftPanel])
            UIManager.Instance.HideWithScreen(panel.Name);
        m_barragePanel.Get()?.EnterChannel(id);
        m_barrageInputPanel.Get()?.EnterChannel(id);
        m_barrageGiftPanel.Get()?.EnterChannel(id);
        RefreshWeddingRole();
    }

    private void InitBarrageButtonPanel()
    {
        Open(m_barrageButtonPanel);
        // A photo may be in progress when the channel is entered, so a new panel starts hidden
        // until EnableBarrageButton is called.
        if (LuaCallCS.UIIsOpenByName("PhotoPanel")) m_barrageButtonPanel.Get()?.Hide(Holder.Photo, true);
    }

    private void InitBarragePanel() => Open(m_barragePanel);
    private void InitBarrageInputPanel() => Open(m_barrageInputPanel);
    private void InitBarrageGiftPanel() => Open(m_barrageGiftPanel);
    private bool InitSuperBarragePanel() => Open(m_superBarragePanel);
    private bool InitMarryNoticePanel() => Open(m_marryNoticePanel);
    private bool InitBanquetPanel() => MapAi == EMapAI.TripleHouse && Open(m_banquetPanel);
}
