using Common;
using Mirad;
using Network;
using Network.Messages;

namespace Mirad;

/// <summary>Creates and sends the requests to the game server. Callers decide when.</summary>
public sealed partial class NetSender : Singleton<NetSender>
{
    // The last request to enter a map, since its response may be lost with the connection.
    private readonly byte[] m_enterMapCache = new byte[BaseMessage.BYTE_BUFFER_SIZE];
    private ushort m_size;
    private ushort m_id;
    private bool m_isUnanswered;

    private static GameSceneManager Scene => GameSceneManager.Instance;
    private static ulong Self => Scene.localPlayer?.code ?? 0;

    /// <summary>The server's time in whole seconds, as used in requests.</summary>
    public static uint ServerTime => (uint)(LuaScriptManager.Instance.OrNull()?.serverTime ?? 0);

    private static void Send(BaseMessage message) => Networker.Instance.SendMessage(message);

    // Positions are sent in hundredths of a metre.
    private static int ToCentimetres(float metres) => (int)(metres * 100);

    /// <summary>Keeps a copy of the frame if it is a request to enter a map.</summary>
    public void CacheEnterMapMsg(ushort id, byte[] frame, int length)
    {
        if (!IsEnterMapRequest(id)) return;
        frame.AsSpan(0, length).CopyTo(m_enterMapCache);
        m_size = (ushort)length;
        m_id = id;
        m_isUnanswered = true;
    }

    /// <summary>Called when the server announces a map. False if it wasn't requested: a gate, or the login, led there.</summary>
    public bool ConfirmMapRequest() => Interlocked.Exchange(ref m_isUnanswered, false) && m_size > 0;

    public void ClearEnterMapCache() => m_size = 0;

    /// <summary>Sends the request to enter the map again, with the keys of the current session.</summary>
    public void ResetEnterMap() => ResetEnterMap(Networker.Instance);

    public void ResetEnterMap(Networker session)
    {
        if (m_size == 0) return;
        session.WriteHeader(m_enterMapCache, m_id, m_size);
        session.SendBytes(m_enterMapCache, m_size);
    }

    public static bool IsEnterMapRequest(ushort id) => id is U2GS_EnterGuildGuardMap.ID or U2GS_EnterArtiCopyMap.ID or U2GS_EnterExceCopyMap.ID
        or U2GS_EnterGuildCamp.ID or U2GS_MeleeEnter.ID or U2GS_RequestEnterGC.ID or U2GS_EnterDungeonDemonCopyMap.ID or U2GS_enterDungeonDragon.ID
        or U2GS_enterDungeonTeamExp.ID or U2GS_EnterCopyMap.ID or U2GS_RequestXOEnterMap.ID or U2GS_BattlefieldEnter.ID or U2GS_EnterDemonMap.ID
        or U2GS_EnterRuneTower.ID or U2GS_YanMoRequestEnterMap.ID or U2GS_EnterActiveExtendDungeon.ID or U2GS_Guild_enter_Camp.ID
        or U2GS_RequestEnterMap.ID or U2GS_EnterBossWorld.ID or U2GS_EnterArena.ID or U2GS_RequestEnterCeremonyMap.ID or U2GS_TrystEnter.ID
        or U2GS_AshuraEnter.ID or U2GS_EnterBondYard.ID;
}
