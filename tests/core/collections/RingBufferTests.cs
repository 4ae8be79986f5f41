/*
 * Runs the ring buffer against a plain queue that serves as a model, then checks exact capacities.
 * Random writes, reads, drops and capacity changes go to both, and after each step the count and
 * the newest byte must agree. The fixed seed makes a failure repeatable.
 */
using Common;
using Xunit;

namespace Mirad.Tests;

public class RingBufferTests
{
    [Fact]
    public void Bytes_keep_their_order_across_wraps_and_resizes()
    {
        var random = new Random(7);
        var ring = new RingBuffer(8);
        var expected = new Queue<byte>();
        var buffer = new byte[64];
        for (var i = 0; i < 20_000; i++)
        {
            switch (random.Next(5))
            {
                case 0 or 1:
                    random.NextBytes(buffer);
                    var written = random.Next(40);
                    ring.Write(buffer, written);
                    foreach (var b in buffer.Take(written)) expected.Enqueue(b);
                    break;
                case 2:
                    var count = ring.Read(buffer, random.Next(64));
                    // The comparison itself takes the bytes out of the model, so enumerating that
                    // sequence twice would consume too many.
                    Assert.Equal(buffer.Take(count), Enumerable.Range(0, count).Select(_ => expected.Dequeue()));
                    break;
                case 3:
                    var dropped = random.Next(10);
                    ring.Clear(dropped);
                    for (; dropped > 0 && expected.Count > 0; dropped--) expected.Dequeue();
                    break;
                default:
                    // A capacity of 0 to 2 above the count leaves little slack, so later writes
                    // soon wrap or grow the buffer.
                    ring.Capacity = ring.Count + random.Next(3);
                    break;
            }
            Assert.Equal(expected.Count, ring.Count);
            if (expected.Count > 0) Assert.Equal(expected.Last(), ring[ring.Count - 1]);
        }
    }

    [Fact]
    public void A_ring_buffer_grows_only_as_needed_and_rejects_a_too_small_capacity()
    {
        var ring = new RingBuffer(8);
        ring.Write(new byte[8], 8);
        Assert.Equal(8, ring.Capacity);
        // The array holds one byte, so the requested 5 is cut to 1. Nine bytes raise the capacity
        // to 12, and two bytes further down raise it from 0 to 4.
        ring.Write([9], 5);
        Assert.Equal((9, 12), (ring.Count, ring.Capacity));
        Assert.Throws<ArgumentOutOfRangeException>(() => ring.Capacity = 8);
        Assert.Equal(9, ring[8]);

        ring.Clear();
        ring.Capacity = 0;
        Assert.Equal(0, ring.Read(new byte[4], 4));
        ring.Write([1, 2], 2);
        Assert.Equal(4, ring.Capacity);
    }
}
