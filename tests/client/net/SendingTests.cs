using Network.Messages;
using Xunit;

namespace Mirad.Tests;

public sealed class SendingTests : SessionTest
{
    [Fact]
    public void Requests_wait_for_the_keys_and_are_sent_in_order()
    {
        Connect();
        Assert.True(Session.SendMessage(new U2GS_RequestLogin { m_account = "a", m_language = "" }));
        Assert.True(Session.SendMessage(new U2GS_GetMapLineInfo { m_map_id = 7 }));
        // The login server has no keys, so its requests do not wait.
        Assert.True(Session.SendMessage(new U2LS_LoginQueue { m_serverid = 3 }));
        Assert.Equal([8, 0, 0x8B, 0x6D, 3, 0, 0, 0], Server.Read(8));
        Assert.False(Server.HasMore);

        Server.Greet(0x1234, 0x5678);
        PumpUntil(() => Session.m_gameSeverMsgInited);
        Assert.Equal(U2GS_RequestLogin.ID, Server.ReadRequest().Id);
        var (id, body) = Server.ReadRequest();
        Assert.Equal(U2GS_GetMapLineInfo.ID, id);
        Assert.Equal([7, 0, 0, 0], body);
    }

    [Fact]
    public void The_keys_encrypt_only_the_header()
    {
        ConnectWithKeys(commandKey: 0x1234, lengthKey: 0x5678);
        Session.SendMessage(new U2GS_GetMapLineInfo { m_map_id = 0x04030201 });
        // 52324 is 0xCC64.
        Assert.Equal([0x78 ^ 8, 0x56, 0x64 ^ 0x34, 0xCC ^ 0x12, 1, 2, 3, 4], Server.Read(8));
    }

    [Fact]
    public void Oversized_or_unconnected_requests_are_not_reported_as_sent()
    {
        ConnectWithKeys();
        var longest = new U2GS_RequestLogin { m_account = new string('a', 30_000), m_language = new string('b', 10_935) };
        Assert.True(Session.SendMessage(longest));
        Assert.Equal(40_956, Server.ReadRequest().Body.Length);

        longest.m_language += "b";
        Assert.False(Session.SendMessage(longest));
        ExpectError("not fit");

        Server.Drop();
        PumpUntil(() => !Session.isConnected);
        Assert.False(Session.SendMessage(new U2GS_GetMapInfo()));
    }

    [Fact]
    public void A_session_sends_its_last_request_before_it_closes()
    {
        ConnectWithKeys();
        Session.SendMessage(new U2GS_Logout());
        Session.Disconnect();
        Assert.Equal(U2GS_Logout.ID, Server.ReadRequest().Id);
        Assert.Throws<EndOfStreamException>(() => Server.Read(1));
    }

    [Fact]
    public void A_frame_without_an_id_does_not_stay_in_the_queue()
    {
        Connect();
        Server.Send([5, 0, 0, 0, 1]);
        Server.Greet(1, 2);
        PumpUntil(() => Session.m_gameSeverMsgInited);
        Assert.Equal(0, Session.recvQueueCount);
    }

    [Fact]
    public void The_last_map_request_is_repeated_with_the_new_keys()
    {
        ConnectWithKeys(1, 2);
        var sender = new NetSender();
        var frame = new byte[] { 0, 0, 0, 0, 9, 9 };
        sender.CacheEnterMapMsg(U2GS_EnterArena.ID, frame, frame.Length);
        sender.CacheEnterMapMsg(U2GS_EnterMap.ID, new byte[8], 8);
        sender.ResetEnterMap(Session);
        var (id, body) = Server.ReadRequest();
        Assert.Equal(U2GS_EnterArena.ID, id);
        Assert.Equal([9, 9], body);
    }
}
