/*
 * Turns the server's messages about a running dungeon into state in BattleManager and in the map's
 * record, and into texts on the screen. BindDungeons ties each message type to its handler:
 * one-step answers are lambdas, longer ones are overloads of OnNetMessage, which the compiler
 * picks by the type of the message. Several of them first look at the kind of the current map,
 * since the same message has an effect only on some maps.
 */
using Network.Messages;

namespace Mirad;

// The server's messages about a dungeon's progress: its time, its stages and its waves.
public partial class GameSceneManager
{
    /// <summary>In later states of its script the dungeon is over, and its time is ignored.</summary>
    private const int LastRunningState = 2;

    private void BindDungeons()
    {
        Bind<GS2U_CopyMapLeftTime>(OnNetMessage);
        Bind<GS2U_dungeons_inspire>(msg => BattleManager.Instance.OnInspireBack(msg));
        Bind<GS2U_dungeons_inspire_buy>(msg => BattleManager.Instance.OnInspireBuyBack(msg));
        Bind<GS2U_dungeons_inspire_buy_all>(msg => BattleManager.Instance.OnInspireBuyAllBack(msg));
        Bind<GS2U_syncDungeonMergeTimes>(OnNetMessage);
        Bind<GS2U_CurMapStage>(static msg => BattleManager.Instance.CurMapStage = msg.m_stage);
        Bind<GS2U_CurReachStageList>(OnNetMessage);
        Bind<GS2U_MonsterDeadWave>(static msg => LuaScriptManager.GetInstance().CallPushWithVoid("FBManager.GS2U_MonsterDeadWave", msg.m_wave));
        Bind<GS2U_MirrorTotalWave>(OnNetMessage);
        Bind<GS2U_MirrorDeadWave>(OnNetMessage);
        Bind<GS2U_MapGainNotify>(static msg => BattleUIManager.Instance.ShowLocalInfoText(msg.m_notice));
        Bind<GS2U_MapObjectSpeak>(static msg => msg.m_id, OnNetMessage);
        Bind<GS2U_AddExp>(ExperienceNotice.Show);
        Bind<GS2U_TurnWildAutoExpOnRet>(OnNetMessage);
        Bind<GS2U_requestQuitWildBossResult>(static msg =>
            BattleUIManager.Instance.QuitWildBoss(msg.m_lifeBossLine, msg.m_integral, msg.m_killBossName, msg.m_killPlayerCount));
    }

    private void OnNetMessage(GS2U_CopyMapLeftTime msg)
    {
        BattleManager.Instance.CountDown = msg.m_leftTime;
        // The countdown is stored on every map, but shown only on some. On Sprite and Dwarf maps
        // the script's state decides, so state 2 still shows the time and 3 doesn't; elsewhere the
        // kind or variant of the map is enough.
        var showsTime = m_currentMapAI is EMapAI.Sprite or EMapAI.Dwarf
            ? LuaScriptManager.GetInstance().CallPushBInt("FBManager.GetState") <= LastRunningState
            : m_currentMapAI is EMapAI.LoversFB or EMapAI.DemonSquare || MapVariant is EMapAI1.Boom or EMapAI1.DemonSquareGuid;
        if (showsTime) BattleUIManager.Instance.RefreshLeaveTime();
    }

    private void OnNetMessage(GS2U_syncDungeonMergeTimes msg)
    {
        if (msg.m_dungeonID != m_mapId) return;
        // On these maps the count is set to 0 whatever the server sent, so a value left from
        // another dungeon can't remain.
        var merges = m_currentMapAI is not (EMapAI.YanMoBoss or EMapAI.GuardGuild or EMapAI.SeaFight) && !IsYanMoGuide;
        BattleManager.Instance.MergeTimes = merges ? (int)msg.m_mergeTimes : 0;
    }

    private static void OnNetMessage(GS2U_CurReachStageList msg)
    {
        var battle = BattleManager.Instance;
        (battle.SuccessStageList, battle.FailStageList) = (msg.m_stageList, msg.m_failedList);
        // The count comes from the list assigned just before; a missing list counts as no stage
        // passed.
        battle.BossTalkWithStage(battle.CurrRealStage - 1, battle.SuccessStageList?.Count ?? 0);
    }

    private void OnNetMessage(GS2U_MirrorTotalWave msg)
    {
        if (m_currentMapAI != EMapAI.HomeMine) return;
        _map.Waves = (int)msg.m_wave;
        CurWave = isLocalMode ? 0 : 1;
    }

    private void OnNetMessage(GS2U_MirrorDeadWave msg)
    {
        // The message names the wave that has fallen, so after wave 3 the current one is 4.
        if (m_currentMapAI == EMapAI.HomeMine) CurWave = (int)msg.m_wave + 1;
    }

    private void OnNetMessage(GS2U_MapObjectSpeak msg)
    {
        if (FindCharacter(msg.m_id)?.gameObject.OrNull() is { } speaker)
            PopDialogManager.Instance.TryGetFreeText(speaker, msg.m_id, TextManager.Instance.GetStringByName(msg.m_stringID), Color.White, -1);
    }

    private static void OnNetMessage(GS2U_TurnWildAutoExpOnRet msg) =>
        OnSuccess((uint)msg.m_result, () => LuaCallCS.ShowFloatTextByName(msg.m_isOn == 1 ? "WildAuto_Desc52" : "WildAuto_Desc53"));
}
