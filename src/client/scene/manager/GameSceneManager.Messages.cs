using Network;
using Network.Messages;
using ZuzOzidi;

namespace Mirad;

// Dispatches messages to the scene: from the server, and from the map's triggers.
public partial class GameSceneManager
{
    private readonly List<NetMessageReg> m_msgReg = [];

    public void InitUITriggerManager(string path) => m_messages.InitUITriggerManager(path);

    private bool HandleGameMessage(Common.BitMsger.BaseMessage msg) => msg is Message message && OnGameMessage(message);

    /// <summary>False when the receiver doesn't exist.</summary>
    public virtual bool OnGameMessage(Message msg) => m_messages.Handle(msg);

    private void Bind<T>(Action<T> handler) where T : BaseMessage, new() => m_msgReg.Add(new(NetMessageReg.Bind<T>(message =>
    {
        if (message != null) handler(message);
    })));

    /// <summary>For messages about one object.</summary>
    private void Bind<T>(Func<T, ulong> whom, Action<T> handler) where T : BaseMessage, new() =>
        Bind<T>(message => Tell(whom(message), handler, message));

    /// <summary>Handles news about an object. While that is still to be created, they wait for it.</summary>
    private void Tell<T>(ulong whom, Action<T> handler, T news)
    {
        if (!m_postCreateCache.EnCache(whom, handler, news)) handler(news);
    }

    private void BindId(ushort id, NetMessageHandler handler) => m_msgReg.Add(new((id, handler)));

    public void CloseAllNetMessageHandlers()
    {
        foreach (var set in m_msgReg) set.Dispose();
        m_msgReg.Clear();
    }

    /// <summary>Registers the handlers for scene messages. These messages aren't passed to the scripts.</summary>
    public void RegisterNetMessageHandler()
    {
        BindLists();
        BindSingleObjects();
        BindRules();
        BindContests();
        BindActivityPanels();
        BindBarrage();
        BindDungeons();
        BindTasks();
        BindCarriers();
        BindSocial();
        foreach (ushort id in s_ignored) BindId(id, _ => { });
    }

    private void BindLists()
    {
        Bind<GS2U_MonsterList>(OnNetMessage);
        Bind<GS2U_NpcList>(OnNetMessage);
        Bind<GS2U_ActorDisapearList>(OnNetMessage);
        Bind<GS2U_Dead>(OnNetMessage);
        Bind<GS2U_PlayerList>(OnNetMessage);
        Bind<GS2U_VehicleList>(OnNetMessage);
        Bind<GS2U_MachineTrapList>(OnNetMessage);
        Bind<GS2U_MirroList>(OnNetMessage);
        Bind<GS2U_SummonList>(OnNetMessage);
        Bind<GS2U_BasePlayerList>(OnNetMessage);
        Bind<GS2U_ManorRiftList>(OnNetMessage);
        Bind<GS2U_CollectionList>(OnNetMessage);
        Bind<GS2U_MultiCollectionList>(OnNetMessage);
        Bind<GS2U_TeleporterList>(OnNetMessage);
        Bind<GS2U_DropItemNotify>(OnNetMessage);
        Bind<GS2U_LookInfoPlayer_update>(static msg => msg.m_id, OnNetMessage);
        Bind<GS2U_MonsterSpeedSync>(static msg => msg.m_id, OnNetMessage);
        Bind<GS2U_BattleTopModelInfo>(OnNetMessage);
    }

