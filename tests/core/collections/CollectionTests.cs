/*
 * Compares the project's own set, hash table, map and native array with worked results or with the
 * runtime's collections. Fixed seeds make the random comparisons repeatable. Serialisation tests
 * write a container into a NamedValues record, build a second one from that record and, except for
 * the synchronized table, call OnDeserialization before using it. Several expected sequences
 * depend on slot order, so a change to how slots are reused or probed shows up here.
 */
using System.Collections;
using System.Runtime.Serialization;
using Common.Collections;
using Xunit;
using Numbers = Common.Collections.Generic.HashSet<int>;
using Table = Common.Collections.Hashtable;
using Words = Common.Collections.Generic.HashSet<string?>;

namespace Mirad.Tests;

public sealed class CollectionTests
{
    [Fact]
    public void A_set_reuses_free_slots_and_compacts()
    {
        // A to D fill slots 0 to 3. The slot freed last is reused first, so E takes C's slot 2 and
        // null takes B's slot 1. TrimExcess later closes the gap left by A, which is why F lands
        // at the end and not at the front.
        var set = new Words(["A", "B", "C", "D"]);
        Assert.False(set.Add("A"));
        set.Remove("B");
        set.Remove("C");
        Assert.True(set.Add("E") && set.Add(null));
        Assert.Equal(["A", null, "E", "D"], set.ToArray());
        Assert.True(set.Contains(null) && set.Remove("A"));
        set.TrimExcess();
        set.Add("F");
        Assert.Equal([null, "E", "D", "F"], set.ToArray());
        Assert.True(set.Remove("F") && set.Contains("D"));
    }

    [Fact]
    public void ForEach_is_limited_to_the_current_number_of_elements()
    {
        var set = new Words(["A", "B", "C"]);
        var seen = new List<string?>();
        // The bound is the live count, not the one at the start. After A two elements remain and
        // one was visited, so B follows. After B one remains and two were visited, so C is never
        // reached.
        set.ForEach(element =>
        {
            seen.Add(element);
            set.Remove(element);
        });
        Assert.Equal(["A", "B"], seen);

        IEnumerator steps = set.GetEnumerator();
        Assert.Throws<InvalidOperationException>(() => steps.Current);
        set.Add("D");
        Assert.Equal("InvalidOperation_EnumFailedVersion", Assert.Throws<InvalidOperationException>(() => steps.MoveNext()).Message);
    }

    // The expected results come from the runtime's own set.
    [Fact]
    public void Set_relations_match_those_of_the_runtimes_set()
    {
        // Arrays hold 0 to 4 numbers from 0 to 3, so empty inputs, duplicates and overlaps are
        // frequent. Even rounds pass a plain array and odd rounds a set of the type under test,
        // which covers both kinds of argument.
        var random = new Random(3);
        for (var round = 0; round < 2000; round++)
        {
            var own = Some();
            IEnumerable<int> other = round % 2 == 0 ? Some() : new Numbers(Some());
            Numbers set = new(own);
            HashSet<int> judge = [.. own];
            Assert.Equal(judge.IsSubsetOf(other), set.IsSubsetOf(other));
            Assert.Equal(judge.IsProperSubsetOf(other), set.IsProperSubsetOf(other));
            Assert.Equal(judge.IsSupersetOf(other), set.IsSupersetOf(other));
            Assert.Equal(judge.IsProperSupersetOf(other), set.IsProperSupersetOf(other));
            Assert.Equal(judge.Overlaps(other), set.Overlaps(other));
            Assert.Equal(judge.SetEquals(other), set.SetEquals(other));
            AfterChange(s => s.UnionWith(other));
            AfterChange(s => s.IntersectWith(other));
            AfterChange(s => s.ExceptWith(other));
            AfterChange(s => s.SymmetricExceptWith(other));
            // Here the set is its own argument, so it is changed while being read. The result must
            // be empty.
            AfterChange(s => s.SymmetricExceptWith(s));

            void AfterChange(Action<ISet<int>> change)
            {
                // Both sets are rebuilt from the same array for each operation, so one change
                // can't affect the next. The results are sorted because the two types may
                // enumerate in different orders.
                Numbers changed = new(own);
                HashSet<int> expected = [.. own];
                change(changed);
                change(expected);
                Assert.Equal(expected.Order(), changed.ToArray().Order());
            }
        }

        int[] Some() => [.. Enumerable.Range(0, random.Next(5)).Select(_ => random.Next(4))];
    }

