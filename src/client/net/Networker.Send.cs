using System.Buffers.Binary;
using Common;
using Mirad;
using Network.Messages;

namespace Network;

/// <summary>
/// Sending. A frame consists of its length, its message id and the body. For game servers, length and id are XORed with the keys that
/// the server sends after connecting, so requests wait for these.
/// </summary>
public sealed partial class Networker
{
    private readonly byte[] m_serializeBuffer = new byte[BaseMessage.BYTE_BUFFER_SIZE];
    private ByteStream? m_serializeStream;
    private FastBinaryWriter? m_binaryWriter;
    private List<BaseMessage> cacheMsg = [];
    private List<BaseMessage> _sending = [];
    private bool _isAbandoned;

    private bool IsReconnecting => HeartBeater?.IsConnecting() ?? false;

    /// <summary>The requests that still need an answer. They end with the login.</summary>
    public KeptRequests Kept { get; private set; } = new();

    /// <summary>
    /// Sends a request, or queues it until the keys have arrived. While the session is being restored, only requests that log in are sent.
    /// <see cref="KeptRequests"/> are repeated afterwards, and all others are dropped.
    /// </summary>
    /// <returns>False if it is lost.</returns>
    public bool SendMessage(BaseMessage message)
    {
        try
        {
            return Send(message, message.GetId());
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return false;
        }
    }

    private bool Send(BaseMessage message, ushort id)
    {
        var isKept = KeptRequests.IsKept(id);
        if (isKept && !Keep(id, m_serializeBuffer, Frame(message, id))) return true;
        if (IsReconnecting && !LogsIn(id)) return true;
        if (!m_gameSeverMsgInited && !isU2LSMsg(id)) return isKept || Queue(message);
        if (id == U2GS_KeepAlive.ID) Kept.OnBeatSent();
        return m_net is { connected: true } ? m_net.Write(m_serializeBuffer, Frame(message, id)) : isKept;
    }

    /// <inheritdoc cref="NetSender.CacheEnterMapMsg"/>
    internal bool Keep(ushort id, byte[] frame, int length)
    {
        if (Kept.IsAsked(id, frame.AsSpan(0, length))) return false;
        if (!_isAbandoned) Kept.Add(id, frame.AsSpan(0, length));
        return true;
    }

    private bool Queue(BaseMessage message)
    {
        if (!_isAbandoned) cacheMsg.Add(message);
        return !_isAbandoned;
    }

    /// <summary>The session won't be restored. Drops all requests, and keeps no more until the next connection.</summary>
    public void GiveUp()
    {
        _isAbandoned = true;
        Kept = new();
        cacheMsg.Clear();
        m_luaClearCache?.Tell();
    }

    private int Frame(BaseMessage message, ushort id)
    {
        m_serializeStream ??= new ByteStream(m_serializeBuffer);
        m_binaryWriter ??= new FastBinaryWriter(m_serializeStream);
        m_serializeStream.Position = MessageData.HeaderBufferSize;
        var length = message.Serialize(m_binaryWriter) + MessageData.HeaderBufferSize;
        WriteHeader(m_serializeBuffer, id, length);
        return length;
    }

    /// <summary>Writes the header, XORed with the current keys, in front of a body.</summary>
    public void WriteHeader(Span<byte> frame, ushort id, int length)
    {
        BinaryPrimitives.WriteUInt16LittleEndian(frame, GetKeyLen(id, (ushort)length));
        BinaryPrimitives.WriteUInt16LittleEndian(frame[2..], GetKeyId(id));
    }

    /// <summary>Sends a frame without changes.</summary>
    public bool SendBytes(byte[] bytes, int size, bool encrypt = false) => m_net?.Write(bytes, size) ?? false;

    public ushort GetKeyId(ushort id) => isU2LSMsg(id) ? id : (ushort)(id ^ m_cdmKey);
    public ushort GetKeyLen(ushort id, ushort length) => isU2LSMsg(id) ? length : (ushort)(length ^ m_lenKey);

    /// <summary>True for messages to the login server, which has no keys.</summary>
    public static bool isU2LSMsg(ushort id) => id is U2LS_LoginHistory.ID or U2LS_LoginQueue.ID or U2LS_Logout.ID or U2LS_NewServerTime.ID
        or U2LS_Request_GameServerList.ID or U2LS_Return_ReLogin.ID or U2LS_Login.ID or U2LS_Request_SelGameServer.ID;

    private static bool LogsIn(ushort id) => id is U2GS_RequestLogin.ID or U2LS_LoginQueue.ID or U2GS_SelPlayerEnterGame.ID or U2LS_Logout.ID
        or U2LS_Login.ID or U2LS_Request_SelGameServer.ID;

    /// <summary>Sends all queued messages, including those of scripts, once the session is restored.</summary>
    public void SendCacheMsgs()
    {
        if (!isConnected) return;
        SendQueued();
        m_luaSendCache?.Tell();
    }

    // While the session is being restored, only its login is sent; the rest waits.
    private void SendQueued()
    {
        (_sending, cacheMsg) = (cacheMsg, _sending);
        foreach (var message in _sending)
        {
            if (IsReconnecting && !LogsIn(message.GetId())) cacheMsg.Add(message);
            else SendMessage(message);
        }
        _sending.Clear();
    }
}
