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

    // The player taps again because the answer takes a while, and would enter the map twice.
    [Theory]
    [InlineData(false, 0, U2GS_GetMapInfo.ID)]
    [InlineData(true, 0, U2GS_RequestEnterMap.ID)]
    [InlineData(false, 11, U2GS_RequestEnterMap.ID)]
    [InlineData(false, 11, U2GS_GetMapInfo.ID, true)]
    public void The_same_map_is_requested_once_until_the_server_answers(bool answers, int seconds, ushort next, bool reconnects = false)
    {
        ConnectWithKeys(1, 2);
        Session.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = 5 });
        Assert.Equal(U2GS_RequestEnterMap.ID, Server.ReadRequest().Id);
        if (answers)
        {
            Server.Send(new GS2U_RequestEnterMapResult { m_result = 1 });
            PumpUntil(() => Session.recvQueueCount > 0);
            PumpUntil(() => Session.recvQueueCount == 0);
        }
        Step(seconds, 1);
        if (reconnects)
        {
            ConnectWithKeys(3, 4);
            Session.Kept.Repeat(Session, false);
            Assert.Equal(U2GS_RequestEnterMap.ID, Server.ReadRequest().Id);
        }
        Session.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = 5 });
        Session.SendMessage(new U2GS_GetMapInfo());
        Assert.Equal(next, Server.ReadRequest().Id);
    }

    // What a newer request has replaced is not repeated, nor what the server has shown to have, by an answer or by being heard later.
    [Theory]
    [InlineData(new[] { U2GS_EnterArena.ID }, 0, new[] { U2GS_EnterArena.ID })]
    [InlineData(new[] { U2GS_EnterArena.ID }, GS2U_RequestEnterMapResult.ID, new ushort[0])]
    [InlineData(new[] { U2GS_UseTeleporter.ID }, GS2U_UseTeleporter.ID, new ushort[0])]
    [InlineData(new[] { U2GS_UseTeleporter.ID, U2GS_EnterMap.ID }, GS2U_EnterMapResult.ID, new ushort[0])]
    [InlineData(new[] { U2GS_EnterArena.ID, U2GS_EnterMap.ID }, GS2U_RequestEnterMapResult.ID,
        new[] { U2GS_EnterArena.ID, U2GS_EnterMap.ID }, 0, true)]
    [InlineData(new[] { U2GS_EnterArena.ID, U2GS_EnterMap.ID }, GS2U_EnterMapResult.ID, new ushort[0], 0, true)]
    [InlineData(new[] { U2GS_EnterArena.ID, U2GS_GetMapInfo.ID, U2GS_UseTeleporter.ID }, 0, new[] { U2GS_UseTeleporter.ID })]
    [InlineData(new[] { U2GS_RequestEnterMap.ID, U2GS_RequestSettleAccounts2.ID, U2GS_RequestSettleAccounts.ID }, 0,
        new[] { U2GS_RequestSettleAccounts2.ID, U2GS_RequestSettleAccounts.ID, U2GS_RequestEnterMap.ID })]
    [InlineData(new[] { U2GS_RequestSettleAccounts2.ID, U2GS_RequestSettleAccounts.ID }, GS2U_CopyMapSettleAccounts.ID, new ushort[0])]
    [InlineData(new[] { U2GS_MoveTrigger.ID, U2GS_TaskProgressUpdate.ID }, 0, new[] { U2GS_MoveTrigger.ID, U2GS_TaskProgressUpdate.ID })]
    [InlineData(new[] { U2GS_MoveTrigger.ID, U2GS_KeepAlive.ID }, GS2U_KeepAlive.ID, new ushort[0])]
    [InlineData(new[] { U2GS_KeepAlive.ID, U2GS_MoveTrigger.ID, U2GS_KeepAlive.ID }, GS2U_KeepAlive.ID, new[] { U2GS_MoveTrigger.ID })]
    [InlineData(new[] { U2GS_MoveTrigger.ID, U2GS_EnterMap.ID }, GS2U_EnterMapResult.ID, new ushort[0])] // of the last map
    [InlineData(new[] { U2GS_TaskProgressUpdate.ID }, GS2U_TaskProgressUpdate.ID, new ushort[0])]
    [InlineData(new[] { U2GS_EnterArena.ID, U2GS_RequestSettleAccounts.ID, U2GS_KeepAlive.ID }, GS2U_KeepAlive.ID, new ushort[0])]
    [InlineData(new[] { U2GS_EnterArena.ID, U2GS_MoveTrigger.ID }, 0, new[] { U2GS_EnterArena.ID }, 2)]
    [InlineData(new[] { U2GS_EnterArena.ID, U2GS_MoveTrigger.ID }, 0, new[] { U2GS_MoveTrigger.ID, U2GS_EnterArena.ID }, 1)]
    public void Requests_without_an_answer_are_repeated_on_the_next_connection(ushort[] requests, ushort answer, ushort[] repeated,
        int heardAfter = 0, bool isLoading = false)
    {
        ConnectWithKeys(1, 2);
        foreach (var id in requests)
        {
            Session.SendMessage(Message(id));
            Assert.Equal(id, Server.ReadRequest().Id);
        }
        if (answer != 0) Server.Send(Message(answer));
        Step(heardAfter, 1);
        Server.Send(new GS2U_MapPlayerCount());
        PumpUntil(() => Session.recvQueueCount > 0);
        PumpUntil(() => Session.recvQueueCount == 0);

        ConnectWithKeys(3, 4);
        Session.Kept.Repeat(Session, isLoading);
        Assert.Equal(repeated, repeated.Select(_ => Server.ReadRequest().Id));
        Assert.False(Server.HasMore);

        static BaseMessage Message(ushort id) =>
            (BaseMessage)Activator.CreateInstance(typeof(BaseMessage).Assembly.GetType("Network.Messages." + MessageCatalog.Find(id)!.Name)!)!;
    }
}
