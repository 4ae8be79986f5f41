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

    /// <summary>
    /// Sends a request, or queues it until the keys have arrived. While the session is being restored, only messages for that are sent;
    /// those in <see cref="IsReliable"/> are queued until it is restored, and all others are dropped.
    /// </summary>
    /// <returns>False if it couldn't be sent.</returns>
    public bool SendMessage(BaseMessage message)
    {
        var id = message.GetId();
        if (IsReconnecting && !RestoresSession(id)) return !IsReliable(id) || Queue(message);
        if (!m_gameSeverMsgInited && !isU2LSMsg(id)) return Queue(message);
        if (m_net is not { connected: true }) return IsReliable(id) && Queue(message);
        try
        {
            var length = Frame(message, id);
            NetSender.Instance.CacheEnterMapMsg(id, m_serializeBuffer, length);
            return m_net.Write(m_serializeBuffer, length);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return false;
        }
    }

    private bool Queue(BaseMessage message)
    {
        if (_isAbandoned) return false;
        // A character that stands in a gate sends the same request repeatedly.
        if (IsReliable(message.GetId())) cacheMsg.RemoveAll(kept => kept.GetId() == message.GetId());
        cacheMsg.Add(message);
        return true;
    }

    /// <summary>True if a message that must arrive is queued for the restored session.</summary>
    public bool HasQueuedRequests => cacheMsg.Exists(kept => IsReliable(kept.GetId()));

    /// <summary>The session won't be restored. Drops the queued messages, and queues nothing more until the next connection.</summary>
    public void GiveUp()
    {
        _isAbandoned = true;
        cacheMsg.Clear();
        m_luaClearCache?.CallV_V();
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

    private static bool RestoresSession(ushort id) =>
        LogsIn(id) || id is U2GS_RequestEnterMap.ID or U2GS_EnterMap.ID or U2GS_RequestSettleAccounts.ID;

    private static bool LogsIn(ushort id) => id is U2GS_RequestLogin.ID or U2LS_LoginQueue.ID or U2GS_SelPlayerEnterGame.ID or U2LS_Logout.ID
        or U2LS_Login.ID or U2LS_Request_SelGameServer.ID;

    /// <summary>Messages that are never repeated: the result of a fight, and requests to change the map.</summary>
    private static bool IsReliable(ushort id) => NetSender.IsEnterMapRequest(id) || id is U2GS_UseTeleporter.ID
        or U2GS_RequestSettleAccounts.ID or U2GS_RequestSettleAccounts2.ID or U2GS_RequestSettleAccounts_info.ID;

    /// <summary>Sends all queued messages, including those of scripts, once the session is restored.</summary>
    public void SendCacheMsgs()
    {
        if (!isConnected) return;
        SendQueued();
        m_luaSendCache?.CallV_V();
    }

    // Messages that can't be sent yet stay queued.
    private void SendQueued()
    {
        (_sending, cacheMsg) = (cacheMsg, _sending);
        foreach (var message in _sending)
        {
            if (!isConnected || (IsReconnecting && !LogsIn(message.GetId()))) cacheMsg.Add(message);
            else SendMessage(message);
        }
        _sending.Clear();
    }
}
