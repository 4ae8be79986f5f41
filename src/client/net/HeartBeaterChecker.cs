using Common;
using Mirad;
using Network.Messages;

namespace Network;

/// <summary>Keeps the session with the game server alive, and notices when it is lost. The scripts' panel then connects and logs in again.</summary>
public sealed partial class HeartBeaterChecker
{
    /// <summary>Milliseconds between two beats.</summary>
    public const int DefaultHeartInternalTime = 11_000;

    /// <summary>Milliseconds in which the server has to answer.</summary>
    public const int DefaultReceiveHeartTime = 15_000;

    // Tells the reconnect panel that a running game was cut.
    private const int ConnectTypeGameReconnect = 1;
    private const int ReconnectSortLayer = 1810;
    private const int ReconnectCamera = 3;

    private readonly Networker _session;
    private readonly TimeProvider _clock;
    private LuaFunction? m_luaReceiveHeartCallAction;
    private Action? m_receiveHeartCallAction;
    private RunState m_curState = RunState.Pause;
    // Milliseconds since the last beat, by the system clock and by the monotonic one. Only the first runs on while the device sleeps.
    private int m_intervalTime;
    private int m_intervalSystemTicksMS;
    private DateTimeOffset m_nowTime;
    private long m_lastBeatTicksMS;
    private uint m_resVersion;

    public enum RunState
    {
        /// <summary>Connected; beats when it is time.</summary>
        Normal = 0,

        /// <summary>The game is in the background.</summary>
        ApplicationPause = 1,

        /// <summary>Has sent a beat and waits for the answer.</summary>
        WaitKeepAliveMsg = 2,

        /// <summary>Off: there is no session, or a lost one is to be ignored.</summary>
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

    /// <summary>When the publisher last logged the player in, or let him pay.</summary>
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

    /// <summary>Once per frame.</summary>
    public void Update()
    {
        if (m_curState is not (RunState.Normal or RunState.WaitKeepAliveMsg)) return;
        Count();
        if (m_curState == RunState.WaitKeepAliveMsg)
        {
            // Setting the system clock must neither end the wait nor lengthen it.
            if (m_intervalSystemTicksMS < DefaultReceiveHeartTime) return;
            // If the game has stood still the answer may have come, and only not been read.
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
        script?.CallV_V();
    }

    /// <summary>Beats when it is time, or at once when forced. A lost connection is found here.</summary>
    /// <param name="callback">Called when the server has answered.</param>
    /// <returns>False when no beat was due; the callback is then forgotten.</returns>
    public bool SendHeartBeat(Action? callback, bool forceSend)
    {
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

    /// <summary>Calls the function as soon as the session is known to work again.</summary>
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

    /// <summary>The session works: calls the functions that waited for it.</summary>
    public void Resume()
    {
        var restored = m_curState == RunState.Connecting;
        m_curState = RunState.Normal;
        StartCounting();
        // Must come after the state has changed: while it is "connecting", the session drops these requests.
        if (restored) _session.SendCacheMsgs();
        if (UIManager.Instance.FindUISceneByNameInLua("LoadingPanel") is { active: true } panel)
            ScriptTables.CallPanel(panel, "EnableLoading", false);
        ScriptTables.CallPanel("NewMainMenuPanel", "ResetUpdateSecondCDTime");
    }

    public void OnNetStateChanged(SocketClient.Status status)
    {
        if (status == SocketClient.Status.Disconnected && m_curState != RunState.Pause) SetHeartBeatOutTime();
    }

    /// <summary>Declares the session lost.</summary>
    public void SetHeartBeatOutTime()
    {
        if (m_curState == RunState.Connecting) return;
        m_curState = RunState.Connecting;
        StartCounting();
        Safely.Run(LuaCallCS.LocalPlayerStop);
        Safely.Run(GameSceneManager.Instance.ClosePhotoPanel);
        Safely.Run(StartConnection);
    }

    /// <summary>Leaves it to the scripts' panel to connect and log in again.</summary>
    public void StartConnection()
    {
        var panel = LuaCallCS.TryOpenUIScene("LoadingPanel", ReconnectSortLayer, "ui/LoginPanel/LoadingPanel.lua", ReconnectCamera, true, false);
        ScriptTables.CallPanel(panel, "SetConnectType", (double)ConnectTypeGameReconnect);
        ScriptTables.CallPanel(panel, "SetPlayerID", GameSceneManager.Instance.localPlayer?.code ?? 0ul);
        ScriptTables.CallPanel(panel, "StartGSConnecting");
        LuaCallCS.CloseWaitMsgPanel();
        LuaCallCS.CloseSampleWait();
        LuaCallCS.CloseWaitPanel();
    }
}
