using Network;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

public sealed class ReceivingTests : SessionTest
{
    private readonly List<uint> _heard = [];

    public ReceivingTests()
    {
        Session.Register(GS2U_MapBattleValue.ID, m => _heard.Add((uint)((GS2U_MapBattleValue)m).m_battleValue));
        Connect();
    }

    private static GS2U_MapBattleValue Message(ulong value) => new() { m_battleValue = value };

    // Messages come in, but none is handed out yet.
    private void Queue(params BaseMessage[] messages)
    {
        Session.AddSkipFrame(1_000_000);
        Server.Send(messages.SelectMany(Wire.Frame).ToArray());
        PumpUntil(() => Session.recvQueueCount == messages.Length);
        Session.ClearSkipFrame();
    }

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    [InlineData(5)]
    [InlineData(13)]
    public void Messages_are_reassembled_from_any_split(int piece)
    {
        byte[] bytes = [.. Wire.Frame(Message(1)), .. Wire.Frame(Message(2)), .. Wire.Frame(Message(3))];
        foreach (var part in bytes.Chunk(piece))
        {
            Server.Send(part);
            Pump(2);
        }
        PumpUntil(() => _heard.Count == 3);
        Assert.Equal([1u, 2, 3], _heard);
    }

    [Fact]
    public void Each_frame_dispatches_the_message_limit_plus_one()
    {
        Queue(Message(1), Message(2), Message(3));
        Pump();
        Assert.Equal([1u, 2], _heard);
        Pump();
        Assert.Equal(3, _heard.Count);
    }

    [Fact]
    public void The_next_message_can_be_peeked_and_dropped()
    {
        Assert.Null(Session.PeekMessage());
        Queue(new GS2U_MapPlayerCount(), Message(1), Message(2));
        Assert.Equal(GS2U_MapPlayerCount.ID, Session.PeekMessage()?.id);
        Session.PopMessage();
        Pump();
        Assert.Equal([1u, 2], _heard);
    }

    [Fact]
    public void Clearing_the_queue_keeps_an_incomplete_message()
    {
        var late = Wire.Frame(Message(2));
        Session.AddSkipFrame(1_000_000);
        Server.Send([.. Wire.Frame(Message(1)), .. late[..5]]);
        PumpUntil(() => Session.recvQueueCount == 1);
        Session.ClearRecvQueue();
        Session.ClearSkipFrame();
        Server.Send([.. late[5..], .. Wire.Frame(Message(3))]);
        PumpUntil(() => _heard.Count == 2);
        Assert.Equal([2u, 3], _heard);
    }

    // Only while the game runs is it known which message the callback takes.
    [Fact]
    public void Any_callback_with_a_message_parameter_can_be_registered()
    {
        Delegate callback = (GS2U_MapBattleValue m) => _heard.Add(100 + (uint)m.m_battleValue);
        var (id, handler) = NetMessageReg.Create(callback);
        Session.Register(id, handler!);
        Queue(Message(1));
        Pump();
        Assert.Equal([1u, 101], _heard);
        Assert.Null(NetMessageReg.Create((string text) => _heard.Add(0)).Handler);
        Assert.Null(NetMessageReg.Create((GS2U_MapBattleValue a, GS2U_MapBattleValue b) => _heard.Add(0)).Handler);
    }

    [Fact]
    public void A_handler_can_stop_the_messages_for_some_frames()
    {
        Session.Register(GS2U_MapPlayerCount.ID, _ => Session.AddSkipFrame(3));
        Queue(new GS2U_MapPlayerCount(), Message(1));
        Pump(4);
        Assert.Empty(_heard);
        Pump();
        Assert.Equal([1u], _heard);
    }

    [Fact]
    public void A_message_without_a_handler_delays_the_others_only_briefly()
    {
        Queue(new GS2U_MapPlayerCount(), Message(1));
        Pump(6);
        Assert.Empty(_heard);
        Pump();
        Assert.Equal([1u], _heard);
    }

    [Fact]
    public void A_truncated_message_or_a_failing_handler_affects_no_other_message()
    {
        Session.Register(GS2U_MapPlayerCount.ID, _ => throw new InvalidOperationException("no"));
        Server.Send([6, 0, .. BitConverter.GetBytes(GS2U_MapBattleValue.ID), 1, 2]);
        Server.Send(new GS2U_MapPlayerCount());
        Server.Send(Message(8));
        PumpUntil(() => _heard.Count == 1);
        Assert.Equal([8u], _heard);
        Assert.Equal(2, Errors.Count);
        Assert.All(Errors, e => Assert.Contains("was dropped", e));
        Errors.Clear();
    }

    [Fact]
    public void A_frame_shorter_than_its_header_closes_the_connection()
    {
        Server.Send([3, 0, 1, 1, 0, 0]);
        PumpUntil(() => !Session.isConnected);
        ExpectError("3 bytes");
    }

    [Fact]
    public void Messages_that_arrive_before_the_server_closes_are_still_handled()
    {
        Server.Send([.. Wire.Frame(Message(1)), .. Wire.Frame(Message(2)), .. Wire.Frame(Message(3)), .. Wire.Frame(Message(4)),
            .. Wire.Frame(Message(5))]);
        Server.Drop();
        PumpUntil(() => _heard.Count == 5);
    }
}
