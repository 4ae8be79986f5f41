using Common;
using Mirad;
using Network.Messages;

namespace Network;

/// <summary>Sends heartbeats to the game server and detects a lost session. The scripts' reconnect panel then connects and logs in again.</summary>
public sealed partial class HeartBeaterChecker
{
    /// <summary>Milliseconds between two heartbeats.</summary>
    public const int DefaultHeartInternalTime = 11_000;

    /// <summary>Milliseconds after which a missing response counts as a lost session.</summary>
    public const int DefaultReceiveHeartTime = 15_000;

    // Tells the reconnect panel that the connection was lost in a running game.
    private const int ConnectTypeGameReconnect = 1;
    private const int ReconnectSortLayer = 1810;
    private const int ReconnectCamera = 3;

    private readonly Networker _session;
    private readonly TimeProvider _clock;
    private LuaFunction? m_luaReceiveHeartCallAction;
    private Action? m_receiveHeartCallAction;
    private RunState m_curState = RunState.Pause;
    // Milliseconds since the last heartbeat, by the system clock and by the monotonic one. Only the first advances while the device sleeps.
    private int m_intervalTime;
    private int m_intervalSystemTicksMS;
    private DateTimeOffset m_nowTime;
    private long m_lastBeatTicksMS;
    private uint m_resVersion;

    public enum RunState
    {
        /// <summary>Connected; sends heartbeats at intervals.</summary>
        Normal = 0,

        /// <summary>The game is in the background.</summary>
        ApplicationPause = 1,

        /// <summary>A heartbeat was sent, and its response is pending.</summary>
        WaitKeepAliveMsg = 2,

        /// <summary>Disabled: there is no session, or its loss is to be ignored.</summary>
        Pause = 3,

        /// <summary>The session is lost and being restored.</summary>
        Connecting = 4,
    }

    public HeartBeaterChecker() : this(Networker.Instance, WallClock.Source) { }

    public HeartBeaterChecker(Networker session, TimeProvider clock)
    {
        _session = session;
        _clock = clock;
        StartCounting();
    }

    /// <summary>The time of the last login or purchase through the publisher.</summary>
    public DateTime LoginTime { get; set; }

    public RunState State => m_curState;
    public bool IsConnecting() => m_curState == RunState.Connecting;
    public bool IsPaused() => m_curState == RunState.Pause;

    public bool Initialize(bool unused = false)
    {
        m_curState = RunState.Pause;
        StartCounting();
        _session.HeartBeater = this;
        return true;
    }

    public void Uninitialize()
    {
        m_curState = RunState.Pause;
        if (_session.HeartBeater == this) _session.HeartBeater = null;
    }

    public void Pause() => m_curState = RunState.Pause;
    public void ApplicationPause() => m_curState = RunState.ApplicationPause;

    private void StartCounting()
    {
        m_intervalTime = m_intervalSystemTicksMS = 0;
        m_nowTime = _clock.GetUtcNow();
        m_lastBeatTicksMS = SteadyMilliseconds;
    }

    private long SteadyMilliseconds => _clock.GetElapsedTime(0).Ticks / TimeSpan.TicksPerMillisecond;

    private void Count()
    {
        var now = _clock.GetUtcNow();
        m_intervalTime = (int)(m_intervalTime + (now - m_nowTime).TotalMilliseconds);
        m_nowTime = now;
        m_intervalSystemTicksMS = int.CreateSaturating(SteadyMilliseconds - m_lastBeatTicksMS);
    }

    /// <summary>Called once a frame.</summary>
    public void Update()
    {
        if (m_curState is not (RunState.Normal or RunState.WaitKeepAliveMsg)) return;
        Count();
        if (m_curState == RunState.WaitKeepAliveMsg)
        {
            // A change of the system clock must not affect the time-out.
            if (m_intervalSystemTicksMS < DefaultReceiveHeartTime) return;
            // If the game was frozen, the response may have arrived without having been read.
            _session.TakeReceived();
            if (m_curState == RunState.WaitKeepAliveMsg) SetHeartBeatOutTime();
            return;
        }
        CallBack();
        if (IsBeatDue) SendHeartBeat(null, false);
    }

