/*
 * Runs a Listener and the Peers it hands out over real sockets, to check that one bad line neither
 * loses data nor takes the server's time from the rest. The loop is stepped by hand: a test has to
 * call Advance before a new connection is accepted or waiting data moves on. Frame fills a block
 * with one repeated byte, so the order of arrival can be read from the bytes.
 */
using System.Net.Sockets;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

/// <summary>A player's line that takes nothing for a while, or never stops sending. The sample's server has time for the others.</summary>
public sealed class StalledLineTests
{
    private const int FrameSize = 50_000;

    [Fact]
    public void A_stalled_line_gets_everything_later_in_order_unless_that_is_too_much()
    {
        using var loop = new Loop(Assert.Fail, isPaced: true);
        Peer? peer = null;
        using var listener = new Listener(OwnAddress.Value, 0, loop, connected => peer = connected);

        using var dead = Connect();
        var isClosed = false;
        // Nobody reads from this client, so sent frames pile up until the peer closes the line.
        // The sending loop below ends through this event alone.
        peer!.Closed += () => isClosed = true;
        while (!isClosed) peer.Send(Frame(0));
        // The system takes this much by itself.
        var taken = Read(dead, int.MaxValue).Count / FrameSize;

        // Connecting again also points peer at the new line.
        using var slow = Connect();
        // Ten frames more than the system absorbed have to wait in the peer and follow as the
        // client reads.
        var frames = Enumerable.Range(0, taken + 10).Select(Frame).ToList();
        frames.ForEach(frame => peer.Send(frame));
        Assert.True(Read(slow, frames.Count * FrameSize).SequenceEqual(frames.SelectMany(frame => frame)));

        Socket Connect()
        {
            var client = new Socket(SocketType.Stream, ProtocolType.Tcp) { ReceiveBufferSize = 4096 };
            client.Connect(OwnAddress.Value, listener.Port);
            loop.Advance(0);
            return client;
        }

        List<byte> Read(Socket client, int most)
        {
            var (received, part) = (new List<byte>(), new byte[FrameSize]);
            // Stops when enough has come, after a second of silence (Poll counts microseconds), or
            // when Receive gives 0 because the line was closed.
            while (received.Count < most && client.Poll(1_000_000, SelectMode.SelectRead) && client.Receive(part) is > 0 and var count)
            {
                received.AddRange(part.AsSpan(0, count));
                loop.Advance(0.05);
            }
            return received;
        }
    }

    [Fact]
    public void A_line_that_never_stops_gets_its_turns_like_the_others()
    {
        using var loop = new Loop(Assert.Fail, isPaced: true);
        List<byte> received = [];
        using var listener = new Listener(OwnAddress.Value, 0, loop, peer => peer.Received = (_, body) => received.Add(body[0]));
        using var client = new Socket(SocketType.Stream, ProtocolType.Tcp);
        client.Connect(OwnAddress.Value, listener.Port);
        byte[] numbers = [1, 2, 3, 4];
        // The length includes its own four-byte head: 4 + 49,996 = 50,000, which still fits a
        // ushort.
        foreach (var number in numbers) client.Send([.. BitConverter.GetBytes((ushort)FrameSize), 0, 0, .. Frame(number).AsSpan(4)]);
        loop.Advance(0);
        // Four frames were sent, yet one turn may handle at most one of them.
        Assert.InRange(received.Count, 0, 1);
        SpinWait.SpinUntil(() =>
        {
            loop.Advance(0);
            return received.Count == numbers.Length;
        }, 10_000);
        Assert.Equal(numbers, received);
    }

    private static byte[] Frame(int number) => [.. Enumerable.Repeat((byte)number, FrameSize)];
}