    [Fact]
    public void Sets_are_compared_by_their_elements()
    {
        var comparer = Numbers.CreateSetComparer();
        Assert.True(comparer.Equals(new([1, 2]), new([2, 1])));
        Assert.Equal(comparer.GetHashCode(new([1, 2])), comparer.GetHashCode(new([2, 1])));
        Assert.False(comparer.Equals(new([1]), new([2, 1])) || comparer.Equals(null, new()));
    }

    /// <summary>
    /// Equals is not overridden, so keys stay distinct by reference even when their hashes are
    /// equal.
    /// </summary>
    private sealed class Key(int hash)
    {
        public override int GetHashCode() => hash;
    }

    [Fact]
    public void Keys_that_collide_stay_reachable()
    {
        var table = new Table();
        // Six keys share hash 3 and compete for the same places. Removing the second and fifth
        // must not cut the search path to the sixth. Adding the second again gives 6 - 2 + 1 = 5
        // entries.
        var keys = Enumerable.Range(0, 6).Select(_ => new Key(3)).ToArray();
        foreach (var key in keys) table.Add(key, key);
        table.Remove(keys[1]);
        table.Remove(keys[4]);
        Assert.Equal((keys[5], null), (table[keys[5]], table[keys[1]]));
        table[keys[1]] = "again";
        Assert.Equal(("again", keys[5], 5), (table[keys[1]], table[keys[5]], table.Count));
    }

    [Fact]
    public void A_hash_table_behaves_like_the_runtimes_dictionary()
    {
        var random = new Random(4);
        var table = new Table();
        var judge = new Dictionary<int, int>();
        for (var i = 0; i < 20_000; i++)
        {
            // With 700 possible keys and two removals in five steps, keys are often removed, added
            // again and overwritten, so the table has to cope with many abandoned places.
            var key = random.Next(700);
            if (random.Next(5) < 2)
            {
                table.Remove(key);
                judge.Remove(key);
            }
            else
                table[key] = judge[key] = i;
            Assert.Equal(judge.Count, table.Count);
        }
        foreach (DictionaryEntry entry in table) Assert.Equal(judge[(int)entry.Key], entry.Value);
        Assert.Equal(judge.Keys.Order(), table.Keys.Cast<int>().Order());
        Assert.Equal(judge.Count, ((Table)table.Clone()).Values.Count);
    }

    [Fact]
    public void A_hash_table_iterates_by_slot_and_grows_before_it_is_full()
    {
        var table = new Table();
        // 12 and 1 both leave remainder 1 when divided by 11, so they collide. 1 is added last,
        // finds both of its earlier places taken and ends up between 3 and 10.
        foreach (var key in new[] { 10, 3, 12, 1 }) table.Add(key, null);
        // Of 11 places. 12 lies in the first that 1 could have taken, and 3 in the second.
        Assert.Equal([12, 3, 1, 10], table.Keys.Cast<int>());
        // The result isn't simply the next prime, as 25 gives 37 and not 29. It can also be below
        // the argument: 13845164 gives 13845163.
        Assert.Equal((37, 13845163, 13845163), (Table.ToPrime(25), Table.ToPrime(13845163), Table.ToPrime(13845164)));
        Assert.Equal([2, 3, 5, 7, 11, 13], Enumerable.Range(2, 13).Where(Table.TestPrime));
        var steps = table.GetEnumerator();
        Assert.Throws<InvalidOperationException>(() => steps.Key);
        table.Clear();
        Assert.Equal("Hashtable.Enumerator: snapshot out of sync.", Assert.Throws<InvalidOperationException>(() => steps.MoveNext()).Message);
        Assert.StartsWith("Key duplication when adding: 5", Assert.Throws<ArgumentException>(() => new Table { { 5, 1 }, { 5, 2 } }).Message);
        // The table was cleared above, so there is nothing to copy, yet a start index equal to the
        // array's length is still refused.
        Assert.Equal("arrayIndex is equal to or greater than array.Length",
            Assert.Throws<ArgumentException>(() => table.CopyTo(new object[2], 2)).Message);
    }

