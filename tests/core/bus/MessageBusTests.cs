/*
 * Posts messages to a daemon with a pool of four and checks when, in which order and how often
 * they are delivered. Post takes a message from the pool and fills it, Listen records the ids that
 * arrive, and time passes only through Tick. xUnit creates the class anew for each test, so each
 * starts with a full pool and no callbacks.
 */
using Common.BitMsger;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public class MessageBusTests
{
    private readonly MessageDaemon _daemon = new(4, typeof(BitMsg));
    private readonly List<int> _delivered = [];

    private BitMsg? Post(int id, float delay = 0f)
    {
        // An exhausted pool gives no message, and the caller gets null.
        if (_daemon.PostMessage(delay) is not BitMsg message) return null;
        // The message is filled after it was posted. This works because delivery waits for Tick or
        // Flush.
        message.id = id;
        return message.Write(id * 10);
    }

    private void Listen() => _daemon.RegisterCallback(message =>
    {
        // The payload is derived from the id, so a message with another one's content is noticed.
        Assert.Equal(((BitMsg)message).id * 10, ((BitMsg)message).Read<int>());
        _delivered.Add(((BitMsg)message).id);
        return true;
    });

    [Fact]
    public void A_payload_contains_its_values_and_rejects_overflow()
    {
        var message = new BitMsg().Write(5).Write(1.5f).Write("abc");
        // Four bytes of integer and four of float, low byte first, then a length of two bytes and
        // the three letters: 13 in all.
        Assert.Equal("050000000000C03F0300616263", Convert.ToHexString(message.binary.AsSpan(0, 13)));
        Assert.Equal((5, 1.5f, "abc"), (message.Read<int>(), message.Read<float>(), message.Read<string>()));
        Assert.Equal(new Vector3(1, 2, 3), new BitMsg().Write(new Vector3(1, 2, 3)).Read<Vector3>());
        Assert.ThrowsAny<Exception>(() => message.Write(new string('x', 60)));
        Assert.Throws<NotSupportedException>(() => message.Write(1m));
    }

    [Fact]
    public void Messages_are_delivered_after_their_delay_in_order()
    {
        Listen();
        Post(1, 0.5f);
        Post(2, 0.1f);
        Post(3, 0.5f);
        _daemon.Tick(0.2f);
        Assert.Equal([2], _delivered);
        // 0.4 seconds have passed, too few for the delay of 0.5. The third tick reaches 0.6 and
        // delivers 1 and 3 in the order they were posted.
        _daemon.Tick(0.2f);
        Assert.Equal([2], _delivered);
        _daemon.Tick(0.2f);
        Assert.Equal([2, 1, 3], _delivered);
    }

    [Fact]
    public void Messages_posted_by_a_handler_are_delivered_in_the_same_tick_or_after_their_delay()
    {
        // This callback is registered first, so it records 1 before the next one posts 2.
        Listen();
        _daemon.RegisterCallback(message =>
        {
            if (((BitMsg)message).id == 1)
            {
                Post(2);
                Post(3, 1f);
            }
            return true;
        });
        Post(1);
        for (var i = 0; i < 3; i++) _daemon.Tick(0.25f);
        Assert.Equal([1, 2], _delivered);
        // The delay of 3 includes the tick in which it was posted: three ticks make 0.75, and the
        // fourth reaches exactly 1.
        _daemon.Tick(0.25f);
        Assert.Equal([1, 2, 3], _delivered);
    }

    [Fact]
    public void An_exhausted_message_pool_refills()
    {
        Assert.All(Enumerable.Range(0, 4), id => Assert.NotNull(Post(id)));
        Assert.Null(Post(4));
        // Delivery returns the messages to the pool, even with no callback registered. Their
        // buffers must start afresh, or the old numbers would be read below.
        _daemon.Tick(0f);
        Assert.All(Enumerable.Range(0, 4), id => Assert.Equal(id * 10, Post(id)!.Read<int>()));
    }

    [Fact]
    public void Cleared_messages_are_dropped_and_later_ones_delivered()
    {
        Listen();
        Post(1, 1f);
        _daemon.ClearMsgPool();
        Post(2, 1f);
        _daemon.Tick(1f);
        Assert.Equal([2], _delivered);

        _daemon.RegisterCallback(message =>
        {
            if (((BitMsg)message).id == 3)
            {
                // Clearing during a delivery drops the waiting 4, but not 5, which is posted
                // afterwards.
                _daemon.ClearMsgPool();
                Post(5, 1f);
            }
            return true;
        });
        Post(3);
        Post(4, 1f);
        _daemon.Tick(1f / 2f);
        _daemon.Tick(2f);
        Assert.Equal([2, 3, 5], _delivered);
        // All four messages must be back in the pool, including the one that was being delivered
        // when it was cleared.
        Assert.All(Enumerable.Range(0, 4), id => Assert.NotNull(Post(id)));
    }

    [Fact]
    public void A_handler_that_another_has_unregistered_is_not_called_any_more()
    {
        var called = "";
        bool Second(BaseMessage message) => (called += "2").Length > 0;
        _daemon.RegisterCallback(message =>
        {
            called += "1";
            // Second is gone before its turn comes for message 1. It is found although this is a
            // new delegate, since delegates with the same target and method are equal.
            return _daemon.UnregisterCallback(Second);
        });
        _daemon.RegisterCallback(Second);
        Post(1);
        Post(2);
        _daemon.Tick(0f);
        Assert.Equal("11", called);
    }

    [Fact]
    public void Erasing_inside_a_delivery_returns_no_message_twice()
    {
        // The predicate names the messages to keep, so this drops the waiting ones while one is
        // being delivered.
        _daemon.RegisterCallback(_ => { _daemon.Erase(_ => false); return true; });
        Post(1);
        Post(2);
        Post(3, 5f);
        _daemon.Tick(1f);
        // Exactly four posts succeed: a message returned twice would allow more, a lost one fewer.
        Assert.Equal(4, Enumerable.Range(0, 10).Count(id => Post(id) is not null));
    }

    [Fact]
    public void A_flush_delivers_everything_whatever_its_delay()
    {
        Listen();
        Post(1, 9f);
        Post(2);
        Post(3, 0.5f);
        _daemon.Flush();
        // A flush follows the order of posting, not the delays of 9, 0 and 0.5 seconds.
        Assert.Equal([1, 2, 3], _delivered);
        _daemon.Tick(10f);
        Assert.Equal(3, _delivered.Count);
    }
}
