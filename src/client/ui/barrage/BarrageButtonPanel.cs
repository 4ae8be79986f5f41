namespace Mirad;

/// <summary>The buttons of a wedding, others for the couple than for its guests, and the experience gathered there.</summary>
public sealed class BarrageButtonPanel : WeddingPanel
{
    private const int WeddingEnvelope = 3, SimplestWedding = 1;

    [Child("Panel/OpenInput/Image")] private readonly GameObject m_hideBarrage = null!;
    [Child("Panel/InviteBtn")] private readonly Button m_sendInviteButton = null!;
    [Child("GuestExp", Optional = true)] private readonly Transform? m_guestExpGameObject = null;
    [Child("HostExp", Optional = true)] private readonly Transform? m_hostExpGameObject = null;

    protected override void InitBattleUI()
    {
        AddButton("OpenInput", "BranchAuto2706", IsCouple, Manager.OpenBarrageInputPanel);
        AddButton("RedPage", "BranchAuto2709", IsCouple, static () => ScriptTables.Call("MarryManager", "OpenRednBagPanel", WeddingEnvelope));
        AddButton("InviteBtn", "BranchAuto2710", IsCouple && MarryManager.Instance.m_type > SimplestWedding,
            static () => Scripts.CallPushWithVoid("MarryManager.OpenSendInvitePanel"));
        AddButton("OpenInput_bk", "BranchAuto2706", !IsCouple, Manager.OpenBarrageInputPanel);
        AddButton("OpenGift", "BranchAuto2707", !IsCouple, Manager.OpenBarrageGiftPanel);
        AddButton("LookGift", "BranchAuto2708", !IsCouple, static () => Scripts.CallPushWithVoid("MarryManager.GuestOpenCheakGiftPanel"));
        Captions("Panel/", ("EndPos/Text", "BranchAuto2711"));
        ClearMarryExp();
        RefreshHideBarrage();
        Scripts.CallPushWithVoid("MarryManager.SetBarragePosition");
        Scripts.CallPushWithVoid(IsCouple ? "MarryManager.ReSortHostButton" : "MarryManager.ReSortGuestButton");
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (IsCouple) OnAddExp(0);
        Scripts.CallPushWithVoid("MarryManager.SetBarragePosition");
    }

    public void RefreshInvitedRedpoint(bool show) => LuaCallCS.SetRedPoint(m_sendInviteButton, show);

    public void RefreshHideBarrage() => m_hideBarrage.SetActive(BarrageInputPanel.IsHideBarrage());

    /// <param name="showExp">All that this wedding has brought so far.</param>
    public void OnAddExp(ulong showExp)
    {
        var (own, other) = IsCouple ? (m_hostExpGameObject, m_guestExpGameObject) : (m_guestExpGameObject, m_hostExpGameObject);
        other.OrNull()?.Show(false);
        if (own == null) return;
        own.Show(true);
        own.Write("Text", Format("BranchAuto1399", LuaCallCS.GetNumberString(showExp)));
    }

    public void ClearMarryExp()
    {
        m_guestExpGameObject.OrNull()?.Show(false);
        m_hostExpGameObject.OrNull()?.Show(false);
    }

    private void AddButton(string name, string key, bool shown, Action clicked)
    {
        var button = Transform.At<Button>("Panel/" + name);
        button.Transform.Write("Text", Text(key));
        button.Clicked.Add(clicked);
        button.Show(shown);
    }
}
