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
    internal void Tell<T>(ulong whom, Action<T> handler, T news, bool isInRecord = true)
    {
        if (!m_postCreateCache.EnCache(whom, handler, news, isInRecord)) handler(news);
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
        BindMotion();
        BindPlayerInfo();
        BindRules();
        BindLines();
        BindBosses();
        BindTips();
        BindContests();
        BindActivityPanels();
        BindBarrage();
        BindDungeons();
        BindTasks();
        BindCarriers();
        BindSocial();
        foreach (var id in s_ignored) BindId(id, _ => { });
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
