using System.Text;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

[Collection("game")]
public sealed class SampleBundlesTests
{
    [Fact]
    public void The_sample_world_can_come_in_bundles()
    {
        HeadlessDevice.Use();
        using var world = new ResourcesWorld();
        Layers.Define("Hide", "Ignore Raycast", "Trigger", "TerrainMesh", "OnTerrainObjs", "TerrainBlock", "VFX", "UI", "UI3D");
        var files = SampleWorld.Build(BuiltSample.Sources, new(InBundles: true));
        world.Packaged(files);
        world.Data(AssetBundles.Catalogue, Encoding.UTF8.GetString(files[AssetBundles.Catalogue]));
        var manager = world.Start(GameLoadMode.BUNDLELOAD);

        // Materials belong to bundles of their own. A model whose material is missing would get a plain one.
        Assert.False(PackagedResources.Has("Prefabs/Monsters/Wolf"));
        var wolf = Assert.IsType<GameObject>(manager.SyncLoadAsset("Prefabs/Monsters/Wolf", ".prefab"));
        Assert.Same(manager.SyncLoadAsset("Materials/figure", ".mat"), wolf.GetInChildren<Renderer>(true)!.SharedMaterial);

        manager.LoadGlobalDependencyBundle();
        var kinds = new HashSet<ClassesType>();
        foreach (var entry in manager.DicFileClasses.Values.Where(entry => entry.m_type is not (ClassesType.GLOBAL_DEPENDENCY_ASSETS or ClassesType.LEVEL)))
        {
            kinds.Add(entry.m_type);
            Assert.True(manager.SyncLoadFileAssets(entry) != null, entry.m_originPath);
        }
        Assert.Superset(new HashSet<ClassesType> { ClassesType.CHARACTER_PREFAB, ClassesType.VFX_PREFAB, ClassesType.MATERIAL, ClassesType.TEXTURE, ClassesType.AUDIOCLIP }, kinds);

        foreach (var (level, isCopy) in (ReadOnlySpan<(string, bool)>)[("chuangjianjiemian02", true), ("City", false), ("Field", false)])
        {
            SceneLoader.Instance.SyncLoadSceneBundleInfo(level, isCopy);
            SceneLoader.Instance.LoadScene(level, false, true);
            world.Game.Step(0.02f);
            world.Game.Step(0.02f);
            Assert.Contains(Scenes.Roots(level), root => root.Name == "Ground" && root.Get<MeshFilter>()!.SharedMesh != null);
        }
    }
}
