/*
 * Connects the server's messages about dungeons, world bosses, battlefields and other activities
 * with the battle panels. BindActivityPanels registers a handler for each type of message. Most
 * handlers only hand the values on to the panels; those that have to decide something, or change
 * other state, are overloads of OnNetMessage below.
 */
using Network.Messages;

namespace Mirad;

// The server's messages for the panels of activities.
public partial class GameSceneManager
{
    /// <summary>
    /// The buff index that stands for a revival. The code treats any other index as the other kind
    /// of buff.
    /// </summary>
    private const int ReviveBuff = 1;

    /// <summary>
    /// Looked up at each use, so a handler reaches the instance that exists when its message
    /// arrives, not the one from the time of binding.
    /// </summary>
    private static BattleUIManager MapPanels => BattleUIManager.Instance;

    private void BindActivityPanels()
    {
        Bind<GS2U_DungeonMonsterKilledInfo>(static msg => MapPanels.RefreshBoomMonsterNum(msg.m_info));
        Bind<GS2U_DungeonKillInfo>(static msg => MapPanels.RefreshKillNum(msg.m_num_f, msg.m_num_p));
        // The type argument selects the overload of OnNetMessage, so a message bound this way
        // needs an overload with its type.
        Bind<GS2U_MonsterTalk>(OnNetMessage);
        Bind<GS2U_MapPlayerCount>(static msg => MapPanels.MapPlayerCount(msg.m_playerCount));

        Bind<GS2U_YanMoRefreshTime>(static msg => MapPanels.SetCreateBossTimeYM(msg));
        Bind<GS2U_RequestBuyWorldBossBuffResult>(OnNetMessage);
        Bind<GS2U_WorldBossRankList>(static msg => MapPanels.WorldBossRankList(msg.m_myRank, msg.m_myDamage, msg.m_rankList));
        Bind<GS2U_sendDemonRank>(static msg => MapPanels.UpdateTheOmenRank(msg.m_damage, msg.m_rank, msg.m_rank_list));
        Bind<GS2U_exitDemonAreaResult>(OnNetMessage);

        Bind<GS2U_BattlefieldKeepKill>(static msg => MapPanels.KeepKill(msg));
        Bind<GS2U_MapKillNum>(static msg => MapPanels.UpdateKillTotal(msg));
        Bind<GS2U_CroFightRingMapState>(static msg => MapPanels.FightRingMapState(msg));
        Bind<GS2U_CroFightRingScore>(static msg => MapPanels.FightRingScore(msg));
        Bind<GS2U_CroFightRingArea>(static msg => MapPanels.FightRingArea(msg));
        Bind<GS2U_GetCroFightRingReportRet>(static msg => MapPanels.GetFightInfo(msg));
        Bind<GS2U_CroFightRingSettle>(static msg => MapPanels.FightSettle(msg));

        Bind<GS2U_ThreeHeavenActivityStartTime>(static msg => MapPanels.TripleHeavenActiveStartTime(msg));
        Bind<GS2U_ThreeHeavenObjectRefreshTime>(static msg => MapPanels.TripleHeavenActiveCollectionTime(msg));
        Bind<GS2U_ThreeHeavenObjectRestNumber>(static msg => MapPanels.TripleHeavenActiveCollectionCount(msg));
        Bind<GS2U_ThreeHeavenPlayerScore>(static msg => MapPanels.TripleHeavenActiveScore(msg));
        Bind<GS2U_ThreeHeavenTimeUp>(static msg => MapPanels.TripleHeavenTimeUp(msg));
        Bind<GS2U_ThreeHeavenActivityEnd>(static msg => MapPanels.HeavenSettle(msg));
    }

    private static void OnNetMessage(GS2U_MonsterTalk msg)
    {
        // A missing list counts as empty, and zeros in it are passed over.
        foreach (var talk in msg.m_talkIDList ?? [])
        {
            if (talk != 0) MapPanels.BossTalk((int)talk);
        }
    }

    private void OnNetMessage(GS2U_RequestBuyWorldBossBuffResult msg)
    {
        // Anything but zero is a refusal. Only a refused revival has to be reported to the panels.
        if (msg.m_result != 0)
        {
            if (msg.m_buffIndex == ReviveBuff) MapPanels.RefuseWorldBossRevival();
            return;
        }
        // A player who buys this outside of the map wants to enter it.
        if (currentMapAI != EMapAI.YanMoBoss)
        {
            NetSender.Instance.SendRequestEnterYanmoMap();
            return;
        }
        // Reached only on the boss's map, after a successful purchase; the text depends on which
        // buff was bought.
        LuaCallCS.ShowFloatTextByName(msg.m_buffIndex == ReviveBuff ? "WoldBoss_text10" : "WoldBoss_text11");
        MapPanels.RefreshWorldBossBuff();
    }

    private static void OnNetMessage(GS2U_exitDemonAreaResult msg)
    {
        // The arrival of the message is enough: its content isn't read.
        BattleManager.Instance.CurBossAreaIDServer = 0;
        MapPanels.HideTheOmenRank();
    }
}
