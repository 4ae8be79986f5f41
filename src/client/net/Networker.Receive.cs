using Common;
using Mirad;
using Network.Messages;

namespace Network;

/// <summary>Receiving: splits the data into messages once a frame, and dispatches some of them to their handlers or the scripts.</summary>
public sealed partial class Networker
{
    private const int DefaultMsgLimit = 1;
    private const float MaxMsgBlockingTime = 0.1f;
    private const int MaxMsgBlockingFrame = 5;

    private readonly FrameQueue m_recvQueue = new();
    private readonly ByteStream _body = new([]);
    private readonly FastBinaryReader _bodyReader;

    // How long the oldest message has been waiting for a handler.
    private float m_blockingTime;
    private int m_blockingFrame;

    private bool m_lastConnectedFlag;
    private int m_skipFrame;
    private int m_msgLimit = DefaultMsgLimit;
    private bool m_enableDelay;
    private float m_netDelayTime;
    private float m_minNetDelay = 2.5f;
    private float m_maxNetDelay = 4.5f;

    public Networker() => _bodyReader = new FastBinaryReader(_body);

    public int msgLimit { get => m_msgLimit; internal set => m_msgLimit = value; }
    public int recvQueueCount => m_recvQueue.Count;

    /// <summary>Simulates a slow connection, for manual tests.</summary>
    public bool enableDelay { get => m_enableDelay; set => m_enableDelay = value; }

    public float minNetDelay { get => m_minNetDelay; set => m_minNetDelay = Math.Min(m_minNetDelay, value); }
    public float maxNetDelay { get => m_maxNetDelay; set => m_maxNetDelay = Math.Max(m_maxNetDelay, value); }

    /// <summary>Dispatches no messages for this many frames. Called by a handler, it also stops the current frame's dispatch.</summary>
    public void AddSkipFrame(int count) => m_skipFrame += count;

    public int GetSkipFrame() => m_skipFrame;
    public void ClearSkipFrame() => m_skipFrame = 0;

    /// <summary>The next message to be dispatched; null if there is none.</summary>
    public MessageData? PeekMessage()
    {
        if (!m_recvQueue.TryDequeue(out var next)) return null;
        m_recvQueue.Return(next);
        return next;
    }

    /// <summary>Drops the next message.</summary>
    public void PopMessage() => m_recvQueue.TryDequeue(out _);

    /// <summary>Drops all complete messages.</summary>
    public void ClearRecvQueue()
    {
        m_recvQueue.Clear();
        m_blockingTime = 0;
        m_blockingFrame = 0;
    }

    public void Update(float dt)
    {
        if (m_enableDelay && IsDelayed(dt)) return;
        m_net?.Tick();
        TakeReceived();
        // Messages that arrived before the server closed the connection are still handled.
        var connected = m_net is { connected: true };
        if (!connected && !m_lastConnectedFlag && recvQueueCount == 0) return;
        m_lastConnectedFlag = connected;
        if (m_skipFrame >= 1)
        {
            m_skipFrame--;
            return;
        }
        DispatchMessages(dt);
    }

    private bool IsDelayed(float dt)
    {
        if (m_netDelayTime > 0)
        {
            m_netDelayTime -= dt;
            return true;
        }
        m_netDelayTime = Dice.Range(m_minNetDelay, m_maxNetDelay);
        return false;
    }

    /// <summary>Queues the messages that have arrived, and handles the response to a heartbeat immediately.</summary>
    public void TakeReceived()
    {
        if (m_net != null) DecodingMessage(m_net);
    }

    private void DecodingMessage(SocketClient net)
    {
        m_recvQueue.Fill(net);
        try
        {
            while (m_recvQueue.TryReadFrame(out var frame))
            {
                if (!IsReconnecting) Kept.OnHeard();
                if (frame.id is not (GS2U_KeepAlive.ID or MessageType.MSG_Undefined)) continue;
                m_recvQueue.Remove(frame);
                // The response to a heartbeat is handled immediately, before all earlier messages.
                if (frame.id == GS2U_KeepAlive.ID) HanldeHeartMsg(frame);
            }
        }
        catch (InvalidDataException e)
        {
            Log.Exception(e);
            Disconnect();
        }
    }

    private void HanldeHeartMsg(MessageData data)
    {
        Kept.OnBeatAnswered();
        try
        {
            if (Create(data, m_recvQueue.Bytes) is { } message) HeartBeater?.OnGS2U_KeepAlive(message);
        }
        catch (Exception e)
        {
            ReportLost(data, e);
        }
    }

    // Dispatches up to m_msgLimit + 1 messages.
    private void DispatchMessages(float dt)
    {
        var outer = m_recvQueue.IsRead;
        m_recvQueue.IsRead = true;
        for (var done = 0; done <= m_msgLimit && m_recvQueue.TryDequeue(out var message); done++)
        {
            if (!Dispatch(message, dt)) break;
        }
        m_recvQueue.IsRead = outer;
    }

    private BaseMessage? Create(MessageData data, byte[] bytes)
    {
        _body.Reset(bytes, data.start, data.dataSize);
        return MessageFactory.Create(data.id, _bodyReader);
    }

    /// <returns>True to continue with the next message in this frame.</returns>
    private bool Dispatch(MessageData data, float dt)
    {
        // A script may cause more data to be received, which moves the queue to a new array, so the current one is kept here.
        var bytes = m_recvQueue.Bytes;
        // First, since a handler may ask for something else.
        Kept.OnReceived(data.id);
        if (m_handlers[data.id] == null && HandleByLua(data)) return true;
        try
        {
            if (Create(data, bytes) is { } message && !HandleNetMessage(message, data))
            {
                if (IsWaitingForHandler(dt))
                {
                    m_recvQueue.Return(data);
                    return false;
                }
                ULogFile.sharedInstance.LogWarning("Netmsg:{0} not handled, out of blocking time, pop it.", message.GetType().Name);
            }
        }
        catch (Exception e)
        {
            ReportLost(data, e);
        }
        m_blockingTime = 0;
        m_blockingFrame = 0;
        return m_skipFrame <= 0;
    }

    // A handler may still be registered, by a panel that is opening or a map that is loading.
    private bool IsWaitingForHandler(float dt)
    {
        if (!m_lastConnectedFlag || (m_blockingTime > MaxMsgBlockingTime && m_blockingFrame > MaxMsgBlockingFrame))
            return false;
        m_blockingTime += dt;
        m_blockingFrame++;
        return true;
    }

    public bool HandleNetMessage(BaseMessage message, MessageData data)
    {
        if (m_handlers[data.id] is not { } chain) return defaultHandler?.Invoke(message) ?? false;
        chain(message);
        return true;
    }

    private static void ReportLost(MessageData data, Exception e) =>
        Log.Exception(new InvalidDataException($"Message {data.id} with {data.dataSize} bytes was dropped.", e));
}
