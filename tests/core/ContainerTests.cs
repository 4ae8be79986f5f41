/*
 * Checks the order of items in a list that grows by itself, and in a small queue shared by two
 * threads.
 */
using Xunit;

namespace Mirad.Tests;

public class ContainerTests
{
    [Fact]
    public void A_quick_list_inserts_removes_and_grows()
    {
        var list = new QuickList<string>();
        foreach (var item in "abc")
            list.Add(item.ToString());
        list.AddWithHead("x");
        list.RemoveAt(1);
        // An index past the end and an absent item change nothing.
        list.RemoveAt(7);
        list.Remove("absent");
        Assert.Equal(["x", "b", "c"], list.ToArray()!);
        list.Remove("b");
        // Pop takes from the end, and gives null once the list is empty.
        Assert.Equal(("c", "x", null), (list.Pop(), list.Pop(), list.Pop()));
        Assert.Null(list.ToArray());
        for (var i = 0; i < 100; i++)
            list.AddWithHead(i.ToString());
        Assert.Equal((100, "99", "0"), (list.Count, list[0], list[99]));
    }

    [Fact]
    public async Task A_lock_free_queue_passes_everything_in_order_though_it_is_small()
    {
        // 64 places for 20,000 numbers make the producer reuse them many times while the consumer
        // is reading.
        var queue = new LockFreeQueue<int>(64);
        var producer = Task.Run(() =>
        {
            // Numbers start at 1 because Dequeue gives 0 when it finds nothing.
            for (var i = 1; i <= 20_000; i++)
                queue.Enqueue(i);
        }, TestContext.Current.CancellationToken);
        for (var expected = 1; expected <= 20_000;)
        {
            var item = queue.Dequeue();
            if (item == 0)
                Thread.Yield();
            else
                Assert.Equal(expected++, item);
        }
        await producer;
        Assert.True(queue.IsEmpty());
    }
}
