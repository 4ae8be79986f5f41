using System.Collections.Concurrent;
using System.Net.Sockets;
using Common;
using Mirad;

namespace Network;

/// <summary>
/// A TCP connection. Its completions run on other threads, which access the received bytes and the status
/// under their locks, and the queue of sent blocks. Everything else belongs to the main thread.
/// </summary>
public sealed class SocketClient
{
    public const string LogName = "SocketClient";
    public const int DefaultReceiveBufferSize = 262144;
    public const int DefaultConnectingTimeoutMS = 5000;
    private const int MAX_READ = 262144;
    private const int DefaultSendTimeout = 60_000;
    private const int DefaultReceiveTimeout = 60_000;
    private const int BufferCheckInterval = 900;

    // Reading pauses while more bytes than this are unread.
    private const int MaxUnreadBytes = 16 << 20;

    // The status lock may be taken while holding the buffer lock, never the other way round.
    private readonly Lock m_bufferLock = new();
    private readonly Lock m_statusLock = new();
    private readonly RingBuffer m_recvBuffer = new(DefaultReceiveBufferSize);
    private readonly ConcurrentQueue<byte[]> m_sendingLists = [];
    private int m_bufferCheckInterval;

    // Replaced with each connect, so that the callback of an older one can detect that it is outdated.
    private volatile Connection? m_tcpClient;
    private Status m_status;
    private Status m_lastStatus;
    private long m_connectStartTime;
    private int m_connectTimeoutMS;
    private bool m_notify = true;

    public delegate void NetStatusChanged(Status status);

    public enum Status
    {
        None = 0,
        Connecting = 1,
        Connected = 2,
        Disconnected = 3,
        ConnectingTimeout = 4,
    }

    public enum DisconnectType
    {
        Exception = 0,
        Disconnect = 1,
    }

    private sealed class Connection(Socket socket)
    {
        public readonly Socket Socket = socket;
        public readonly byte[] m_byteBuffer = new byte[MAX_READ];
        public volatile bool Open;

        /// <summary>Reading is paused until the game has processed the data.</summary>
        public bool IsPaused;

        // Shuts down sending first: disposing a socket during a read resets the connection, and the last data sent may be lost.
        public void Close()
        {
            try
            {
                if (Open) Socket.Shutdown(SocketShutdown.Send);
            }
            catch (SocketException)
            {
                // The remote side has already closed the connection.
            }
            Socket.Dispose();
        }
    }

    /// <summary>Raised once per change, on the main thread.</summary>
    public event NetStatusChanged? onStatusChanged;

    public bool hasStateCallBack => onStatusChanged != null;
    public RingBuffer recvBuffer => m_recvBuffer;
    public Lock recvBufferLock => m_bufferLock;
    public bool connected => m_tcpClient is { Open: true };
    public nint handle => m_tcpClient is { } c && !c.Socket.SafeHandle.IsClosed ? c.Socket.Handle : 0;

    public Status status
    {
        get { lock (m_statusLock) return m_status; }
        set => ChangeStatus(value);
    }

    /// <returns>True if the status has changed.</returns>
    public bool ChangeStatus(Status to)
    {
        lock (m_statusLock)
        {
            var differs = m_status != to;
            m_status = to;
            return differs;
        }
    }

    /// <summary>Connects and blocks until that ends.</summary>
    public bool Connect(string host, int port)
    {
        ULogFile.sharedInstance.LogEx(LogName, "SocketClient.Connect: {0}, {1}", host, port);
        try
        {
            var answered = Begin(host, port, DefaultConnectingTimeoutMS).Wait(DefaultConnectingTimeoutMS);
            if (connected) return true;
            _Close(!answered);
        }
        catch (SocketException e)
        {
            _Close(false);
            ULogFile.sharedInstance.LogExceptionEx(LogName, e);
        }
        return false;
    }

    /// <summary>Starts connecting. The result is reported by the status.</summary>
    /// <param name="timeoutMS">Below 1 for the default.</param>
    /// <returns>Empty, or an error text if it couldn't be started.</returns>
    public string AsyncConnect(string host, int port, int timeoutMS)
    {
        ULogFile.sharedInstance.LogEx(LogName, "SocketClient.AsyncConnect: {0}, {1}", host, port);
        try
        {
            _ = Begin(host, port, timeoutMS < 1 ? DefaultConnectingTimeoutMS : timeoutMS);
            return "";
        }
        catch (SocketException e)
        {
            _Close(false);
            ULogFile.sharedInstance.LogErrorEx(LogName, $"{e} errorCode:{e.SocketErrorCode}");
            return TextManager.Instance.GetStringByName("CommonError");
        }
    }

    private Task Begin(string host, int port, int timeoutMS)
    {
        _Close(false);
        var connection = new Connection(new Socket(SocketType.Stream, ProtocolType.Tcp)
        {
            NoDelay = true,
            SendTimeout = DefaultSendTimeout,
            ReceiveTimeout = DefaultReceiveTimeout,
        });
        m_tcpClient = connection;
        ChangeStatus(Status.Connecting);
        m_connectStartTime = Environment.TickCount64;
        m_connectTimeoutMS = timeoutMS;
        return OnConnect(connection, host, port);
    }

    private async Task OnConnect(Connection connection, string host, int port)
    {
        try
        {
            await connection.Socket.ConnectAsync(host, port).ConfigureAwait(false);
        }
        catch (Exception e) when (IsSocketFailure(e) || e is ArgumentException)
        {
            // The status doesn't change here, so a refused connection is reported as a time-out, like one without a response.
            OnDisconnected(connection, DisconnectType.Exception, e.Message);
            return;
        }
        OnConnectResult(connection);
    }

