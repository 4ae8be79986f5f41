/*
 * Sets up the row of wedding buttons from one table and switches between the couple's set and the
 * guests' set. InitBattleUI connects captions and handlers once; ChooseButtons can then run
 * repeatedly, since it changes only what is visible and has a script arrange the buttons again.
 * The experience has one label for each role, and OnAddExp writes to the one that GetShowExpText
 * picks. Both labels are optional in the template, so the code that uses them tolerates their
 * absence.
 */
namespace Mirad;

/// <summary>The buttons of a wedding, which differ for the couple and its guests, and the experience gained there.</summary>
public sealed class BarrageButtonPanel : WeddingPanel
{
    private const int WeddingEnvelope = 3, SimplestWedding = 1;

    /// <summary>
    /// The handlers are static, so the table can be shared and needs no panel. OpenInput and
    /// OpenInput_bk are separate buttons with the same caption and handler, one for each role.
    /// </summary>
    private static readonly (bool IsForCouple, string Name, string Key, Action Clicked)[] s_buttons =
    [
        (true, "OpenInput", "BranchAuto2706", OnClickOpenInput),
        (true, "RedPage", "BranchAuto2709", OnClickRedPage),
        (true, "InviteBtn", "BranchAuto2710", OnClickSendInvite),
        (false, "OpenInput_bk", "BranchAuto2706", OnClickOpenInput),
        (false, "OpenGift", "BranchAuto2707", OnClickOpenGift),
        (false, "LookGift", "BranchAuto2708", OnClickLookGift),
    ];

    [Child("Panel/OpenInput/Image")] private readonly GameObject m_hideBarrage = null!;
    [Child("Panel/InviteBtn")] private readonly Button m_sendInviteButton = null!;
    [Child("GuestExp", Optional = true)] private readonly Transform? m_guestExpGameObject = null;
    [Child("HostExp", Optional = true)] private readonly Transform? m_hostExpGameObject = null;

    protected override void InitBattleUI()
    {
        foreach (var (_, name, key, clicked) in s_buttons)
        {
            var button = ButtonNamed(name);
            button.Transform.Write("Text", Text(key));
            button.Clicked.Add(clicked);
        }
        Captions("Panel/", ("EndPos/Text", "BranchAuto2711"));
        ClearMarryExp();
        RefreshHideBarrage();
        Scripts.CallPushWithVoid("MarryManager.SetBarragePosition");
    }

    /// <summary>Shows the buttons for the couple or for a guest.</summary>
    /// <param name="exp">The total of this wedding so far.</param>
    public void ChooseButtons(ulong exp)
    {
        foreach (var (isForCouple, name, _, _) in s_buttons) ButtonNamed(name).Show(isForCouple == IsCouple);
        // This has to follow the loop, which would show the invite button again for the couple.
        if (MarryManager.Instance.m_type <= SimplestWedding) m_sendInviteButton.Show(false);
        ClearMarryExp();
        // The couple sees a total of 0 as well, whereas a guest sees no label until there is
        // experience to show.
        if (IsCouple || exp > 0) OnAddExp(exp);
        Scripts.CallPushWithVoid(IsCouple ? "MarryManager.ReSortHostButton" : "MarryManager.ReSortGuestButton");
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // The couple's label shows 0 on enabling, until ChooseButtons or OnAddExp brings a total.
        // A guest's label is left as it is.
        if (IsCouple) OnAddExp(0);
        Scripts.CallPushWithVoid("MarryManager.SetBarragePosition");
    }

    public void RefreshInvitedRedpoint(bool show) => LuaCallCS.SetRedPoint(m_sendInviteButton, show);

    /// <summary>
    /// The image is visible while comments are hidden. The flag is static, so it can be read
    /// without an instance of the input panel.
    /// </summary>
    public void RefreshHideBarrage() => m_hideBarrage.SetActive(BarrageInputPanel.IsHideBarrage());

    /// <param name="showExp">The total of this wedding so far.</param>
    public void OnAddExp(ulong showExp)
    {
        // The number replaces the one shown and is not added to it: 100 followed by 150 shows 150.
        // Without a label the assignment is skipped, and the text is not even formatted.
        GetShowExpText().OrNull()?.Value = Format("BranchAuto1399", LuaCallCS.GetNumberString(showExp));
    }

    /// <summary>Shows the label for the couple or for a guest. Null if the template lacks it.</summary>
    private Text? GetShowExpText()
    {
        // For a guest, HostExp is hidden and GuestExp is shown before its text is returned, so a
        // mere call already changes the screen.
        var (own, other) = IsCouple ? (m_hostExpGameObject, m_guestExpGameObject) : (m_guestExpGameObject, m_hostExpGameObject);
        other.OrNull()?.Show(false);
        own.OrNull()?.Show(true);
        return own.OrNull()?.At<Text>("Text");
    }

    public void ClearMarryExp()
    {
        m_guestExpGameObject.OrNull()?.Show(false);
        m_hostExpGameObject.OrNull()?.Show(false);
    }

    private static void OnClickOpenInput() => Manager.OpenBarrageInputPanel();

    private static void OnClickOpenGift() => Manager.OpenBarrageGiftPanel();

    private static void OnClickLookGift() => Scripts.CallPushWithVoid("MarryManager.GuestOpenCheakGiftPanel");

    private static void OnClickRedPage() => ScriptTables.Tell("MarryManager", "OpenRednBagPanel", WeddingEnvelope);

    private static void OnClickSendInvite() => Scripts.CallPushWithVoid("MarryManager.OpenSendInvitePanel");

    private Button ButtonNamed(string name) => Transform.At<Button>("Panel/" + name);
}