    private bool IsBeatDue => Math.Max(m_intervalTime, m_intervalSystemTicksMS) >= DefaultHeartInternalTime;

    private void CallBack()
    {
        var action = m_receiveHeartCallAction;
        m_receiveHeartCallAction = null;
        action?.Invoke();
        var script = m_luaReceiveHeartCallAction;
        m_luaReceiveHeartCallAction = null;
        script?.Tell();
    }

    /// <summary>Sends a heartbeat if it is due or forced. Detects a lost connection.</summary>
    /// <param name="callback">Called when the server has responded.</param>
    /// <returns>False if no heartbeat was sent; the callback is then dropped.</returns>
    public bool SendHeartBeat(Action? callback, bool forceSend)
    {
        if (IsOver) return false;
        if (!forceSend && !IsBeatDue)
        {
            Resume();
            return false;
        }
        if (_session.isConnected)
        {
            NetSender.Instance.SendRequestKeepAlive(_session);
            m_curState = RunState.WaitKeepAliveMsg;
            StartCounting();
        }
        else
        {
            SetHeartBeatOutTime();
        }
        m_receiveHeartCallAction = callback;
        return true;
    }

    /// <summary>Calls the function as soon as the session is confirmed to work.</summary>
    public void SendHeartBeatInLua(LuaFunction callback)
    {
        SendHeartBeat(null, false);
        m_luaReceiveHeartCallAction = callback;
    }

    public void OnGS2U_KeepAlive(BaseMessage message)
    {
        var answer = (GS2U_KeepAlive)message;
        m_resVersion = answer.m_resVersion;
        LuaScriptManager.Instance.OrNull()?.SetLuaServerTime(answer.m_timesTamp);
        Resume();
    }

    /// <summary>Called when the session works: runs the pending callbacks.</summary>
    public void Resume()
    {
        if (IsOver) return;
        var restored = m_curState == RunState.Connecting;
        m_curState = RunState.Normal;
        StartCounting();
        // Must come after the state has changed: while it is "connecting", the session drops these requests.
        if (restored) _session.SendCacheMsgs();
        if (UIManager.Instance.FindUISceneByNameInLua("LoadingPanel") is { active: true } panel)
            ScriptTables.TellPanel(panel, "EnableLoading", false);
        ScriptTables.TellPanel("NewMainMenuPanel", "ResetUpdateSecondCDTime");
    }

    public void OnNetStateChanged(SocketClient.Status status)
    {
        if (status == SocketClient.Status.Disconnected && m_curState != RunState.Pause) SetHeartBeatOutTime();
    }

    /// <summary>Declares the session lost.</summary>
    public void SetHeartBeatOutTime()
    {
        if (m_curState == RunState.Connecting || IsOver) return;
        m_curState = RunState.Connecting;
        StartCounting();
        Safely.Run(LuaCallCS.LocalPlayerStop);
        Safely.Run(UIManager.Instance.Questions.Decline);
        Safely.Run(GameSceneManager.Instance.ClosePhotoPanel);
        Safely.Run(StartConnection);
    }

    /// <summary>Opens the scripts' reconnect panel, which connects and logs in again.</summary>
    public void StartConnection()
    {
        var panel = LuaCallCS.TryOpenUIScene("LoadingPanel", ReconnectSortLayer, "ui/LoginPanel/LoadingPanel.lua", ReconnectCamera, true, false);
        ScriptTables.TellPanel(panel, "SetConnectType", (double)ConnectTypeGameReconnect);
        ScriptTables.TellPanel(panel, "SetPlayerID", GameSceneManager.Instance.localPlayer?.code ?? 0ul);
        ScriptTables.TellPanel(panel, "StartGSConnecting");
        LuaCallCS.CloseWaitMsgPanel();
        LuaCallCS.CloseSampleWait();
        LuaCallCS.CloseWaitPanel();
    }
}
