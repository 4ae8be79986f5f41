using System.Net;
using System.Net.NetworkInformation;
using Common;
using Mirad;
using Network.Messages;

namespace Network;

/// <summary>
/// The connection to the current server: first the login server, then a game server. Frames are sent immediately; received ones are
/// queued and dispatched over several frames. Main thread only.
/// </summary>
public sealed partial class Networker
{
    public const string DefaultIP = "127.0.0.1";
    public const int DefaultPort = 5000;

    public string m_ip = DefaultIP;
    public int m_port = DefaultPort;

    /// <summary>True once the game server has sent its keys.</summary>
    public bool m_gameSeverMsgInited;

    private static Networker? _sharedInstance;

    // Indexed by message id.
    private readonly NetMessageHandler?[] m_handlers = new NetMessageHandler?[ushort.MaxValue + 1];
    private SocketClient? m_net;
    private ushort m_cdmKey;
    private ushort m_lenKey;

    public static Networker Instance => sharedInstance;
    public static Networker sharedInstance => _sharedInstance ??= new Networker();

    /// <summary>Detects a lost session. Null before there is a world.</summary>
    public HeartBeaterChecker? HeartBeater { get; set; }

    public NetMessageDefaultHandler? defaultHandler { get; set; }
    public bool isConnected => m_net is { connected: true, status: SocketClient.Status.Connected };
    public SocketClient.Status status => m_net?.status ?? SocketClient.Status.None;
    internal SocketClient? Transport => m_net;
    public nint socketHandle => m_net?.handle ?? 0;
    public bool hasStateCallBack => m_net?.hasStateCallBack ?? false;

    // A server on the same computer is reachable without a network.
    public bool isInternetReachability =>
        NetworkInterface.GetIsNetworkAvailable() || (IPAddress.TryParse(m_ip, out var ip) && IPAddress.IsLoopback(ip));

    public event SocketClient.NetStatusChanged onStateChanged
    {
        add { if (m_net != null) m_net.onStatusChanged += value; }
        remove { if (m_net != null) m_net.onStatusChanged -= value; }
    }

    public void Initialize()
    {
        MessageFactory.Initialize();
        Array.Clear(m_handlers);
        Register(GS2U_InitMsg.ID, InitMsg);
        m_skipFrame = 0;
        m_lastConnectedFlag = false;
        m_net = new SocketClient();
        m_msgLimit = globalSetupData.Get("MsgLimit")?.Param ?? DefaultMsgLimit;
    }

    public void Uninitialize()
    {
        Array.Clear(m_handlers);
        m_net?.Close(false);
        m_net = null;
        m_cdmKey = m_lenKey = 0;
        m_gameSeverMsgInited = false;
        cacheMsg.Clear();
        Kept = new();
        ReleaseLuaHooks();
        DropReceived();
    }

    /// <summary>Adds a handler after the existing ones for this id.</summary>
    public void Register(ushort id, NetMessageHandler handler) => m_handlers[id] += handler;

    public void UnRegister(ushort id, NetMessageHandler handler) => m_handlers[id] -= handler;

    /// <summary>Connects to <see cref="m_ip"/> and blocks until that ends. <see cref="isConnected"/> has the result.</summary>
    public bool Connect(LuaFunction? unused = null)
    {
        ResetConnection();
        if (m_net == null) return false;
        m_net.Connect(m_ip, m_port);
        m_luaClearCache?.Tell();
        cacheMsg.Clear();
        return true;
    }

    /// <summary>Starts connecting to <see cref="m_ip"/>. The function is called with an error text if that fails immediately.</summary>
    public bool AsyncConnect(int timeout = -1, LuaFunction? luaf = null)
    {
        ResetConnection();
        if (m_net == null) return false;
        var error = m_net.AsyncConnect(m_ip, m_port, timeout);
        if (error != "") luaf?.Tell(error);
        return true;
    }

    // The next game server sends its own keys, and couldn't read frames with the old ones.
    private void ResetConnection()
    {
        DropReceived();
        m_skipFrame = 0;
        m_gameSeverMsgInited = _isAbandoned = false;
        Kept.OnConnecting();
    }

    // Also drops the received part of an incomplete message.
    private void DropReceived()
    {
        m_recvQueue.Reset();
        ClearRecvQueue();
    }

    public void Disconnect(bool notify = true)
    {
        DropReceived();
        m_net?.Close(notify);
    }

    /// <summary>Disconnects two frames later, so that pending data can still be sent.</summary>
    public void CoroutineDisconnect(bool notify) => Root.coro.OrNull()?.StartTask(DoDisconnect(notify));

    private System.Collections.IEnumerator DoDisconnect(bool notify)
    {
        yield return Root.defaultWaitForEndOfFrame;
        yield return Root.defaultWaitForEndOfFrame;
        if (m_net == null) yield break;
        Log.Error("DoDisconnect");
        Disconnect(notify);
    }

    /// <summary>Sets the address of the player's last login server.</summary>
    public void ResetIp()
    {
        m_ip = StoredSettings.GetText("LSIP", "");
        m_port = StoredSettings.GetInt("LSPORT", 0);
    }

    private void InitMsg(BaseMessage message)
    {
        var init = (GS2U_InitMsg)message;
        m_cdmKey = init.m_cmdkey;
        m_lenKey = init.m_lenkey;
        m_gameSeverMsgInited = true;
        LuaScriptManager.Instance.OrNull()?.SetLuaServerTime((int)init.m_serverTime);
        using (var onInitMsg = ScriptTables.Find("MsgManager", "OnInitMsg")) onInitMsg?.TellNumber(init.m_serverWaitTime);
        SendQueued();
    }
}
