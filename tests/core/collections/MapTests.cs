/*
 * Pins down the behaviour of the project's generic dictionary, used through the alias Names. The
 * tests cover the order of its slots, the ways of walking through it and the errors it raises.
 * Enumerators refuse to go on after a change, whereas ForEach and cursors carry on, so code that
 * alters the map during a walk depends on the latter two.
 */
using System.Collections;
using Xunit;
using Names = Common.Collections.Generic.Dictionary<string, int>;
using Op = Common.Collections.Generic.CollectionsIterationOp;

namespace Mirad.Tests;

public sealed class MapTests
{
    /// <summary>
    /// The value is the count before the insertion, so the keys get 0, 1, 2 and so on in order.
    /// </summary>
    private static Names Map(params string[] keys)
    {
        var map = new Names();
        foreach (var key in keys) map.Add(key, map.Count);
        return map;
    }

    [Fact]
    public void New_entries_reuse_the_slots_of_removed_ones()
    {
        // E takes slot 2, which was freed last, and F takes slot 1. Overwriting "A" leaves it in
        // place. Clear must also forget the free slots, or G could land in a stale one.
        var map = Map("A", "B", "C", "D");
        map.Remove("B");
        map.Remove("C");
        map.Add("E", 10);
        map["F"] = 11;
        map["A"] = 12;
        Assert.Equal(["A", "F", "E", "D"], map.Keys);
        Assert.Equal([12, 11, 10, 3], map.Values);
        map.Clear();
        map.Add("G", 1);
        Assert.Equal(["G"], map.Keys);
    }

    [Fact]
    public void An_enumerator_fails_after_every_change_and_only_then()
    {
        // Overwriting an existing value counts as a change too, although the number of entries
        // stays the same.
        foreach (var change in new Action<Names>[] { m => m.Add("x", 1), m => m["A"] = 0, m => m.Remove("B"), m => m.Clear() })
        {
            var map = Map("A", "B");
            var steps = map.GetEnumerator();
            // A removal that finds nothing must leave the enumerator valid, so the MoveNext after
            // it still succeeds.
            Assert.False(map.Remove("absent"));
            Assert.True(steps.MoveNext());
            change(map);
            Assert.Equal("out of sync", Assert.Throws<InvalidOperationException>(() => steps.MoveNext()).Message);
        }
        IEnumerator untyped = Map("A").GetEnumerator();
        Assert.Equal("Current is not valid", Assert.Throws<InvalidOperationException>(() => untyped.Current).Message);
        Assert.True(untyped.MoveNext());
        Assert.Equal(new KeyValuePair<string, int>("A", 0), untyped.Current);
        Assert.False(untyped.MoveNext());
        // Current is invalid past the end just as it is before the first step.
        Assert.Throws<InvalidOperationException>(() => untyped.Current);
        ((IDisposable)untyped).Dispose();
        Assert.Throws<ObjectDisposedException>(() => untyped.MoveNext());
    }

    [Fact]
    public void Iteration_continues_while_the_map_changes()
    {
        var map = Map("A", "B", "C");
        var seen = new List<string>();
        map.ForEach((key, _) =>
        {
            seen.Add(key);
            if (key == "A")
            {
                // D takes the slot freed by B and is visited before C. E gets a new slot behind C
                // and is still reached, so the end of the walk isn't fixed at the start.
                map.Remove("B");
                map.Add("D", 1);
                map.Add("E", 1);
            }
        });
        Assert.Equal(["A", "D", "C", "E"], seen);

        seen.Clear();
        for (var cursor = map.Begin(); cursor; cursor.Next())
        {
            seen.Add(cursor.Key!);
            map.Remove(cursor.Key!);
            // The cursor keeps its position when its entry is removed. Key becomes null, but Next
            // still finds the following entry.
            Assert.Null(cursor.Key);
        }
        Assert.Equal(["A", "D", "C", "E"], seen);
        Assert.True(map.Begin() == map.End());
        Assert.False(map.Begin());
    }

    [Fact]
    public void An_iteration_can_stop_early_with_a_result()
    {
        var calls = 0;
        var map = Map("A", "B", "C");
        // The first argument is handed to every call as mark. A gives Continue, B gives Break with
        // "B!", and C isn't visited. An empty map returns the fallback "none".
        Assert.Equal("B!", map.DoIteration("!", (mark, key, _) =>
        {
            calls++;
            return (key == "B" ? Op.Break : Op.Continue, key + mark);
        }, "none"));
        Assert.Equal(2, calls);
        Assert.Equal("none", new Names().DoIteration((key, _) => (Op.Break, key), "none"));
    }

    [Fact]
    public void Invalid_calls_throw_and_change_nothing()
    {
        var map = Map("A");
        Assert.Equal("An element with the same key already exists in the dictionary.",
            Assert.Throws<ArgumentException>(() => map.Add("A", 5)).Message);
        Assert.Throws<KeyNotFoundException>(() => map["B"]);
        foreach (var call in new Action[] { () => map.Add(null!, 1), () => map[null!] = 1, () => map.TryGetValue(null!, out _),
            () => map.Remove(null!) })
            Assert.Equal("key", Assert.Throws<ArgumentNullException>(call).ParamName);
        Assert.Equal("capacity", Assert.Throws<ArgumentOutOfRangeException>(() => new Names(-1)).ParamName);
        // Index 2 is the array's length and leaves no room for the one key. Index 3 lies beyond
        // the length and has its own message.
        Assert.Equal("Destination array cannot hold the requested elements!",
            Assert.Throws<ArgumentException>(() => map.CopyKeysTo(new string[2], 2)).Message);
        Assert.Equal("index larger than largest valid index of array",
            Assert.Throws<ArgumentException>(() => map.CopyKeysTo(new string[2], 3)).Message);
        Assert.Throws<NotSupportedException>(() => ((ICollection<string>)map.Keys).Clear());
        // The failed Add with 5 must not have overwritten the value 0.
        Assert.Equal(0, map["A"]);
    }

    [Fact]
    public void The_untyped_interface_checks_its_arguments()
    {
        IDictionary map = Map("A");
        map["B"] = 2;
        // Reading with a key of the wrong type gives null, as for an absent key, and Remove
        // ignores such a key. Writing with a wrong key or value type throws.
        Assert.Equal((2, null, null), (map["B"], map[3], map["absent"]));
        Assert.StartsWith("not of type: System.Int32", Assert.Throws<ArgumentException>(() => map["C"] = "text").Message);
        Assert.StartsWith("not of type: System.String", Assert.Throws<ArgumentException>(() => map.Add(1, 1)).Message);
        var entries = new DictionaryEntry[3];
        map.CopyTo(entries, 1);
        Assert.Equal("B", entries[2].Key);
        Assert.Throws<ArgumentException>(() => map.CopyTo(new int[2], 0));
        map.Remove(7);
        Assert.Equal(2, map.Count);
    }
}
