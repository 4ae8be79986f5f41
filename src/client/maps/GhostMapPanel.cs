/*
 * Adapts the large map to the tower, with its own texts, sprites and double tap. A script panel is
 * opened in OnOpened and hidden in Close, so the two have to stay paired. Taps are counted in
 * OnTap from the time of the previous one.
 */
namespace Mirad;

/// <summary>The large map of the tower. A double tap sends the player on its way, and a panel of the scripts stands beside it.</summary>
public sealed class GhostMapPanel : LargeMapPanel
{
    private const string BuildPanel = "GhostBuildPanel", Legend = "Panel/Panel/Desc/Manor/";
    private const int BuildOrder = 133;
    private const float clickedInterval = 0.5f;

    private static readonly (string Path, string Key)[] s_texts =
    [
        ("Panel/Panel/Title/Text", "soulTipsDesc04"), ("Panel/Panel/ComUI_text_tips", "BaiGuiBaseDesc16"), (Legend + "Title", "BranchAuto1454"),
        (Legend + "xiaoguai/Text", "BranchAuto1461"), (Legend + "YourenLogo/Text", "BranchAuto1462"), (Legend + "DirenLogo/Text", "BranchAuto1463"),
        (Legend + "ZijiLogo/Text", "BranchAuto1464"),
    ];

    [Child(Legend + "boss/Text")] private readonly Text m_boss = null!;

    /// <summary>
    /// Makes the gap before the first tap infinite, so that it counts as 1.
    /// </summary>
    private float lastClickedTime = float.NegativeInfinity;
    private int _tapsInRow;

    protected override void InitBattleUI()
    {
        base.InitBattleUI();
        LoadMapScale(m_mapImage.RectTransform.Rect.Size);
        m_boss.Value = "Boss";
        foreach (var (path, key) in s_texts) LuaCallCS.SetText(this, path, Text(key));
    }

    public void OpenMap()
    {
        Open();
        LuaCallCS.TryHideUIScene("TowerListPanel");
    }

    protected override void OnOpened() => LuaCallCS.TryOpenUIScene(BuildPanel, BuildOrder, "ui/DemonicHuntingPanel/GhostBuildPanel.lua");

    protected override void Close()
    {
        base.Close();
        LuaCallCS.TryHideUIScene(BuildPanel);
    }

    protected override void OnTap()
    {
        // Taps at 0, 0.3 and 0.6 seconds count 1, 2 and 3, and only the second sends the player
        // off. A further quick tap does not repeat the order; a pause of more than half a second
        // starts again at 1.
        _tapsInRow = Clock.UnscaledTime - lastClickedTime > clickedInterval ? 1 : _tapsInRow + 1;
        lastClickedTime = Clock.UnscaledTime;
        if (_tapsInRow == 2 && MayGo() && TappedGround() is { } ground) Local?.SetMoveTarget(ground, null);
    }

    /// <summary>
    /// The arms are tried in order, so the types named first keep their tower sprites even if they
    /// lie above ConfigTeleport. Other types from there upwards get the usual sprite, and those
    /// below it get the one for None.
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
