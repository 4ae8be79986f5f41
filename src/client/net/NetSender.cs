using Common;
using Mirad;
using Network;
using Network.Messages;

namespace Mirad;

/// <summary>Creates and sends the requests to the game server. Callers decide when.</summary>
public sealed partial class NetSender : Singleton<NetSender>
{
    private static GameSceneManager Scene => GameSceneManager.Instance;
    private static ulong Self => Scene.localPlayer?.code ?? 0;

    /// <summary>The server's time in whole seconds, as used in requests.</summary>
    public static uint ServerTime => (uint)(LuaScriptManager.Instance.OrNull()?.serverTime ?? 0);

    private static void Send(BaseMessage message) => Networker.Instance.SendMessage(message);

    // Positions are sent in hundredths of a metre.
    private static int ToCentimetres(float metres) => (int)(metres * 100);

    /// <summary>Keeps a copy of the frame if it is one of <see cref="KeptRequests"/>, such as a request to enter a map.</summary>
    /// <returns>False if the same request is already on its way.</returns>
    public bool CacheEnterMapMsg(ushort id, byte[] frame, int length) => Networker.Instance.Keep(id, frame, length);

    /// <summary>Drops the last request to enter a map.</summary>
    public void ClearEnterMapCache() => Networker.Instance.Kept.EndWay();

    /// <summary>Sends the last request to enter a map again, unless the player has arrived there.</summary>
    public void ResetEnterMap() => Networker.Instance.Kept.RepeatWay(Networker.Instance);
}