    // The comparer travels too: without it the rebuilt container would find nothing.
    [Fact]
    public void Collections_survive_serialisation()
    {
        var map = new Common.Collections.Generic.Dictionary<string, int>(StringComparer.OrdinalIgnoreCase) { ["A"] = 1, ["B"] = 2, ["C"] = 3 };
        // Removing A leaves a free slot that D then takes, so the record is made from a map whose
        // slot order differs from the order of insertion.
        map.Remove("A");
        map["D"] = 4;
        var mapRecord = new NamedValues();
        map.GetObjectData(mapRecord);
        var sameMap = new Common.Collections.Generic.Dictionary<string, int>(mapRecord);
        sameMap.OnDeserialization();
        // The second call must do nothing: the entries may be neither added twice nor lost.
        sameMap.OnDeserialization();
        Assert.Equal(map.ToArray(), sameMap.ToArray());
        Assert.Equal(3, sameMap["c"]);

        var set = new Words(["a", null, "b"], StringComparer.OrdinalIgnoreCase!);
        var setRecord = new NamedValues();
        set.GetObjectData(setRecord);
        var sameSet = new Words(setRecord);
        sameSet.OnDeserialization();
        Assert.Equal(["a", null, "b"], sameSet.ToArray());
        // "B" counts as a duplicate of "b" only if the comparer that ignores case was restored.
        Assert.False(sameSet.Add("B"));

        // Without comparer of its own a table hashes with one function and compares with another.
        var table = new Table(key => ((string)key).Length, StringComparer.OrdinalIgnoreCase) { { "one", 1 }, { "two", 2 }, { "three", 3 } };
        var tableRecord = new NamedValues();
        Table.Synchronized(table).GetObjectData(tableRecord);
        // The synchronized form can be read straight after construction, without a call to
        // OnDeserialization.
        Assert.Equal(2, new Table.SyncHashtable(tableRecord)["TWO"]);
        tableRecord = new();
        table.GetObjectData(tableRecord);
        var sameTable = new Table(tableRecord);
        sameTable.OnDeserialization();
        // The hash is the length of the key, so "six" collides with "one" and "two". It yields
        // null because the comparer tells them apart.
        Assert.Equal((1, 2, 3, null, 3), (sameTable["ONE"], sameTable["Two"], sameTable["three"], sameTable["six"], sameTable.Count));
    }

    [Fact]
    public void Incomplete_serialised_data_is_rejected()
    {
        var record = new NamedValues();
        record.Add("Capacity", 3);
        // Construction and OnDeserialization both run inside the lambda, so the test accepts the
        // error from either step.
        Assert.Equal("Serialization_MissingKeys", Assert.Throws<SerializationException>(() => new Words(record).OnDeserialization()).Message);
        record.Add("Keys", new object[] { 1, 2 });
        record.Add("Values", new object?[] { 1 });
        Assert.Equal("Keys and values of uneven size", Assert.Throws<SerializationException>(() => new Table(record).OnDeserialization()).Message);
    }

    [Fact]
    public void Several_threads_write_to_a_synchronized_table()
    {
        var table = Table.Synchronized(new());
        Parallel.For(0, 8, thread =>
        {
            for (var i = 0; i < 2000; i++)
            {
                // The keys i * 8 + thread never coincide, so Add meets no duplicate, and 8 * 2000
                // makes 16,000. Reading back at once checks lookups while other iterations may be
                // adding entries.
                table.Add(i * 8 + thread, thread);
                Assert.Equal(thread, table[i * 8 + thread]);
            }
        });
        Assert.Equal(16_000, table.Count);
    }

    [Fact]
    public void Native_arrays_are_contiguous()
    {
        using var numbers = new UnmanagedArray<int>(4);
        for (var i = 0; i < 4; i++) numbers[i] = i;
        // Four bytes are copied from offset 1 of the source into element 2. The bytes 1, 2, 3, 4
        // read as 0x04030201 on a little-endian machine, and there byte 12 is the low byte of
        // element 3.
        numbers.Copy([9, 1, 2, 3, 4, 9], 1, 2, 4);
        Assert.Equal([0, 1, 0x04030201, 3], numbers.GetElements());
        unsafe
        {
            Assert.Equal(3, ((byte*)numbers.Header)[12]);
        }
        using var bytes = new UnmanagedArray<byte>(2) { [0] = 2 };
        bytes.SetBool(true, 1);
        // Element 0 holds 2 and still reads as false, so a value other than zero isn't enough for
        // true. SetBool stores true as 1.
        Assert.Equal((false, true, (byte)1), (bytes.GetBool(0), bytes.GetBool(1), bytes[1]));

        // The sequence is taken before Dispose but read after it. It turns out empty, so it
        // follows the array's state and is no snapshot. Dispose must also bear being called again,
        // here and by the using declaration.
        var elements = numbers.GetElements();
        numbers.Dispose();
        numbers.Dispose();
        Assert.Equal((0, 0), ((int)numbers.Header, numbers.Count));
        Assert.Empty(elements);
        Assert.Equal("index of UnmanagedArray is out of range", Assert.Throws<IndexOutOfRangeException>(() => numbers[0]).Message);
        Assert.Throws<IndexOutOfRangeException>(() => bytes[-1]);
    }
}
