/*
 * Checks pools that lend and take back lists, objects, byte arrays and paths, and a singleton base
 * class. The tests borrow, return and borrow again, and compare references to tell a reused object
 * from a new one. ListPool, SimplePool, Manager and the log event are static, so what a test
 * leaves in them outlives it. The other pools are created inside each test.
 */
using Common;
using Mirad.Engine;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

[Collection("Process-wide state")]
public class PoolTests
{
    [Fact]
    public void A_pooled_list_is_cleared_and_never_used_twice()
    {
        var errors = new List<string>();
        // Kept in a variable so that the finally block removes the same delegate.
        Log.Listener listener = (text, _, _) => errors.Add(text);
        Log.MessageAnyThread += listener;
        try
        {
            var first = ListPool<Guid>.Get();
            var second = ListPool<Guid>.Get();
            first.AddRange(new Guid[100]);
            ListPool<Guid>.Release(first);
            ListPool<Guid>.Release(second);
            ListPool<Guid>.Release(first);
            // The repeated release of first is refused with a logged error, so the pool holds
            // first, then second. It lends the last one returned: second, first, and then a new
            // list.
            Assert.Equal(["Internal error. Trying to destroy object that is already released to pool."], errors);
            Assert.Same(second, ListPool<Guid>.Get());
            Assert.Same(first, ListPool<Guid>.Get());
            Assert.NotSame(first, ListPool<Guid>.Get());
            Assert.Empty(first);
            Assert.True(first.Capacity >= 100);
        }
        finally
        {
            Log.MessageAnyThread -= listener;
        }
    }

    private sealed class Pooled { public string Log = ""; }

    [Fact]
    public void A_simple_pool_runs_its_hooks_and_the_sweeper_empties_it()
    {
        SimplePool<Pooled>.CtorFunc = o => o!.Log += "out ";
        SimplePool<Pooled>.DtorFunc = o => o.Log += "in ";
        SimplePool<Pooled>.ReleaseFunc = o => o.Log += "gone ";
        SimplePool<Pooled>.ElementSizeFunc = _ => 10;
        var pool = SimplePool<Pooled>.sharedInstance;
        pool.Preload(2);
        var lent = pool.Allocate();
        var seen = lent!;
        pool.Free(ref lent);
        Assert.Null(lent);
        // Preload ran no hook on this object, as its log starts with Allocate's "out ". Both
        // preloaded objects are in the pool again, hence 2 * 10 = 20.
        Assert.Equal(("out in ", 20), (seen.Log, pool.GetTotalSize()));
        // Free sets the caller's variable to null, so a copy of the reference is needed to return
        // the object twice. The refused call adds no second "in " to the log.
        Assert.Throws<InvalidOperationException>(() => { var again = seen; pool.Free(ref again!); });
        SimplePoolSweeper.Sweep();
        Assert.Equal(("out in gone ", 0), (seen.Log, pool.GetTotalSize()));
    }

    /// <summary>
    /// Lengths are rounded up to a power of two, except that 0 stays 0 and 1 gives 4.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 4)]
    [InlineData(5, 8)]
    [InlineData(12, 16)]
    [InlineData(100, 128)]
    [InlineData(65_535, 65_536)]
    [InlineData(65_537, 131_072)]
    public void A_block_has_the_next_power_of_two(int size, int length)
    {
        var pool = new BlockPool();
        var block = pool.Allocate(size);
        Assert.Equal(length, block!.Length);
        var same = block;
        Assert.True(pool.Free(ref block));
        Assert.Null(block);
        Assert.Same(same, pool.Allocate(size));
    }

    [Fact]
    public void Blocks_are_counted_refused_and_trimmed()
    {
        var pool = new BlockPool();
        // The class for 48 is rounded up to 64 and so serves the requests for 64. It holds four
        // blocks and may not grow, which makes the fifth request null.
        var fixedClass = pool.AddPool(48, 4, false);
        var blocks = Enumerable.Range(0, 5).Select(_ => pool.Allocate(64)).ToArray();
        Assert.Equal([64, 64, 64, 64], blocks.Take(4).Select(block => block!.Length));
        Assert.Null(blocks[4]);
        Assert.Equal((4, 0), (fixedClass.allocatedCount, fixedClass.freeCount));
        // No block has length 300, so the array is refused with false, while a block returned
        // twice throws.
        var stranger = new byte[300];
        Assert.False(pool.Free(ref stranger));
        var first = blocks[0]!;
        Assert.True(pool.Free(ref blocks[0]));
        Assert.Throws<InvalidOperationException>(() => fixedClass.Free(first));

        var many = Enumerable.Range(0, 100).Select(_ => pool.Allocate(512)).ToArray();
        // Free needs a reference to the array element, which it sets to null.
        foreach (ref var block in many.AsSpan()) pool.Free(ref block);
        Assert.Equal(100, pool.TryGet(512)!.freeCount);
        // The class for 512 was created on demand; a sweep leaves 8 of its 100 free blocks.
        pool.Sweep();
        Assert.Equal(8, pool.TryGet(512)!.freeCount);
    }

    private sealed class Manager : Singleton<Manager>
    {
        public static string Calls = "";
        public override void Initialize() => Calls += "+";
        public override void Uninitialize() => Calls += "-";
    }

    /// <summary>
    /// A second Create or Destroy in a row does nothing, so the six calls after the first Destroy
    /// log only "+-+-".
    /// </summary>
    [Fact]
    public void A_singleton_is_initialised_once_by_each_create()
    {
        Manager.Destroy();
        Manager.Create();
        var first = Manager.Instance;
        Manager.Create();
        Manager.Destroy();
        Manager.Destroy();
        Manager.Create();
        Assert.NotSame(first, Manager.Instance);
        Manager.Destroy();
        Assert.Equal("+-+-", Manager.Calls);
    }

    [Fact]
    public void Byte_arrays_are_pooled_by_size()
    {
        var pool = new EasyBytePoolHolder();
        var lent = Enumerable.Range(0, 7).Select(_ => pool.GetByteArrayData(100)!).ToList();
        Assert.All(lent, array => Assert.Equal(128, array.Length));
        Assert.Equal(7, lent.Distinct().Count());
        Assert.Equal(64, pool.GetByteArrayData(64)!.Length);
        // Only the size is given back, so the pool itself has to remember which arrays it lent. A
        // request for 65 then gets one of them, as it also rounds up to 128.
        foreach (var _ in lent) pool.GiveBackByteArrayData(128);
        Assert.Contains(pool.GetByteArrayData(65), lent);
    }

    [Fact]
    public void Paths_beyond_the_initial_number_are_freed_by_a_sweep()
    {
        var pool = new Path2dSubPool(4, 2, true);
        var paths = Enumerable.Range(0, 5).Select(_ => pool.Allocate()!).ToList();
        foreach (var path in paths) pool.Free(path);
        Assert.Equal(5, pool.freeCount);
        pool.Sweep();
        // The count is read before Allocate takes a path, as tuple elements are evaluated from
        // left to right.
        Assert.Equal((2, 0), (pool.freeCount, pool.Allocate()!.Count));
        var swept = false;
        pool.sweeper = () => swept = true;
        pool.Sweep();
        Assert.True(swept);
        Assert.Null(new Path2dSubPool(4, 0, false).Allocate());
    }
}
