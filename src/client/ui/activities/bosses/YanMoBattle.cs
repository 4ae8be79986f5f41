/*
 * Tracks whether the world boss has appeared and runs the box in which a dead player buys a
 * revival. InitBattleUI reads the price and the buff from the setup and connects the buttons, so
 * it has to run before a death is handled. A death then leads either to BuyRevive or to
 * WaitForFreeRevive, which opens the box through OpenRevivePanel. The price in m_reviveCons and
 * the choice in m_isAuto steer that decision, and the toggle in the box only mirrors m_isAuto.
 */
namespace Mirad;

/// <summary>The state of the world boss.</summary>
public enum YanMoBossState { WillOpen = 1, Opened = 2 }

/// <summary>The world boss's map and its guide: the state of the boss, and the box in which dead players wait or pay for their revival.</summary>
public sealed partial class YanMoBattle : ActivityPanel
{
    private const string Box = "YanmoReviveSettingPanel";
    private const string Site = Box + "/bgBox/PanelSite/";
    private const int ReviveGuide = 1800, HiddenAbove = 100;

    private static readonly Color m_green = new Color32(3, 154, 10, 255);

    [Child("ReviveButton")] private readonly Button m_reviveButton = null!;
    [Child("NormalNotice")] private readonly GameObject m_revivNotice = null!;
    [Child("NormalNotice/Text")] private readonly Text m_reviveTimeText = null!;
    [Child(Box)] private readonly GameObject m_revivePanel = null!;
    [Child(Box)] private readonly ClipPlayer m_reviveAnimation = null!;
    [Child(Box + "/Btn_Close")] private readonly Button m_reviveClose = null!;
    [Child(Box + "/bgBox/btnSite/Sure")] private readonly Button m_buyRevive = null!;
    [Child(Site + "CountImage/Text")] private readonly Text m_reviveCount = null!;
    [Child(Site + "AttackAddImage/Text")] private readonly Text m_reviveEffect = null!;
    [Child(Site + "ComUI_choiceLabel")] private readonly Toggle m_autoRevive = null!;
    [Child(Site + "ConsumeImage/ComUI_item_smallForCast/value")] private readonly Text m_reviveIngot = null!;
    [Child(Site + "TimeText")] private readonly Text m_reviveNoticeText = null!;

    private YanMoBossState m_bossCreateType = YanMoBossState.WillOpen;
    private int m_reviveID;
    private bool m_alreadyShowGuide;

    protected override void InitBattleUI()
    {
        Captions("", ("ReviveButton/Text", "BranchAuto1182"), (Box + "/bgBox/title", "BranchAuto1182"),
            (Box + "/bgBox/btnSite/Sure/Text", "RevPoint5"));
        Captions(Site, ("ComUI_choiceLabel/Text", "BranchAuto3001"), ("DescText", "BranchAuto1183"), ("ReviveCountText", "RevPoint5"),
            ("AttackAddText", "Hero_conversion4"), ("ConsumeText", "BranchAuto2817"));
        SetCanHide(false);
        m_reviveID = Setting("WorldBossBuffID1");
        // The row's key is the setting followed by "_1", so a setting of 12 reads row "12_1".
        // Without such a row the price is 0.
        m_reviveCons = ConsumptionTimeData.Get($"{Setting("WBBuffConsTimeID1")}_1")?.CostCurrCons ?? 0;
        m_reviveIngot.Value = $"{m_reviveCons}";
        m_reviveButton.Clicked.Add(OpenRevivePanel);
        m_reviveClose.Clicked.Add(CloseRevivePanel);
        m_buyRevive.Clicked.Add(BuyRevive);
        // Set before the handler is attached, so this assignment cannot reach AutoReviveClick.
        m_autoRevive.On = m_isAuto;
        m_autoRevive.Changed.Add(AutoReviveClick);
        m_revivePanel.SetActive(false);
        // On the guide map the button stays hidden until the first death opens the box.
        m_reviveButton.Show(!Scene.IsYanMoGuide);
        ShowTimeLeft();
    }

    public YanMoBossState GetWorldBossState() => m_bossCreateType;

    /// <param name="createTime">The first appearance of the boss, in seconds of server time.</param>
    public void SetCreateBossTime(int createTime) => Manager.SetActiveOpenTime(createTime);

    /// <summary>Starts the countdown to the next appearance of the boss.</summary>
    public void SetCreateBossTime()
    {
        // The state is Opened as soon as the countdown starts, not only when the boss appears.
        m_bossCreateType = YanMoBossState.Opened;
        Manager.SetCreateBossTime(GetServerTime() + Setting("Worldboss_waitboss"));
    }

    public void CreateBoss()
    {
        m_bossCreateType = YanMoBossState.Opened;
        Manager.CloseActiveOpenTime();
        Manager.CloseCreateBossTime();
        ScriptTables.Tell("CommonNotice", "ShowExpEfficiencyPanel");
    }

    public void RefreshBuff()
    {
        // A hidden box needs no refresh, because OpenRevivePanel fills it anyway.
        if (m_revivePanel.ActiveSelf) FillRevivePanel();
    }

    public override bool OnESCKeyDown() => CloseByKey(m_reviveAnimation, CloseRevivePanel);

    private void AutoReviveClick(bool on) => m_isAuto = on;

    private void OpenRevivePanel()
    {
        FillRevivePanel();
        // A box that is closing does not count as open, so a new death turns it round instead of
        // letting it vanish.
        if (!IsOpen(m_reviveAnimation)) OpenBox(m_reviveAnimation);
        // The guide is shown once per panel; later deaths on the guide map only open the box.
        if (Scene.IsYanMoGuide && !m_alreadyShowGuide)
        {
            m_alreadyShowGuide = true;
            m_reviveButton.Show(true);
            UIManager.Instance.PutAwayTopScene(HiddenAbove, Name);
            CSGuideManager.Instance.ShowGuide(ReviveGuide);
        }
        // CloseRevivePanel and YanMoGuideRevive change m_isAuto without touching the toggle, so it
        // is brought up to date here.
        m_autoRevive.On = m_isAuto;
    }

    private void CloseRevivePanel()
    {
        // Closing the box on the guide map turns automatic revival on, even if the toggle was off.
        // The next death there goes straight to BuyRevive, which costs nothing on that map.
        if (Scene.IsYanMoGuide) m_isAuto = true;
        CloseBox(m_reviveAnimation);
    }

    private void FillRevivePanel()
    {
        var bought = GetReviveCount();
        m_reviveIngot.Color = CheckReviveGold() ? m_green : Color.Red;
        m_reviveCount.Value = Format("WoldBoss_text12", bought);
        // The bonus grows with each purchase: a table value of 1000 is 10 percent, so three
        // purchases show 30. GetPercent drops fractions before the multiplication, so 250 counts
        // as 2 and gives 6.
        m_reviveEffect.Value = Format("WoldBoss_text5", bought * GetPercent(m_reviveID));
    }

    private static int GetReviveCount() => Scene.IsYanMoGuide
        ? ScriptTables.Ask("LocalModeInspireManager", "GetPlayerDeadReNum", 0)
        : ScriptTables.Ask("VariantDataSetInfo", "GetYanmoReviveCount", 0);

    /// <summary>The attack bonus of a buff in percent; its table has ten-thousandths.</summary>
    private static int GetPercent(int buff) =>
        BuffBaseData.Get(buff)?.AttrPara?.Find(attribute => attribute.Count == 4) is { } bonus ? (int)bonus[2] / 100 : 0;
}