    private void OnConnectResult(Connection connection)
    {
        lock (m_bufferLock)
        {
            if (m_tcpClient != connection) return;
            connection.Open = true;
            ChangeStatus(Status.Connected);
        }
        _ = OnRead(connection);
    }

    private async Task OnRead(Connection connection)
    {
        try
        {
            while (true)
            {
                var count = await connection.Socket.ReceiveAsync(connection.m_byteBuffer.AsMemory(), SocketFlags.None).ConfigureAwait(false);
                if (count == 0)
                {
                    OnDisconnected(connection, DisconnectType.Disconnect, "The server closed the connection.");
                    return;
                }
                if (!OnReceive(connection, count)) return;
            }
        }
        catch (Exception e) when (IsSocketFailure(e))
        {
            OnDisconnected(connection, DisconnectType.Exception, e.Message);
        }
    }

    /// <returns>True to continue reading.</returns>
    private bool OnReceive(Connection connection, int count)
    {
        lock (m_bufferLock)
        {
            if (m_tcpClient != connection) return false;
            m_recvBuffer.Write(connection.m_byteBuffer, count);
            connection.IsPaused = m_recvBuffer.Count > MaxUnreadBytes;
            return !connection.IsPaused;
        }
    }

    // The status doesn't change: the heartbeat decides when the session is lost.
    private void OnDisconnected(Connection connection, DisconnectType type, string text)
    {
        connection.Open = false;
        if (m_tcpClient != connection) return;
        if (type == DisconnectType.Disconnect) ULogFile.sharedInstance.LogEx(LogName, "SocketClient.OnDisconnected: {0}, {1}", type, text);
        else ULogFile.sharedInstance.LogErrorEx(LogName, "SocketClient.OnDisconnected: {0}, {1}", type, text);
    }

    private static bool IsSocketFailure(Exception e) => e is SocketException or ObjectDisposedException or OperationCanceledException;

    /// <summary>Sends a copy of the first bytes. False if that certainly failed.</summary>
    public bool Write(byte[] data, int length)
    {
        if (m_tcpClient is not { Open: true } connection)
        {
            ULogFile.sharedInstance.LogErrorEx(LogName, "TcpClient.Connected == false");
            return false;
        }
        var block = BlockPool.sharedInstance.Allocate(length)!;
        data.AsSpan(0, length).CopyTo(block);
        var sending = OnWrite(connection, block, length);
        return !sending.IsCompleted || sending.Result;
    }

    private async Task<bool> OnWrite(Connection connection, byte[] block, int length)
    {
        try
        {
            await connection.Socket.SendAsync(block.AsMemory(0, length), SocketFlags.None).ConfigureAwait(false);
            return true;
        }
        catch (Exception e) when (IsSocketFailure(e))
        {
            OnDisconnected(connection, DisconnectType.Exception, e.Message);
            return false;
        }
        finally
        {
            m_sendingLists.Enqueue(block);
        }
    }

    /// <summary>Called once a frame: checks the connection time-out, reports the status and trims the buffers.</summary>
    public void Tick()
    {
        if (status == Status.Connecting && Environment.TickCount64 - m_connectStartTime > m_connectTimeoutMS)
            _Close(true);
        ReportStatus();
        while (m_sendingLists.TryDequeue(out var block)) BlockPool.sharedInstance.Free(ref block!);
        ContinueReading();
        ShrinkRing();
    }

    private void ReportStatus()
    {
        var now = status;
        if (now == m_lastStatus) return;
        m_lastStatus = now;
        if (m_notify && onStatusChanged is { } listeners) RaiseStatusChanged(listeners, now);
        m_notify = true;
    }

    private static void RaiseStatusChanged(NetStatusChanged listeners, Status now)
    {
        try
        {
            listeners(now);
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogName, e);
        }
    }

    private void ContinueReading()
    {
        if (m_tcpClient is not { } connection) return;
        lock (m_bufferLock)
        {
            if (!connection.IsPaused || m_recvBuffer.Count > MaxUnreadBytes / 2) return;
            connection.IsPaused = false;
        }
        _ = OnRead(connection);
    }

    private void ShrinkRing()
    {
        if (m_bufferCheckInterval-- >= 0) return;
        m_bufferCheckInterval = BufferCheckInterval;
        lock (m_bufferLock)
        {
            if (m_recvBuffer.Capacity > DefaultReceiveBufferSize && m_recvBuffer.Count * 2 < m_recvBuffer.Capacity)
                m_recvBuffer.Capacity = m_recvBuffer.Count;
        }
    }

    /// <summary>Logs the data that was read last. Only for debugging with a test server, because it includes players' tokens.</summary>
    public void PrintBytes()
    {
        if (m_tcpClient is { } connection) Log.Error(Convert.ToHexString(connection.m_byteBuffer));
    }

    /// <param name="notify">If false, the listeners aren't notified.</param>
    public void Close(bool notify = true)
    {
        m_notify = notify;
        _Close(false);
        Tick();
        m_notify = true;
    }

    private void _Close(bool timeout)
    {
        Connection? closing;
        lock (m_bufferLock)
        {
            closing = m_tcpClient;
            m_tcpClient = null;
            if (closing != null) ChangeStatus(timeout ? Status.ConnectingTimeout : Status.Disconnected);
            m_recvBuffer.Clear();
        }
        closing?.Close();
    }
}
