namespace Mirad;

/// <summary>The name and stars of a dungeon, and on a second tab the objective of its kind of fight. Can be collapsed to a row of stars.</summary>
public sealed class MainLineInfoAndStarPanel : ActivityPanel
{
    private const string Tabs = "panel/DetailPanel/ToggleGroup";
    private const string Pages = "panel/DetailPanel/Panel/";
    private const float TabsHeight = 40;

    private static readonly Color UnlitText = new Color32(239, 239, 239, 255);

    [Child("panel/openButton")] private readonly Button m_openButtonButton = null!;
    [Child("panel/startPanel")] private readonly Transform m_starPanel_special = null!;
    [Child(Tabs)] private readonly GameObject _tabs = null!;
    [Child(Tabs + "/ToggleBattle")] private readonly Toggle m_ToggleBattle = null!;
    [Child(Tabs + "/ToggleStar")] private readonly Toggle m_toggleTeam = null!;
    [Child(Tabs + "/ToggleBattle/Label", Optional = true)] private readonly ToggleTextColorHandler? m_tbh = null;
    [Child(Tabs + "/ToggleStar/Label", Optional = true)] private readonly ToggleTextColorHandler? m_tth = null;
    [Child(Pages + "battlePanel")] private readonly Transform m_battlePanel = null!;
    [Child(Pages + "startPanel")] private readonly Transform m_starPanel = null!;

    private StarList _stars = null!;
    private bool m_IsOpenPanel = true;

    private bool m_needHidePnale, m_alreadyHide;
    private float m_autoHideTime, spendTime;

    private enum NeedDefaultPitchOn { BattlePanel = 0, StarPanel = 1 }

    /// <summary>The map's objective besides its stars; null for an ordinary dungeon.</summary>
    internal DungeonAim? Aim { get; private set; }

    protected override void InitBattleUI()
    {
        Captions(Tabs, ("/ToggleBattle/Label", "BranchAuto2804"), ("/ToggleStar/Label", "BranchAuto2805"));
        Label(Pages + "fbName/Label", Text(Scene.mapsettingData?.Name));
        m_starPanel_special.Show(false);
        m_openButtonButton.Show(true);
        m_openButtonButton.Clicked.Add(openBtnClicked);

        Aim = Scene.mapsettingData is { } map ? DungeonAim.Of(map, m_battlePanel, this) : null;
        // The panel only collapses automatically for players up to a certain level.
        m_needHidePnale = Aim == null && Scene.localPlayer?.Level <= Setting("MainBattleShousuo");
        m_autoHideTime = Setting("FbStaring_HideTime");
        InitTabs(Aim != null ? NeedDefaultPitchOn.BattlePanel : NeedDefaultPitchOn.StarPanel);
        InitStarUI();
    }

    public void UpdateData() => _stars.UpdateData();

    public override void UpdateUI(float time)
    {
        Aim?.Update();
        // A dialogue or a cinematic doesn't use up the time to read the panel.
        if (!m_needHidePnale || m_alreadyHide || IsHidden || (spendTime += time) < m_autoHideTime) return;
        m_alreadyHide = true;
        if (m_IsOpenPanel) openBtnClicked();
    }

    private void InitTabs(NeedDefaultPitchOn first)
    {
        var battle = first == NeedDefaultPitchOn.BattlePanel;
        (battle ? m_ToggleBattle : m_toggleTeam).On = true;
        m_ToggleBattle.Changed.Add(ShowTab);
        ShowTab(battle);
        if (Scene.mapsettingData is not { MapAi1_Type: not 0 }) _tabs.SetActive(false);
        else m_starPanel.At("GradeInfo").LocalPosition += Vector3.Right * TabsHeight;
    }

    private void ShowTab(bool battle)
    {
        m_tbh.OrNull()?.OnValueChanged(battle);
        m_tth.OrNull()?.OnValueChanged(!battle);
        m_battlePanel.Show(battle);
        m_starPanel.Show(!battle);
    }

    private void InitStarUI()
    {
        Transform[] grids = [m_starPanel.At("GradeInfo/m_grid"), m_starPanel_special.At("m_grid")];
        _stars = new StarList(grids[0], true, UnlitText, (star, lit) =>
        {
            foreach (var grid in grids)
            {
                if (lit) LuaCallCS.SetImageNormal(StarList.Picture(grid, star));
                else LuaCallCS.SetImageGrey(StarList.Picture(grid, star));
            }
        });
    }

    private void openBtnClicked()
    {
        // Forced, because a quick second tap would otherwise leave the panel collapsed while m_IsOpenPanel is true.
        PlayAnimation(Get<ClipPlayer>()!, "taskTransAnim", !m_IsOpenPanel, force: true);
        m_IsOpenPanel = !m_IsOpenPanel;
        m_starPanel_special.Show(!m_IsOpenPanel);
        m_openButtonButton.Transform.LocalScale = new Vector3(m_IsOpenPanel ? 1 : -1, 1, 1);
    }
}
