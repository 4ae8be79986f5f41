/*
 * Opens and feeds the panels for boss talk, boss countdowns, the world boss and the magnifier. The
 * Init methods decide by the type of map or scene whether a panel is opened; the groups IsOmenMap
 * and IsRealmMap also decide this for the kill panels. Calls made with Tell wait until all panels
 * exist, while those through Get() are lost if the panel is not there yet. Either way, a map
 * without the panel ignores the call.
 */
using Network.Messages;
using VeRazov;
using static Mirad.EMapAI;

namespace Mirad;

// The panels of maps with bosses.
public sealed partial class BattleUIManager
{
    private readonly PanelRef<BossTalkPanel> m_bossTalk = new("BossTalkPanel", 0, 90);
    private readonly PanelRef<BossTransferProcess> m_bossTransferProcess = new("BossTransferProcess");
    private readonly PanelRef<YanMoBattle> m_yanMoBattlePanel = new("WorldBossBattlePanel", 0, 110);
    private readonly PanelRef<MagnifierPanel> m_magnifierPanel = new("MagnifierPanel", 0, 101);
    private readonly PanelRef<ActiveOpenTime> m_activeOpenTime = new("ActiveOpenTime", 0, 90);
    private readonly PanelRef<ImmortalLeague> m_immortalLeague = new("ImmortalLeague");

    /// <summary>True on maps where the drops of a boss belong to the player with the most damage.</summary>
    private bool IsOmenMap => MapAi is TranslateTheOmen or Expedition or ExorcismTheOmen or GoldHouseTheOmen or WorldGoldHouseTheOmen;

    /// <summary>The three realms for players of several servers.</summary>
    private bool IsRealmMap => MapAi is TheSeaOfDemons or ColdWindForest or HolyWarRelics;

    /// <summary>Shows a line. The map may continue from its end, so an early one waits for the panel.</summary>
    public void BossTalk(int id) => Tell(m_bossTalk, panel => panel.Talk(id));

    public void SystemTip(string text, int headID) => Tell(m_bossTalk, panel => panel.SystemTip(text, headID));

    public void ShowBossTranProcess(float time, string text) => m_bossTransferProcess.Get()?.InitProcess(time, text);
    public void HideBossTranProcess() => m_bossTransferProcess.Get()?.HideProcess();

    public void ShowMagnifierPanel() => m_magnifierPanel.Get()?.ShowPanel();

    public void MapPlayerCount(int count) => Tell(m_immortalLeague, panel => panel.SetCount(count));

    /// <summary>
    /// Queued as a message, so an early one runs after the waiting calls.
    /// </summary>
    public void SetCreateBossTimeYM(GS2U_YanMoRefreshTime msg) =>
        Tell(m_yanMoBattlePanel, panel => panel.SetCreateBossTime((int)msg.m_timestamp), isMessage: true);

    public void OnBossDead(Character monster)
    {
        // The guide scene has this panel too, but a boss's death changes nothing there unless the
        // map type is YanMoBoss.
        if (MapAi == YanMoBoss) m_yanMoBattlePanel.Get()?.SetCreateBossTime();
    }

    /// <summary>Removes all countdowns of the world boss.</summary>
    public void DeleteYanmoTips()
    {
        // The panel for opening times also exists on other maps, such as WildBoss, so it is left
        // alone where the world boss panel is missing.
        if (m_yanMoBattlePanel.Get() == null) return;
        CloseActiveOpenTime();
        CloseCreateBossTime();
    }

    public void RefuseWorldBossRevival() => m_yanMoBattlePanel.Get()?.RefusePurchase();

    public void RefreshWorldBossBuff() => m_yanMoBattlePanel.Get()?.RefreshBuff();

    /// <summary>
    /// WillOpen is also the answer while there is no panel.
    /// </summary>
    public YanMoBossState GetWorldBossState() => m_yanMoBattlePanel.Get()?.GetWorldBossState() ?? YanMoBossState.WillOpen;

    private bool InitBossTalkPanel() => Open(m_bossTalk);
    private bool InitBossTransferProcess() => Open(m_bossTransferProcess);
    private bool InitWorldBossPanel() => (MapAi == YanMoBoss || Scene.IsYanMoGuide) && Open(m_yanMoBattlePanel);
    /// <summary>
    /// The enum must be named here, because a bare ImmortalLeague would mean the panel class and
    /// not the map type.
    /// </summary>
    private bool InitImmortalLeague() => MapAi == EMapAI.ImmortalLeague && Open(m_immortalLeague);

    private bool InitMagnifierPanel() =>
        (MapAi is WildBoss or Manor or BattleField or WildMap or Heavy || IsOmenMap || IsRealmMap) && Open(m_magnifierPanel);

    /// <summary>
    /// The brackets are needed: &amp;&amp; binds tighter than ||, so without them Open would only
    /// run for the realm maps.
    /// </summary>
    private bool InitActiveOpenTime() =>
        (MapAi is YanMoBoss or WildBoss or Manor or BattleField or WildMap or EMapAI.Melee or Bloody or Heavy || IsRealmMap)
        && Open(m_activeOpenTime);
}
