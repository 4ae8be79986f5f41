/*
 * Takes one pooled model through its whole life: loaded by path, unloaded into a hidden state,
 * handed out again as the same object, and removed from the pool some time after its last release.
 * The resources must be started and the root, pool, settings and optimize managers created before
 * the first load. They are torn down in the finally block, so a failed assertion leaves none of
 * them to the next test.
 */
using Common;
using Mirad.Engine;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

[Collection("game")]
public sealed class ModelPoolTests
{
    [Fact]
    public void A_despawned_model_is_hidden_and_reused()
    {
        using var world = new ResourcesWorld();
        world.Packaged("resources/Prefabs/Players/knight.tree.xml", "<Node name=\"knight\"><Node name=\"head\"/></Node>");
        world.Start(GameLoadMode.RESOURCESLOAD);
        Root.Initialize();
        GameObjectPoolManager.Create();
        PoolSettingManager.Create();
        OptimizeManager.Create();
        GameObjectPoolManager.Instance.CreatePool("Scene");
        try
        {
            var holder = GameAssetsLoader.LoadModelFromFile("Prefabs/Players/knight");
            Assert.Equal(LayerUtils.RemotePlayer, holder.go!.Layer);
            var model = holder.transform;
            var templates = GameAssetsLoader.Unload(ref model, false);
            Assert.Null(model);
            Assert.Equal("Prefabs/Players/knight", templates!.prefabName);
            // Unloading leaves the object active. It is hidden by the Hide layer, which reaches
            // the child too, and by its position at x = -1000.
            Assert.Equal((true, LayerUtils.Hide, -1000f),
                (holder.go.ActiveSelf, holder.go.Transform.Child(0).GameObject.Layer, holder.go.Transform.Position.x));

            ResHolder? later = null;
            var again = GameAssetsLoader.LoadResHolderFromFileAsync("Prefabs/Players/knight", made => later = made);
            Assert.Same(holder.go, again.go);
            Assert.Same(again.go, later!.Value.go);
            Assert.True(GameAssetsLoader.LoadModelFromFile("Prefabs/Players/nobody").IsNull());

            GameAssetsLoader.Release(again.transform);
            // 200 updates of 0.5 add up to 100, enough for the released model to leave the pool.
            for (var i = 0; i < 200; i++) GameObjectPoolManager.Instance.Update(0.5f);
            Assert.False(AssetsLoader.IsInPool("Prefabs/Players/knight", GameAssetsLoader.ModelPool, -1));
        }
        finally
        {
            PoolSettingManager.Destroy();
            GameObjectPoolManager.Destroy();
            OptimizeManager.Destroy();
            Root.UnInitialize();
        }
    }
}
