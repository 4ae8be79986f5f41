using System.Buffers.Binary;
using Common;
using Mirad;
using Network.Messages;

namespace Network;

/// <summary>Receiving. Once per frame the bytes are cut into messages, and a few of those go to their handlers, or to the scripts.</summary>
public sealed partial class Networker
{
    private const int DefaultMsgLimit = 1;
    private const float MaxMsgBlockingTime = 0.1f;
    private const int MaxMsgBlockingFrame = 5;

    private readonly Queue<MessageData> m_recvQueue = [];
    private readonly byte[] m_tempMsgHeader = new byte[MessageData.HeaderBufferSize];
    private readonly ByteStream _body = new([]);
    private readonly FastBinaryReader _bodyReader;

    // The header of a frame whose body is still on its way.
    private (ushort Id, int BodySize)? _header;

    // The oldest message, while nobody has wanted it yet.
    private MessageData? _waiting;
    private float m_blockingTime;
    private int m_blockingFrame;

    private bool m_lastConnectedFlag;
    private int m_skipFrame;
    private int m_msgLimit = DefaultMsgLimit;
    private float m_netDelayTime;
    private float m_minNetDelay = 2.5f;
    private float m_maxNetDelay = 4.5f;

    public Networker() => _bodyReader = new FastBinaryReader(_body);

    public int msgLimit => m_msgLimit;
    public int recvQueueCount => m_recvQueue.Count + (_waiting == null ? 0 : 1);

    /// <summary>Pretends to be far from the server, for tests by hand.</summary>
    public bool enableDelay { get; set; }

    public float minNetDelay { get => m_minNetDelay; set => m_minNetDelay = Math.Min(m_minNetDelay, value); }
    public float maxNetDelay { get => m_maxNetDelay; set => m_maxNetDelay = Math.Max(m_maxNetDelay, value); }

    /// <summary>Hands out no messages for so many frames. Called by a handler, it ends this frame's work too.</summary>
    public void AddSkipFrame(int count) => m_skipFrame += count;

    public int GetSkipFrame() => m_skipFrame;
    public void ClearSkipFrame() => m_skipFrame = 0;

    public MessageData? PeekMessage() => _waiting ?? (m_recvQueue.TryPeek(out var next) ? next : null);

    public void PopMessage()
    {
        if (TryTake(out var message)) Recycle(message);
    }

    public void ClearRecvQueue()
    {
        while (TryTake(out var message)) Recycle(message);
        m_blockingTime = 0;
        m_blockingFrame = 0;
    }

    private bool TryTake(out MessageData message)
    {
        if (_waiting is not { } first) return m_recvQueue.TryDequeue(out message);
        _waiting = null;
        message = first;
        return true;
    }

    private static void Recycle(MessageData message)
    {
        if (message.data is { } block) BlockPool.sharedInstance.Free(ref block!);
    }

    public void Update(float dt)
    {
        if (enableDelay && IsDelayed(dt)) return;
        if (m_net != null)
        {
            m_net.Tick();
            DecodingMessage(m_net);
        }
        // What the server sent before it closed the connection still counts.
        var connected = m_net is { connected: true };
        if (!connected && !m_lastConnectedFlag && recvQueueCount == 0) return;
        m_lastConnectedFlag = connected;
        if (m_skipFrame >= 1)
        {
            m_skipFrame--;
            return;
        }
        // The budget allows one more than it says.
        for (var done = 0; done <= m_msgLimit && TryTake(out var message); done++)
        {
            if (!Dispatch(message, dt)) return;
        }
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

    private void DecodingMessage(SocketClient net)
    {
        while (ReadHeader(net) && TakeBody(net, out var message))
        {
            // The answer to a heartbeat must not queue behind a hundred other messages.
            if (message.id != GS2U_KeepAlive.ID)
            {
                m_recvQueue.Enqueue(message);
                continue;
            }
            HanldeHeartMsg(message);
            Recycle(message);
        }
    }

    private bool ReadHeader(SocketClient net)
    {
        if (_header != null) return true;
        lock (net.recvBufferLock)
        {
            if (net.recvBuffer.Count < MessageData.HeaderBufferSize) return false;
            net.recvBuffer.Read(m_tempMsgHeader, MessageData.HeaderBufferSize);
        }
        var bodySize = BinaryPrimitives.ReadUInt16LittleEndian(m_tempMsgHeader) - MessageData.HeaderBufferSize;
        if (bodySize < 0)
        {
            // Nothing tells where the next frame begins.
            Log.Error($"The server sent a frame of {bodySize + MessageData.HeaderBufferSize} bytes; the connection is closed.");
            net.Close();
            return false;
        }
        _header = (BinaryPrimitives.ReadUInt16LittleEndian(m_tempMsgHeader.AsSpan(2)), bodySize);
        return true;
    }

    private bool TakeBody(SocketClient net, out MessageData message)
    {
        var (id, size) = _header!.Value;
        byte[]? block = null;
        lock (net.recvBufferLock)
        {
            if (net.recvBuffer.Count < size)
            {
                message = default;
                return false;
            }
            if (size > 0)
            {
                block = BlockPool.sharedInstance.Allocate(size)!;
                net.recvBuffer.Read(block, size);
            }
        }
        _header = null;
        message = new MessageData(id, (ushort)size, block);
        return true;
    }

    private void HanldeHeartMsg(MessageData data)
    {
        try
        {
            if (Create(data) is { } message) HeartBeater?.OnGS2U_KeepAlive(message);
        }
        catch (Exception e)
        {
            ReportLost(data, e);
        }
    }

    private BaseMessage? Create(MessageData data)
    {
        _body.Reset(data.data ?? [], 0, data.dataSize);
        return MessageFactory.Create(data.id, _bodyReader);
    }

    /// <returns>Whether to go on with the next message in this frame.</returns>
    private bool Dispatch(MessageData data, float dt)
    {
        if (!m_handlers.ContainsKey(data.id) && HandleByLua(data))
        {
            Recycle(data);
            return true;
        }
        try
        {
            if (Create(data) is { } message && !HandleNetMessage(message, data))
            {
                if (MayStillWait(dt))
                {
                    _waiting = data;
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
        Recycle(data);
        return m_skipFrame <= 0;
    }

    // Somebody may be about to register for it: a panel that opens, a map that loads.
    private bool MayStillWait(float dt)
    {
        if (!m_lastConnectedFlag || (m_blockingTime > MaxMsgBlockingTime && m_blockingFrame > MaxMsgBlockingFrame)) return false;
        m_blockingTime += dt;
        m_blockingFrame++;
        return true;
    }

    public bool HandleNetMessage(BaseMessage message, MessageData data)
    {
        if (!m_handlers.TryGetValue(data.id, out var chain)) return defaultHandler?.Invoke(message) ?? false;
        chain(message);
        return true;
    }

    private static void ReportLost(MessageData data, Exception e) =>
        Log.Exception(new InvalidDataException($"Message {data.id} with {data.dataSize} bytes was dropped.", e));
}