    private void BindSingleObjects()
    {
        Bind<GS2U_ActorStateFlagSet>(static msg => (ulong)msg.m_actorID, OnNetMessage);
        Bind<GS2U_AddBuff>(OnNetMessage);
        Bind<GS2U_BattleStatus>(static msg => msg.m_playerID, OnNetMessage);
        Bind<GS2U_BreakSkill>(static msg => msg.m_userCode, OnNetMessage);
        Bind<GS2U_BuffList>(OnNetMessage);
        Bind<GS2U_BuffObjectList>(OnNetMessage);
        Bind<GS2U_BuffResult>(OnNetMessage);
        Bind<GS2U_ChangeBattleHeroTeam>(OnNetMessage);
        Bind<GS2U_CollectMultiCollectionSuccess>(OnNetMessage);
        Bind<GS2U_CollectStart>(static msg => msg.m_playerID, OnNetMessage);
        Bind<GS2U_CollectStop>(static msg => msg.m_playerID, OnNetMessage);
        Bind<GS2U_DamageShieldValue>(OnNetMessage);
        Bind<GS2U_DelBuff>(OnNetMessage);
        Bind<GS2U_dungeons_inspire>(msg => BattleManager.Instance.OnInspireBack(msg));
        Bind<GS2U_dungeons_inspire_buy>(msg => BattleManager.Instance.OnInspireBuyBack(msg));
        Bind<GS2U_dungeons_inspire_buy_all>(msg => BattleManager.Instance.OnInspireBuyAllBack(msg));
        Bind<GS2U_DropItemCleanNotify>(OnNetMessage);
        Bind<GS2U_FWingChangeStatus>(static msg => msg.m_playerID, OnNetMessage);
        Bind<GS2U_FlyMoveTo>(static msg => msg.m_id, OnNetMessage);
        Bind<GS2U_LookInfoPlayer_EqLookinfo>(static msg => msg.m_id, OnNetMessage);
        Bind<GS2U_MachineTrap>(OnNetMessage);
        Bind<GS2U_MonsterDisappear>(static msg => msg.m_id, OnNetMessage);
        Bind<GS2U_MonsterDrop>(OnNetMessage);
        Bind<GS2U_MonsterTransferBegin>(static msg => msg.m_id, OnNetMessage);
        Bind<GS2U_MonsterTransferEnd>(static msg => msg.m_id, OnNetMessage);
        Bind<GS2U_MountChangeStatus>(static msg => msg.m_playerID, OnNetMessage);
        Bind<GS2U_MoveInfo>(static msg => msg.m_id, OnNetMessage);
        Bind<GS2U_MyBuffFix>(OnNetMessage);
        Bind<GS2U_MySkillFix>(OnNetMessage);
        Bind<GS2U_ObjectHP>(static msg => msg.m_code, OnNetMessage);
        Bind<GS2U_ObjectRage>(static msg => msg.m_code, OnNetMessage);
        Bind<GS2U_ObjectShield>(static msg => msg.m_code, OnNetMessage);
        Bind<GS2U_ObjectSkillFix>(OnNetMessage);
        Bind<GS2U_PlayerRebornResult>(static msg => msg.m_playerID, OnNetMessage);
        Bind<GS2U_PlayerSkillBuffRet>(OnNetMessage);
        Bind<GS2U_PlayerSkillCdChange>(OnNetMessage);
        Bind<GS2U_SKillHitRet>(OnNetMessage);
        Bind<GS2U_SkillStat>(static msg => msg.m_code, OnNetMessage);
        Bind<GS2U_StopMove>(static msg => msg.m_id, OnNetMessage);
        Bind<GS2U_UpdateBuff>(OnNetMessage);
        Bind<GS2U_UseBuffObject>(OnNetMessage);
        Bind<GS2U_UseSkill>(static msg => msg.m_attackerid, OnNetMessage);
        Bind<GS2U_UseSkillFail>(static msg => msg.m_attackerid, OnNetMessage);
        Bind<GS2U_sendRequireBorn>(OnNetMessage);
        Bind<GS2U_syncPlayerMapSutra>(OnNetMessage);
    }

    private void BindRules()
    {
        Bind<GS2U_Trigger>(OnNetMessage);
        Bind<GS2U_WildMapInfo>(OnNetMessage);
        Bind<GS2U_pk_mode_change>(OnNetMessage);
        Bind<GS2U_red_value>(static msg => msg.m_player_id, OnNetMessage);
        Bind<GS2U_fight_back_status>(OnNetMessage);
        Bind<GS2U_CopyMapAwardList>(OnNetMessage);
        Bind<GS2U_MonsterBossNotify>(OnBossNotify);
        Bind<GS2U_sendManorFlagSet>(OnNetMessage);
        Bind<GS2U_setManorFlagResult>(OnNetMessage);
        Bind<GS2U_cancelManorFlagResult>(OnNetMessage);
        Bind<GS2U_AllMapObjectsInfoResult>(static msg => BattleUIManager.Instance.FillMapObject(msg.m_infoList, msg.m_otherInfoList));
        Bind<GS2U_GetMapInfoRet>(static msg => BattleUIManager.Instance.UpdateMapInfo(msg.m_mapList));
        Bind<GS2U_GetMapLineInfoRet>(OnNetMessage);
        Bind<GS2U_ChangeMapLineRet>(OnNetMessage);
        Bind<GS2U_ObjectPos>(static msg =>
        {
            if (msg.m_posInfo != null) BattleUIManager.Instance.GetObjectPos(msg.m_objectID, msg.m_posInfo);
        });
    }

    // Messages without any effect in the game.
    private static readonly ushort[] s_ignored =
    [
        GS2U_requestRescueVehicleResult.ID, GS2U_ObjectSuperArmor.ID, GS2U_MonsterBossDown.ID, GS2U_GetBuffObjectResult.ID,
        GS2C_PlayerUseShiftSkillExt.ID, GS2U_WildAutoBoss.ID, GS2U_SkillUseCount.ID, GS2U_ShowInfoMark.ID,
        GS2U_MonsterProgress.ID, GS2U_MonsterProgressSuccess.ID, GS2U_MonsterProgressFailure.ID, GS2U_MonsterPlayTips.ID,
        GS2U_GetDropItemRet.ID, GS2U_LookHeroList.ID, GS2U_MachineHP.ID, GS2U_ObjectMP.ID, GS2U_KillWorldBossAward.ID,
    ];
}
