/*
 * Sets up the texts, click handlers and visible buttons of a fight once in InitBattleUI, then
 * keeps the clock and the guide steps going from SecondUpdate. Which buttons show depends on the
 * map's type and settings, read from the scene at setup. Clicks are passed on to BattleUIManager,
 * UIManager or scripts. Leaving takes a detour: ExitBattle hands this panel to a script, which can
 * answer by calling AiSureCancle.
 */
namespace Mirad;

/// <summary>The permanent buttons of a fight: the exit with the time left, and buttons for the map's type.</summary>
public sealed partial class BattleBasePanel : BattleUIScene
{
    /// <summary>
    /// The limit itself counts as a warning: 10 is already red, 11 is not.
    /// </summary>
    private const int WarningSeconds = 10;

    [Child("Panel/BaseButton")] private readonly GameObject m_baseButton = null!;
    [Child("Panel/BaseButton/Exit")] private readonly Button m_exitButton = null!;
    [Child("Panel/BaseButton/Exit/Text")] private readonly Text m_countDown = null!;
    [Child("Panel/BaseButton/layout/Magnifier")] private readonly Button m_magnifierButton = null!;
    [Child("Panel/Rank")] private readonly Button m_rankButton = null!;
    [Child("Panel/OpenReborn")] private readonly Button m_openReborn = null!;
    [Child("Panel/TheOmenBoss")] private readonly Button m_theOmenBossStateButton = null!;
    [Child("Panel/MonsterWave")] private readonly GameObject m_monsterWave = null!;
    [Child("Panel/MonsterWave/num")] private readonly Text m_waveText = null!;

    /// <summary>
    /// The countdown's own colour, read at setup before UpdateCountDown can turn the text red, and
    /// put back whenever more than the warning time is left.
    /// </summary>
    private Color _calm;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    /// <summary>Arenas and some events have their own clock. In a fight that the client simulates, the time starts with the boss.</summary>
    private static bool ShowsTime => Scene.isLocalMode
        ? BattleManager.Instance.StartBossCountDown && !Scene.IsYanMoGuide
        : Scene.currentMapAI is not (EMapAI.Athletics or EMapAI.Arena1v1 or EMapAI.Arena3v3 or EMapAI.LoverFight or EMapAI.GuardGuild
            or EMapAI.XORoom);

    protected override void InitBattleUI()
    {
        m_exitButton.Transform.Write("Text (1)", Text("exit"));
        m_rankButton.Transform.Write("Text", Text("ranking"));
        m_magnifierButton.Transform.Write("Text", Text("organize_team8"));
        m_openReborn.Transform.Write("Text", Text("WoldBoss_text7"));
        (_calm, m_countDown.Value) = (m_countDown.Color, "");
        m_exitButton.Clicked.Add(ExitBattle);
        m_rankButton.Clicked.Add(OpenRankPanel);
        m_magnifierButton.Clicked.Add(OpenMagnifierPanel);
        m_openReborn.Clicked.Add(OpenRebornPanel);
        m_theOmenBossStateButton.Clicked.Add(OpenTheOmenBossState);
        InitButtonState();
        InitMonsterWave();
        InitBoosts();
    }

    /// <summary>Called by scripts when the player has confirmed leaving.</summary>
    public void AiSureCancle()
    {
        // The result of this guide was already sent, so no confirmation is needed.
        if (Scene.IsPvPGuide && BattleManager.Instance.RequestServer) NetSender.Instance.SendRequestEnterMap(0, 0);
        else BattleUIManager.Instance.ExitBattle();
    }

    /// <summary>
    /// InitButtonState hides the button at setup; later changes come in through the method of the
    /// same name in BattleUIManager.
    /// </summary>
    public void ShowRebornButton(bool show) => m_openReborn.GameObject.SetActive(show);

    public void OpenBattleDamage() => BattleUIManager.Instance.ShowBattleDamage();

    /// <summary>
    /// A current wave below 1 is shown as the first, so 0 of 5 reads "1/5". The total is shown as
    /// given.
    /// </summary>
    public void UpdateMonsterWave(int cur, int total) => m_waveText.Value = $"{Math.Max(cur, 1)}/{total}";

    public override void SecondUpdate()
    {
        // The counter is raised before the step is looked up, so the first call passes 1, which is
        // also the first step of YanMoGuide.
        if (m_isDemonSquareGuid) DemonSquareGuid(++m_copyTime);
        if (Scene.IsYanMoGuide) YanMoGuide(++m_copyTime);
        // ShowsTime is asked again at each call because in a local fight its answer changes once
        // StartBossCountDown is set.
        if (ShowsTime) UpdateCountDown(BattleManager.Instance.CountDown);
    }

    private void InitButtonState()
    {
        var kind = Scene.currentMapAI;
        m_baseButton.SetActive(kind != EMapAI.BorderCity);
        m_rankButton.GameObject.SetActive(kind == EMapAI.ImmortalLeague);
        // The range covers the EMapAI members whose values lie between these two, so reordering
        // the enum or inserting a member there changes which maps show the button.
        m_theOmenBossStateButton.GameObject.SetActive(Scene.IsPvPGuide || kind is >= EMapAI.TranslateTheOmen and <= EMapAI.WorldGoldHouseTheOmen);
        // The pattern is also false for null, so a map without this data hides the button.
        m_magnifierButton.GameObject.SetActive(Scene.mapAISetData is { Mirror: > 0 });
        ShowRebornButton(false);
    }

    private void InitMonsterWave()
    {
        // Only a MonsterComeUI of exactly 1 shows the wave display; null data hides it. Its text
        // stays empty until UpdateMonsterWave is called.
        m_monsterWave.SetActive(Scene.mapsettingData is { MonsterComeUI: 1 });
        m_waveText.Value = "";
    }

    private void UpdateCountDown(float time)
    {
        // At zero or below the text and colour of the last update stay as they are.
        if (time <= 0) return;
        // Rounding up keeps the display at 1 or more while time is left: 10.2 gives 11 in the calm
        // colour, 9.3 gives 10 in red and 0.4 gives 1.
        var whole = (int)MathF.Ceiling(time);
        m_countDown.Value = CovertTimeToString(whole);
        m_countDown.Color = whole <= WarningSeconds ? GameColorDefine.RedName : _calm;
    }

    /// <summary>Scripts may show a confirmation first, and then call <see cref="AiSureCancle"/>.</summary>
    private void ExitBattle() => LuaScriptManager.GetInstance().CallPushWithVoid("AiFridayMgr.ConfirmCs", this);

    private static void OpenMagnifierPanel() => BattleUIManager.Instance.ShowMagnifierPanel();
    private static void OpenRebornPanel() => BattleUIManager.Instance.OpenDeadPanel();
    private static void OpenTheOmenBossState() => ScriptTables.Tell("TheOmenManager", "ShowTheOmenBossState");

    /// <summary>
    /// The two map types with a ranking open different views, one made by a script and one by
    /// BattleUIManager; on other types the call does nothing.
    /// </summary>
    private static void OpenRankPanel()
    {
        if (Scene.currentMapAI == EMapAI.ImmortalLeague) UIManager.Instance.OpenSceneInLua("CopyMapRankPanel", "ui/GuildPanel/CopyMapRankPanel.lua");
        else if (Scene.currentMapAI == EMapAI.YanMoBoss) BattleUIManager.Instance.ShowDamageRank();
    }
}
