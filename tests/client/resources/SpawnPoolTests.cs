/*
 * Covers SpawnPool and the PrefabPool it keeps for each template: reuse of instances, culling of
 * surplus ones, and removal of unused pools by age or by trim passes. Spawn creates the PrefabPool
 * on the first use of a template and reports it through the ref argument, on which the tests then
 * set limits. Time passes only through UpdateLiftTime, so no test has to wait.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

[Collection("game")]
public sealed class SpawnPoolTests
{
    private static readonly PrefabPool.Settings Few = new() { cullDespawned = true, cullAbove = 3, limitLiftTime = 1f };

    [Fact]
    public void Instances_are_reused_and_surplus_ones_destroyed()
    {
        using var world = new ResourcesWorld();
        var pool = new GameObject("Reuse").Add<SpawnPool>();
        var template = new GameObject("Prefabs/knight").Transform;
        PrefabPool? created = null;
        var first = pool.Spawn(template, ref created);
        Assert.Equal("Prefabs/knight", created!.prefabName);
        Assert.Same(created, pool.Despawn(first));
        // The first call returns the pool that took the instance back. A repeated one finds
        // nothing spawned and returns null.
        Assert.Null(pool.Despawn(first));
        Assert.False(first.GameObject.ActiveSelf);
        PrefabPool? none = null;
        Assert.Same(first, pool.Spawn(template, ref none));
        // The ref argument is set only when a new pool was created, and this template already had
        // one.
        Assert.Null(none);

        created.ApplySettings(Few);
        var more = Enumerable.Range(0, 5).Select(_ => pool.Spawn(template, ref none)).ToArray();
        foreach (var instance in more) pool.Despawn(instance);
        // The first instance is still in use, and five more made six. Despawning those five culls
        // down to cullAbove = 3 in total, which leaves one spawned and two idle.
        Assert.Equal((3, 1), (created.totalCount, created.spawnedCount));
    }

    [Fact]
    public void An_instance_despawned_twice_is_reused_only_once()
    {
        using var world = new ResourcesWorld();
        var pool = new GameObject("Twice").Add<SpawnPool>();
        var template = new GameObject("Prefabs/knight");
        var first = ResourcesManager.PostSpawnCall(template, null, null, pool)!;
        // The second despawn goes straight to the PrefabPool, past the check in SpawnPool. If it
        // queued the instance twice, both spawns below would return the same object.
        pool.Despawn(first)!.DespawnInstance(first);
        Assert.Same(first, ResourcesManager.PostSpawnCall(template, null, null, pool));
        Assert.NotSame(first, ResourcesManager.PostSpawnCall(template, null, null, pool));
    }

    [Fact]
    public void Unused_templates_expire()
    {
        using var world = new ResourcesWorld();
        var ended = new List<string>();
        var pool = new GameObject("Ageing").Add<SpawnPool>();
        var template = new GameObject("Prefabs/knight").Transform;
        PrefabPool? created = null;
        var instance = pool.Spawn(template, ref created);
        created!.ApplySettings(Few with { onPostDestroy = gone => ended.Add(gone.prefabName) });
        // Time spent with an instance in use does not count, so 5 passes without effect despite
        // the limit of 1. After the despawn, 0.8 is still below the limit, and 1.6 exceeds it.
        pool.UpdateLiftTime(5f, false);
        pool.Despawn(instance);
        pool.UpdateLiftTime(0.8f, false);
        Assert.Empty(ended);
        pool.UpdateLiftTime(0.8f, false);
        Assert.Equal(["Prefabs/knight"], ended);
        Assert.Null(pool.GetPrefabPool(template));
        PrefabPool? again = null;
        pool.Spawn(template, ref again);
        Assert.NotNull(again);
    }

    [Fact]
    public void An_unused_pool_is_removed_after_its_number_of_trim_passes()
    {
        using var world = new ResourcesWorld();
        var pool = new GameObject("Trimming").Add<SpawnPool>();
        PrefabPool? created = null;
        pool.Despawn(pool.Spawn(new GameObject("a").Transform, ref created));
        created!.ApplySettings(Few);
        // With a value of 2, the first trim pass removes nothing and the second removes the pool.
        // The return value is the number of pools removed.
        created.LifeTrimTimes = 2;
        Assert.Equal(0, pool.TrimUnusedPools());
        Assert.Equal(1, pool.TrimUnusedPools());
    }
}
