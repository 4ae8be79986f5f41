/*
 * Checks the two caches and their timing strategies for which entries go, which stay and what the
 * callers are told. The sweep test swaps the clock for a strategy that finds entries expired at
 * once, so it never has to wait. The remaining tests use the real strategies, with idle times
 * computed back from their current tick.
 */
using Common;
using Xunit;

namespace Mirad.Tests;

public sealed class CacheTests
{
    /// <summary>Every entry that is not immortal counts as old at once.</summary>
    private sealed class NoPatience : IGcGenerationStrategy, IGcSweepingStrategy
    {
        public int GetMaxGenerationCount() => 2;
        public bool NextGeneration(int gen, int lived) => true;
        public bool Collectable(int gen, int last) => true;
        public bool Sweepable() => true;
        public bool Sweepable(object? value) => true;
    }

    [Fact]
    public void A_sweep_evicts_expired_entries_except_immortal_and_kept_ones()
    {
        var released = new List<string>();
        var patience = new NoPatience();
        var cache = new DataCache<int, string>(-1, patience, patience, released.Add, value => value == "kept" ? DataCacheCollectableFlag.No
            : DataCacheCollectableFlag.Yes);
        Assert.True(cache.Add(1, "old") && cache.Add(2, "kept") && cache.Add(3, "immortal") && cache.Add(4, "removed"));
        Assert.False(cache.Add(1, "new"));
        cache.SetImmortal(3, true);
        cache.Remove(4);
        Assert.Equal(1, cache.Sweep(false));
        Assert.Equal(1, cache.Sweep(true));
        // Remove reports to the callback as well, so "removed" comes first. Sweep(false) then
        // takes "old", and Sweep(true) takes the immortal entry too, while "kept" survives both
        // through its No flag.
        Assert.Equal(["removed", "old", "immortal"], released);
        Assert.Equal("kept", cache.Get(2));
    }

    /// <summary>
    /// Generation 1 expires between 59 and 61 seconds, and generation 2 outlasts 61. The
    /// subtraction is unchecked because a tick count may wrap.
    /// </summary>
    [Theory]
    [InlineData(1, 59_000, false)]
    [InlineData(1, 61_000, true)]
    [InlineData(2, 61_000, false)]
    public void Each_generation_expires_a_minute_later(int generation, int idle, bool collectable) =>
        Assert.Equal(collectable, GcGenerationStrategy.sharedInstance.Collectable(generation, unchecked(GcGenerationStrategy.Now - idle)));

    [Fact]
    public void A_mixed_cache_returns_matching_types_and_clears_by_predicate()
    {
        var cache = new DataCacheLit<string, string>();
        Assert.True(cache.Add("text", "a"));
        Assert.True(cache.Add("number", (object)5));
        Assert.Equal((true, "a"), (cache.TryGetValue("text", out var text), text));
        Assert.Equal((true, null), (cache.TryGetValue("number", out var number), number));
        Assert.False(cache.TryGetValue("absent", out var _));
        // The predicate says what to keep: true removes nothing, false removes both entries.
        Assert.Equal(0, cache.Clear((_, _, _) => true));
        Assert.Equal((2, 0), (cache.Clear((_, _, _) => false), cache.Count));
    }

    [Fact]
    public void Sweeps_are_rate_limited() =>
        Assert.Equal((false, true), (new GcSweepingStrategy(60_000).Sweepable(), new GcSweepingStrategy(60_000).Sweepable("anything")));
}
