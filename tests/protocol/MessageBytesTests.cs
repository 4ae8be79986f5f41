/*
 * Pins the byte format of messages and the registry that creates them from ids. The expected bytes
 * stand as hex in Bodies and are compared with what Serialize writes, while the list test writes
 * and reads back. The factory tests share MessageFactory's static registrations, so each calls
 * Initialize itself and does not depend on which runs first. IsKnown feeds zeros to the factory to
 * find out which ids it can create.
 */
using Common;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

public class MessageBytesTests
{
    /// <summary>
    /// Numbers have their lowest byte first: 258 is 02 01 00 00. A string is a 2-byte length,
    /// counted in UTF-8 bytes, and then its bytes, so "é" is 02 00 C3 A9. Lists start with a 2-byte
    /// count, and unset strings and lists are 00 00.
    /// </summary>
    public static TheoryData<SerializeAble, string> Bodies => new()
    {
        { new U2LS_Logout { m_account = "abc", m_identity = 7 }, "03 00 61 62 63  07 00 00 00" },
        { new U2LS_Request_GameServerList(), "" },
        { new LS2U_LoginResult { m_result = -1, m_account = "é", m_identity = 258, m_willCloseSocket = 1 },
            "FF FF FF FF  02 00 C3 A9  02 01 00 00  00 00  01 00 00 00" },
        { new LS2U_GameServerList { m_gameServers = [new() { m_realserverID = 10001, m_name = "S", m_state = -1, m_isnew = 1, m_begintime = "5",
            m_serverID = 2 }] },
            "01 00  11 27  01 00 53  FF 00 01  01 00 35  02 00" },
        { new GS2U_InitMsg { m_serverTime = 0x65000000, m_cmdkey = 0x1234, m_lenkey = 0xFFFE, m_serverWaitTime = -2 },
            "00 00 00 65  34 12  FE FF  FE FF FF FF" },
        { new U2GS_MoveTo { m_id = 2199023256553, m_posX = -100, m_posY = 256, m_posInfos = [new() { m_x = 1, m_y = 2 }], m_timestamp = 9 },
            "E9 03 00 00 00 02 00 00  9C FF FF FF  00 01 00 00  01 00  01 00 00 00 02 00 00 00  09 00 00 00" },
        { new GS2U_MoveInfo { m_id = 1 }, "01 00 00 00 00 00 00 00  00 00 00 00  00 00 00 00  00 00" },
        { new U2GS_UseSkill { m_attackerid = 1, m_skillid = 2, m_pos_x = 1, m_pos_y = -2, m_targetList = [3], m_timestamp = 4 },
            "01 00 00 00 00 00 00 00  02 00 00 00  00 00 80 3F  00 00 00 C0  01 00 03 00 00 00 00 00 00 00  04 00 00 00" },
        { new GS2U_AddBuff { m_id = 1, m_actor_id = 2, m_caster_id = 3, m_buff_data_id = 4, m_allValidTime = 5, m_remainTriggerCount = -1,
            m_layoutNum = 1 },
            "01 00 00 00 00 00 00 00  02 00 00 00 00 00 00 00  03 00 00 00 00 00 00 00  04 00 00 00  05 00 00 00  FF 01" },
        { new U2GS_RequestSettleAccounts_info { m_keyindex = 3, m_info = [9, 8] }, "03  02 00 09 08" },
        { new GS2U_MonsterList { m_info_list = [], m_is_enter_map = true }, "00 00  01" },
        { new GS2U_GetVoiceContent { m_channelID = 2, m_voiceKey = 3, m_errorCode = 1 },
            "02  00 00 00 00 00 00 00 00  03 00 00 00 00 00 00 00  01 00 00 00  00 00  00" },
        { new U2GS_requestCreateName { m_career = 1004 }, "EC 03 00 00" },
    };

    [Theory, MemberData(nameof(Bodies))]
    public void Messages_are_written_as_these_bytes(SerializeAble message, string bytes)
    {
        var body = WireEncodingTests.Hex(bytes);
        var stream = new ByteStream(new byte[BaseMessage.BYTE_BUFFER_SIZE]);
        // Serialize returns the number of bytes written, so a wrong length shows before the
        // content is compared.
        Assert.Equal(body.Length, message.Serialize(new FastBinaryWriter(stream)));
        Assert.Equal(body, stream.UpToCursor.ToArray());
    }

    [Fact]
    public void Lists_of_messages_are_written_like_records()
    {
        var stream = new ByteStream();
        MessageSerializer.WriteList_GS2LS_OnlinePlayers(new(stream), [new() { m_playerCount = 3 }, new() { m_playerCount = 4 }]);
        // A null list still writes its count of zero, so the reader meets it as a second list and
        // returns null.
        MessageSerializer.WriteList_GS2LS_OnlinePlayers(new(stream), null);
        var reader = new FastBinaryReader(stream.ToArray());
        Assert.Equal([3, 4], MessageSerializer.ReadList_GS2LS_OnlinePlayers(reader)!.Select(message => message.m_playerCount));
        Assert.Null(MessageSerializer.ReadList_GS2LS_OnlinePlayers(reader));
        // Nothing is left over, so reading used up exactly what writing both lists produced.
        Assert.Equal(0, reader.Remaining);
    }

    [Fact]
    public void The_client_can_create_every_message_it_receives()
    {
        MessageFactory.Initialize();
        // The second call must neither throw nor disturb the counts below.
        MessageFactory.Initialize();
        // Tries 1 to 65535, every ushort but 0, so the cast loses nothing.
        var received = Enumerable.Range(1, ushort.MaxValue).Count(id => IsKnown((ushort)id));
        Assert.Equal(MessageCatalog.All.Count(type => type.IsReceived), received);
        Assert.Equal(54624, MessageFactory.GetMessageId<GS2U_InitMsg>());
        // The client does not receive U2GS_KeepAlive, so its type gives 0 and its id creates
        // nothing.
        Assert.Equal(0, MessageFactory.GetMessageId<U2GS_KeepAlive>());
        Assert.Null(MessageFactory.Create(MessageType.MSG_U2GS_KeepAlive, new(new byte[100])));

        var answer = Assert.IsType<GS2U_KeepAlive>(MessageFactory.Create(25643, new(WireEncodingTests.Hex("01 00 00 00 02 00 00 00"))));
        Assert.Equal((1, 2u), (answer.m_timesTamp, answer.m_resVersion));
    }

    private static bool IsKnown(ushort id)
    {
        try
        {
            // Zeros read as empty strings and lists, so 2000 bytes go a long way. Comparing the id
            // catches a creator registered under the wrong number.
            return MessageFactory.Create(id, new(new byte[2000])) is { } message && message.GetId() == id;
        }
        catch (EndOfStreamException)
        {
            // Running out of bytes means that a creator was found and began to read, so the id is
            // known.
            return true;
        }
    }

    [Fact]
    public void The_first_registration_wins()
    {
        MessageFactory.Initialize();
        // 54624 already belongs to GS2U_InitMsg, so the new creator is turned down with false.
        Assert.False(MessageFactory.RegisterMessageId(54624, _ => new U2GS_DownloadProgress()));
        Assert.False(MessageFactory.RegisterMessageId(MessageType.MSG_Undefined, GS2U_InitMsg.Create));
        Assert.Null(MessageFactory.Create(MessageType.MSG_Undefined, new(new byte[100])));
    }
}
