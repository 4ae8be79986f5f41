/*
 * Adapts the large map to the tower, with its own labels, mark sprites and travel by double tap.
 * OpenMap starts the opening animation of the base class, which calls OnOpened at its end, and
 * only then is the script panel opened beside the map. ClosePanel hides both. Taps come from the
 * base class's click handler to OnTap, which keeps their number and time between calls.
 */
namespace Mirad;

/// <summary>The large map of the tower. A double tap moves the player; a panel of the scripts is shown beside it.</summary>
public sealed class GhostMapPanel : LargeMapPanel
{
    internal const string BuildPanel = "GhostBuildPanel";
    private const string Legend = "Panel/Panel/Desc/Manor/";
    private const int BuildOrder = 133, clickedCount = 2;
    private const float clickedInterval = 0.5f;

    [Child("Panel/Panel/Title/Text")] private readonly Text m_panelTitle = null!;
    [Child("Panel/Panel/ComUI_text_tips")] private readonly Text m_tip = null!;
    [Child(Legend + "Title")] private readonly Text m_listTitle = null!;
    [Child(Legend + "boss/Text")] private readonly Text m_boss = null!;
    [Child(Legend + "xiaoguai/Text")] private readonly Text m_xiaoguai = null!;
    [Child(Legend + "YourenLogo/Text")] private readonly Text m_youren = null!;
    [Child(Legend + "DirenLogo/Text")] private readonly Text m_diren = null!;
    [Child(Legend + "ZijiLogo/Text")] private readonly Text m_ziji = null!;

    /// <summary>
    /// Negative infinity makes the first tap start a new row, however early it comes.
    /// </summary>
    private float lastClickedTime = float.NegativeInfinity;
    private int _tapsInRow;

    protected override void InitBattleUI()
    {
        base.InitBattleUI();
        m_panelTitle.Value = Text("soulTipsDesc04");
        m_tip.Value = Text("BaiGuiBaseDesc16");
        m_listTitle.Value = Text("BranchAuto1454");
        m_boss.Value = "Boss";
        m_xiaoguai.Value = Text("BranchAuto1461");
        m_youren.Value = Text("BranchAuto2281");
        m_diren.Value = Text("BranchAuto1463");
        m_ziji.Value = Text("BranchAuto1464");
    }

    public void OpenMap()
    {
        Open();
        LuaCallCS.TryHideUIScene("TowerListPanel");
    }

    // Its button closes it; the back key leaves it open.
    public override bool OnESCKeyDown() => false;

    // All floors have the picture of the template.
    protected override void LoadMapImage() => LoadMapScale(m_mapImage.RectTransform.Rect.Size);

    protected override void OnOpened() => LuaCallCS.TryOpenUIScene(BuildPanel, BuildOrder, "ui/DemonicHuntingPanel/GhostBuildPanel.lua");

    protected override void ClosePanel()
    {
        // The script panel is hidden right after this call, without waiting for the closing
        // animation, and also if the map was already closed.
        base.ClosePanel();
        LuaCallCS.TryHideUIScene(BuildPanel);
    }

    protected override void OnTap()
    {
        // The pause is measured from the previous tap. Taps at 10.0, 10.3 and 10.6 seconds count
        // 1, 2 and 3, so only the second moves the player; a tap at 11.2 counts as 1 again.
        _tapsInRow = Clock.UnscaledTime - lastClickedTime > clickedInterval ? 1 : _tapsInRow + 1;
        lastClickedTime = Clock.UnscaledTime;
        // The count is tested first because CanTravel may show a message, which a single tap must
        // not do. Blocked ground gives null and no move.
        if (_tapsInRow == clickedCount && CanTravel() && TappedGround() is { } ground) Local?.SetMoveTarget(ground, null);
    }

    /// <summary>
    /// The order of the arms matters for the last two: types from ConfigTeleport (19) up keep their
    /// usual sprite, while the rest, such as ManorDoor (7), get the sprite of None.
    /// </summary>
    protected override string GetSprite(MapObjectType type) => type switch
    {
        MapObjectType.Friend or MapObjectType.Team or MapObjectType.TemporaryTeam => "Atlas14/14_ic_own",
        MapObjectType.Enemy or MapObjectType.Monster or MapObjectType.FightSafe => "Atlas14/14_ic_XiaoGuai",
        MapObjectType.Boss => "Atlas14/14_ic_boss",
        MapObjectType.GuardGround or MapObjectType.LowTeleport or MapObjectType.ConfigNPC => "Atlas49/49_ic_ChuanSong",
        MapObjectType.HighTeleport or MapObjectType.ConfigMonster => "Atlas49/49_ic_NPCLei01",
        >= MapObjectType.ConfigTeleport => base.GetSprite(type),
        _ => base.GetSprite(MapObjectType.None),
    };
}
