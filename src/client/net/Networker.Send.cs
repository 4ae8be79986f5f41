using System.Buffers.Binary;
using Common;
using Mirad;
using Network.Messages;

namespace Network;

/// <summary>
/// Sending. A frame is its length, its id and the body. Game servers get length and id locked with the keys of their greeting, so requests
/// wait until it has come.
/// </summary>
public sealed partial class Networker
{
    private readonly byte[] m_serializeBuffer = new byte[BaseMessage.BYTE_BUFFER_SIZE];
    private ByteStream? m_serializeStream;
    private FastBinaryWriter? m_binaryWriter;
    private List<BaseMessage> cacheMsg = [];
    private List<BaseMessage> _sending = [];
    private bool _isGivenUp;

    private bool IsReconnecting => HeartBeater?.IsConnecting() ?? false;

    /// <summary>
    /// Sends a request, or keeps it until the keys are here. While the session is being restored, only what restores it goes out;
    /// what the server has to hear all the same waits for the end of that, and the rest is dropped.
    /// </summary>
    /// <returns>False when it could not be sent.</returns>
    public bool SendMessage(BaseMessage message)
    {
        var id = message.GetId();
        if (IsReconnecting && !RestoresSession(id)) return !MustArrive(id) || Keep(message);
        if (!m_gameSeverMsgInited && !isU2LSMsg(id)) return Keep(message);
        if (m_net is not { connected: true }) return MustArrive(id) && Keep(message);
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

    private bool Keep(BaseMessage message)
    {
        if (_isGivenUp) return false;
        // A gate is asked again and again by whoever stands in it.
        if (MustArrive(message.GetId())) cacheMsg.RemoveAll(kept => kept.GetId() == message.GetId());
        cacheMsg.Add(message);
        return true;
    }

    /// <summary>Whether something waits for the session that the server has to hear all the same.</summary>
    public bool IsKeepingWishes => cacheMsg.Exists(kept => MustArrive(kept.GetId()));

    /// <summary>The session is not restored any more. What was kept for it is dropped, and nothing more is kept until the next connection.</summary>
    public void GiveUp()
    {
        _isGivenUp = true;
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

    /// <summary>Puts the header, locked with the present keys, before a body.</summary>
    public void WriteHeader(Span<byte> frame, ushort id, int length)
    {
        BinaryPrimitives.WriteUInt16LittleEndian(frame, GetKeyLen(id, (ushort)length));
        BinaryPrimitives.WriteUInt16LittleEndian(frame[2..], GetKeyId(id));
    }

    /// <summary>Sends a frame as it is.</summary>
    public bool SendBytes(byte[] bytes, int size, bool encrypt = false) => m_net?.Write(bytes, size) ?? false;

    public ushort GetKeyId(ushort id) => isU2LSMsg(id) ? id : (ushort)(id ^ m_cdmKey);
    public ushort GetKeyLen(ushort id, ushort length) => isU2LSMsg(id) ? length : (ushort)(length ^ m_lenKey);

    /// <summary>Whether the login server gets it. There are no keys for that one.</summary>
    public static bool isU2LSMsg(ushort id) => id is U2LS_LoginHistory.ID or U2LS_LoginQueue.ID or U2LS_Logout.ID or U2LS_NewServerTime.ID
        or U2LS_Request_GameServerList.ID or U2LS_Return_ReLogin.ID or U2LS_Login.ID or U2LS_Request_SelGameServer.ID;

    private static bool RestoresSession(ushort id) => LogsIn(id) || id is U2GS_RequestEnterMap.ID or U2GS_EnterMap.ID or U2GS_RequestSettleAccounts.ID;

    private static bool LogsIn(ushort id) => id is U2GS_RequestLogin.ID or U2LS_LoginQueue.ID or U2GS_SelPlayerEnterGame.ID or U2LS_Logout.ID
        or U2LS_Login.ID or U2LS_Request_SelGameServer.ID;

    /// <summary>The result of a fight, and the wish to go to another map: nobody would repeat them.</summary>
    private static bool MustArrive(ushort id) => NetSender.IsEnterMapRequest(id) || id is U2GS_UseTeleporter.ID
        or U2GS_RequestSettleAccounts.ID or U2GS_RequestSettleAccounts2.ID or U2GS_RequestSettleAccounts_info.ID;

    /// <summary>Sends what waited, the scripts' requests too, once the session is restored.</summary>
    public void SendCacheMsgs()
    {
        if (!isConnected) return;
        SendParked();
        m_luaSendCache?.CallV_V();
    }

    // What may not go out yet is kept for the next time.
    private void SendParked()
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
