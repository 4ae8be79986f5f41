/*
 * Checks which entries a cache sweep releases, using a strategy that calls everything old, and how
 * long the shared strategy lets an entry rest.
 */
using Common;
using Xunit;

namespace Mirad.Tests;

public sealed class CacheTests
{
    /// <summary>Everything that is not immortal is old.</summary>
    sealed class NoPatience : IGcGenerationStrategy, IGcSweepingStrategy
    {
        public int GetMaxGenerationCount() => 2;
        public bool NextGeneration(int gen, int lived) => true;
        public bool Collectable(int gen, int last) => true;
        public bool Sweepable() => true;
        public bool Sweepable(object? value) => true;
    }

    [Fact]
    public void A_sweep_drops_what_is_old_and_neither_immortal_nor_kept()
    {
        var released = new List<string>();
        var patience = new NoPatience();
        var cache = new DataCache<int, string>(-1, patience, patience, released.Add, value => value == "kept" ? DataCacheCollectableFlag.No : DataCacheCollectableFlag.Yes);
        Assert.True(cache.Add(1, "old") && cache.Add(2, "kept") && cache.Add(3, "immortal") && cache.Add(4, "removed"));
        // A key that is taken refuses a second value, and the first one stays, as the release of
        // "old" shows.
        Assert.False(cache.Add(1, "new"));
        cache.SetImmortal(3, true);
        cache.Remove(4);
        // A normal sweep takes only "old": 3 is immortal, 4 has already gone, and the callback
        // forbids collecting "kept". A sweep with true takes the immortal entry as well, but still
        // not "kept".
        Assert.Equal(1, cache.Sweep(false));
        Assert.Equal(1, cache.Sweep(true));
        Assert.Equal(["removed", "old", "immortal"], released);
        Assert.Equal("kept", cache.Get(2));
    }

    /// <summary>
    /// After 61 seconds generation 1 may be collected, while generation 2 still has to wait for its
    /// second minute.
    /// </summary>
    [Theory]
    [InlineData(1, 59_000, false)]
    [InlineData(1, 61_000, true)]
    [InlineData(2, 61_000, false)]
    public void Entries_rest_a_minute_for_each_generation(int generation, int idle, bool collectable) =>
        Assert.Equal(collectable, GcGenerationStrategy.sharedInstance.Collectable(generation, unchecked(GcGenerationStrategy.Now - idle)));
}
