/*
 * Tests the engine's small containers and timers: a list, a queue between two threads, list
 * helpers, an ordered dictionary, cached objects and an alarm clock. Most cases apply a few
 * changes and compare the whole content afterwards. The cache test needs a running Game, because
 * stepping it is what starts a new frame.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

/// <summary>
/// Test classes with this collection name don't run in parallel with each other, which matters for
/// state that belongs to the whole process.
/// </summary>
[Collection("Process-wide state")]
public class ContainerTests
{
    [Fact]
    public void A_quick_list_inserts_removes_and_grows()
    {
        var list = new QuickList<string>();
        foreach (var item in "abc") list.Add(item.ToString());
        // The list is now x, a, b, c, so index 1 is a. Index 7 and the absent item are ignored
        // without an error.
        list.AddWithHead("x");
        list.RemoveAt(1);
        list.RemoveAt(7);
        list.Remove("absent");
        Assert.Equal(["x", "b", "c"], list.ToArray()!);
        list.Remove("b");
        Assert.Equal(("c", "x", null), (list.Pop(), list.Pop(), list.Pop()));
        // An empty list gives null here, not an empty array.
        Assert.Null(list.ToArray());
        for (var i = 0; i < 100; i++) list.AddWithHead(i.ToString());
        Assert.Equal((100, "99", "0"), (list.Count, list[0], list[99]));
    }

    [Fact]
    public async Task A_lock_free_queue_passes_everything_in_order_though_it_is_small()
    {
        // The capacity of 64 is far below the 20,000 items, so nothing may be lost or reordered
        // when the producer runs ahead.
        var queue = new LockFreeQueue<int>(64);
        var producer = Task.Run(() =>
        {
            for (var i = 1; i <= 20_000; i++) queue.Enqueue(i);
        }, TestContext.Current.CancellationToken);
        // Dequeue returns 0 when it has nothing, which is why the items start at 1. The expected
        // number moves on only when an item arrives.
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

    /// <summary>
    /// Each change starts from 1, 2, 3. Replacing 2 by 3 uniquely just drops the 2, since 3 is
    /// already there. Setting index 5 first pads indexes 3 and 4 with the filler 0.
    /// </summary>
    public static TheoryData<Action<List<int>>, int[]> Changes => new()
    {
        { list => ContainerUtils.ListReplace(list, 2, 9), [1, 9, 3] },
        { list => ContainerUtils.ListReplace(list, 7, 9), [1, 2, 3] },
        { list => ContainerUtils.ListReplace(list, 7, 9, true), [1, 2, 3, 9] },
        { list => ContainerUtils.ListReplaceUnique(list, 2, 3), [1, 3] },
        { list => ContainerUtils.ListReplaceUnique(list, 7, 9), [1, 2, 3, 9] },
        { list => ContainerUtils.ListAddUnique(list, 3), [1, 2, 3] },
        { list => ContainerUtils.ListAddToTagIndex(list, 1, 9, 0), [1, 9, 3] },
        { list => ContainerUtils.ListAddToTagIndex(list, 5, 9, 0), [1, 2, 3, 0, 0, 9] },
    };

    [Theory, MemberData(nameof(Changes))]
    public void List_helpers_replace_insert_and_add_without_duplicates(Action<List<int>> change, int[] expected)
    {
        List<int> list = [1, 2, 3];
        change(list);
        Assert.Equal(expected, list);
    }

    [Fact]
    public void An_ordered_dictionary_keeps_the_insertion_order()
    {
        var map = new ContainerUtils.DictionaryOptimised_NormalType<string, string?>();
        // Adding "b" again returns false but still replaces its value, and "b" keeps its first
        // place.
        Assert.Equal((true, true, false), (map.Add("b", "1"), map.Add("a", null), map.Add("b", "2")));
        map["c"] = "3";
        map["d"] = "4";
        Assert.Equal("b=2 a= c=3 d=4", Line());
        Assert.Equal((true, false), (map.TryGetKey(3, out _), map.TryGetKey(4, out _)));
        // Trim drops "a", whose value is null. Index 1 is then "c", which leaves b and d.
        map.Trim();
        map.RemoveAt(1);
        Assert.Equal("b=2 d=4", Line());
        map.Remove((_, value) => value == "2");
        map.Remove("absent");
        Assert.Equal(("d=4", false, true), (Line(), map.ContainsKey("b"), map.ContainsValue("4")));

        string Line()
        {
            var parts = new List<string>();
            map.ForEach((key, value) => parts.Add($"{key}={value}"));
            return string.Join(' ', parts);
        }
    }

    [Fact]
    public void A_cached_object_is_refreshed_every_frame_or_when_invalid()
    {
        var folder = Directory.CreateTempSubdirectory("frames").FullName;
        using var game = new Game(new GameOptions { DataFolder = folder });
        int byFrame = 0, byCommand = 0;
        var isGood = true;
        var frames = new ContainerUtils.CacheDataByFrame<GameObject>(() => new GameObject($"{++byFrame}"));
        var commands = new ContainerUtils.CacheDataByCommand<GameObject>(() => new GameObject($"{++byCommand}"), () => isGood);
        // The frame cache has called its factory twice by the first read, then once per frame. The
        // command cache renews its object only in the second round, where isGood is false. The
        // inner loop reads twice to show that nothing is renewed within a frame.
        foreach (var expected in (string[])["2 1", "3 2", "4 2"])
        {
            for (var i = 0; i < 2; i++)
            {
                Assert.Equal(expected, $"{frames.GetCacheData()!.Name} {commands.GetCacheData()!.Name}");
                isGood = true;
            }
            game.Step();
            isGood = expected != "2 1";
        }
        frames.GetCacheData();
        frames.Release();
        Assert.Null(frames.GetCacheData());
        // The game is closed before its folder is deleted, so the using declaration disposes it a
        // second time.
        game.Dispose();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void An_alarm_carries_surplus_time_over_to_the_next_ring()
    {
        var rings = 0;
        var clock = new Clocks(1f, false, null, () => rings++);
        // The sums are 0.5, 1.0, 1.5, 0.75 and 3.25. Exactly 1 doesn't ring, the first ring
        // carries 0.5 over, and 3.25 rings once, not three times.
        Assert.Equal([false, false, true, false, true], new[] { 0.5f, 0.5f, 0.5f, 0.25f, 2.5f }.Select(clock.TimesUp));
        Assert.Equal((2, 3.25f), (rings, clock.lastInterval));
        clock.StopAlarm();
        Assert.False(clock.TimesUp(9));
        clock.SetAlarm();
        Assert.False(clock.TimesUp(1));
        clock.SetToEnd();
        // SetToEnd rings at once, and the alarm then stays silent even after 9 more units.
        Assert.Equal((3, false), (rings, clock.TimesUp(9)));
        Assert.Equal([true, true], new[] { 0.5f, 0.5f }.Select(new Clocks(0f).TimesUp));
    }
}
