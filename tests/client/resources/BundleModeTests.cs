/*
 * Runs the resource manager in bundle mode against a small catalogue and a handful of bundles that
 * Start writes into a ResourcesWorld. The tests load assets at once or over several frames, then
 * look at the open bundle records, the callback answers and the logged errors to see when bundles
 * open, stay open and close. A test that needs a damaged bundle overwrites its file after Start,
 * before the first load reads it. The last two tests leave the manager out and read the catalogue
 * text directly with AssetCatalogue.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

[Collection("game")]
public sealed class BundleModeTests
{
    // Two models that share a bundle, a variant of one of them, and one whose bundle is missing.
    private const string Catalogue = """
        5
        -
        -
        GLOBAL_DEPENDENCY_ASSETS
        1
        Shared/stone.bundle
        0
        False
        -
        CHARACTER_PREFAB
        2
        12
        Assets/Resources/Prefabs/Players/
        -
        knight.prefab
        1
        1
        False
        -
        CHARACTER_PREFAB
        3
        13
        Assets/Resources/Prefabs/Players/
        -
        mage.prefab
        1
        1
        True
        -
        CHARACTER_PREFAB
        4
        14
        Assets/Resources/Language/EN_US/Prefabs/Players/
        -
        mage.prefab
        0
        False
        -
        CHARACTER_PREFAB
        5
        15
        Assets/Resources/Prefabs/Players/
        -
        ghost.prefab
        0
        False
        """;

    /// <summary>
    /// Writes the catalogue and the bundles before the manager starts. No 15.bundle is written, so
    /// ghost is a known asset whose bundle cannot be opened.
    /// </summary>
    private static ResourcesManager Start(ResourcesWorld world)
    {
        // After the count and a dash, an entry has its kind, file code, assets code, folder, a
        // dash, file name, number of dependencies, their file codes and a True or False. The first
        // entry differs: it gives a bundle path instead of the assets code, folder and name.
        // Knight thus has file code 2, lives in 12.bundle and depends on file code 1.
        world.Data("ClassesResources.bin", Catalogue);
        world.Bundle("Shared/stone.bundle", ("stone.txt", "grey"));
        world.Bundle("Assets/Resources/Prefabs/Players/12.bundle", ("knight.tree.xml", "<Node name=\"knight\"/>"));
        world.Bundle("Assets/Resources/Prefabs/Players/13.bundle", ("mage.tree.xml", "<Node name=\"mage\"/>"));
        world.Bundle("Assets/Resources/Language/EN_US/Prefabs/Players/14.bundle", ("mage.tree.xml", "<Node name=\"wizard\"/>"));
        return world.Start(GameLoadMode.BUNDLELOAD, "ZH_CN");
    }

    [Fact]
    public void A_bundle_stays_open_while_an_asset_is_read_from_it()
    {
        using var world = new ResourcesWorld();
        var manager = Start(world);
        EngineObject? knight = null;
        manager.AsyncLoadAsset("Prefabs/Players/knight", ".prefab", (asset, _) => knight = asset);
        // Stops in the gap between two stages: the bundle's record exists, but the asset has not
        // been read out of it yet.
        world.StepUntil(() => manager.AssetsBundleInfos.Any(record => record.fileClasses!.m_assetsCode == 12));
        Assert.Null(knight);
        // Another map loads.
        manager.ReleaseAssetsBundleInfos(true);
        // The release skips the record because the pending read still needs it. Once knight has
        // arrived, the same call below does remove it.
        Assert.Contains(manager.AssetsBundleInfos, record => record.fileClasses!.m_assetsCode == 12);
        world.StepUntil(() => knight != null);
        manager.ReleaseAssetsBundleInfos(true);
        Assert.DoesNotContain(manager.AssetsBundleInfos, record => record.fileClasses?.m_assetsCode == 12);
    }

    [Fact]
    public void An_asset_opens_its_bundle_and_the_dependencies()
    {
        using var world = new ResourcesWorld();
        var manager = Start(world);
        var knight = manager.SyncLoadAsset("Prefabs/Players/knight", ".prefab", out var entry);
        Assert.Equal("knight", knight!.Name);
        // The dependency with file code 1 is recorded before knight's own bundle, code 2.
        Assert.Equal([1u, 2u], manager.AssetsBundleInfos.Select(record => record.fileClasses!.m_fileCode));
        Assert.Same(knight, manager.SyncLoadAsset("Prefabs/Players/knight", ".prefab"));

        // The extra reference is what saves knight's bundle from the release that follows. When it
        // is taken back, the next release closes that bundle.
        manager.UpdateBundleReferenceCount(entry, 1, true);
        manager.ReleaseImmediatelyUnloadBundle(true);
        Assert.Equal(2, manager.AssetsBundleInfosCount);
        manager.UpdateBundleReferenceCount(entry, -1, true);
        manager.ReleaseImmediatelyUnloadBundle(true);
        // What everybody depends on stays.
        Assert.Equal([1u], manager.AssetsBundleInfos.Select(record => record.fileClasses!.m_fileCode));
        Assert.Null(manager.SyncLoadAsset("Prefabs/Players/ghost", ".prefab"));
    }

    [Fact]
    public void Asynchronous_loads_call_back_even_if_the_bundle_is_missing_or_damaged()
    {
        using var world = new ResourcesWorld();
        var manager = Start(world);
        var answers = new List<string>();
        void Load(string name) =>
            manager.AsyncLoadAsset("Prefabs/Players/" + name, ".prefab", (asset, _) => answers.Add(asset == null ? "nothing" : asset.Name));
        // Replaces the good bundle with text that is no archive, so mage has a file to open but
        // fails on its content.
        world.Data("Assets/Resources/Prefabs/Players/13.bundle", "no zip");
        Load("knight");
        Load("mage");
        Load("knight");
        Load("ghost");
        // Ghost is answered inside the call itself, before a single step. The other three wait for
        // frames, so callers must expect a callback both during the call and later.
        Assert.Equal(["nothing"], answers);
        world.StepUntil(() => answers.Count == 4);
        Assert.Equal(["knight", "knight", "nothing", "nothing"], answers.Order());
        Assert.True(manager.IsAllAsyncActionQueueEnd());
        // The damaged bundle is logged once, and the missing one adds no error of its own.
        Assert.Contains("13.bundle", Assert.Single(world.Errors));
        world.Errors.Clear();
        // Once more, out of the bundle that is open.
        Load("knight");
        world.StepUntil(() => answers.Count == 5);
        Assert.Equal("knight", answers[^1]);
    }

    [Theory]
    [InlineData("knight", "knight")]
    [InlineData("mage", null)]
    public void A_request_right_after_a_load_gets_the_same_asset(string name, string? expected)
    {
        using var world = new ResourcesWorld();
        var manager = Start(world);
        world.Data("Assets/Resources/Prefabs/Players/13.bundle", "no zip");
        var answers = new List<EngineObject?>();
        // The optional action runs inside the callback, which lets a test ask again at the very
        // moment a load finishes.
        void Load(Action? then = null) => manager.AsyncLoadAsset("Prefabs/Players/" + name, ".prefab", (asset, _) =>
        {
            answers.Add(asset);
            then?.Invoke();
        });
        // The third asks while the load is over and the second still waits for its answer.
        Load(then: () => Load());
        // This second request joins the first load. The third is made from the first answer, so it
        // falls between the end of the load and the second answer.
        Load();
        world.StepUntil(() => answers.Count == 3);
        Assert.Equal(expected, answers[0]?.Name);
        // For mage the three answers are null, which also counts as the same; a late request must
        // not start a second load that ends differently.
        Assert.All(answers, answer => Assert.Same(answers[0], answer));
        Assert.True(manager.IsAllAsyncActionQueueEnd());
        Assert.Equal(expected is null, world.Errors.RemoveAll(error => error.Contains("13.bundle")) > 0);
    }

    [Fact]
    public void Idle_bundles_close_one_by_one()
    {
        using var world = new ResourcesWorld();
        var manager = Start(world);
        manager.SyncLoadAsset("Prefabs/Players/knight", ".prefab");
        manager.SyncLoadAsset("Prefabs/Players/mage", ".prefab");
        // 29 updates of 0.02 make 0.58 seconds, and the shared, knight and mage bundles are still
        // open. The 30th update closes one and the 31st one more, so at most one goes per update.
        for (var i = 0; i < 29; i++) manager.Update(0.02f);
        Assert.Equal(3, manager.AssetsBundleInfosCount);
        manager.Update(0.02f);
        Assert.Equal(2, manager.AssetsBundleInfosCount);
        manager.Update(0.02f);
        Assert.Equal(1, manager.AssetsBundleInfosCount);
    }

    [Fact]
    public void The_debug_page_measures_bundles_and_closes_them()
    {
        using var world = new ResourcesWorld();
        // The names matter: the page finds its texts, slider, toggle and buttons by them.
        world.Packaged("resources/Pages.ui.xml", """
            <Node><Node name="page">
              <Text name="Title"/><Text name="Content"/><Slider name="ControlParam"><Text name="Text"/></Slider>
              <Toggle name="Selected"><Text name="Text"/></Toggle><Button name="Do"/><Button name="Cancel"/>
            </Node></Node>
            """);
        // Both entries use one number as file code and assets code, so their bundles are 2.bundle
        // and 3.bundle in the folders given.
        world.Data("ClassesResources.bin", $"2\n-\n{Entry("LEVEL", 2, "Assets/Scenes/output/", "bianjing.kivo")}"
            + Entry("TEXTURE", 3, "Assets/Resources/Textures/png/", "WordMap001.png"));
        world.Bundle("Assets/Scenes/output/2.bundle", ("bianjing.scene.xml", "<Scene/>"));
        world.Bundle("Assets/Resources/Textures/png/3.bundle", ("WordMap001.tree.xml", "<Node/>"));
        world.Start(GameLoadMode.BUNDLELOAD);
        Common.Root.Initialize();
        var page = new BundleLoadInfo(EngineObject.Clone(PackagedResources.Load<GameObject>("Pages")!).Transform.Find("page")!.GameObject);
        page.GetChildComponent<Slider>("ControlParam")!.Value = BundleLoadInfo.BundlePaths.Length;
        var text = page.GetChildComponent<Text>("Content")!;

        // Cancelling directly after the start has to stop the loads. The condition below merely
        // counts, so 50 frames pass in which a late success message would show up.
        page.Do();
        page.Cancel();
        var frames = 0;
        world.StepUntil(() => ++frames > 50);
        Assert.DoesNotContain("Bundle成功", text.Value);
        page.Do();
        // The text says that two bundles were loaded; after Cancel it tells how long unloading
        // took.
        world.StepUntil(() => text.Value.Contains("加载2个Bundle成功"));
        page.Cancel();
        Assert.Contains("卸载Bundle耗时", text.Value);

        static string Entry(string kind, int code, string folder, string name) => $"-\n{kind}\n{code}\n{code}\n{folder}\n-\n{name}\n0\nFalse\n";
    }

    [Fact]
    public void A_truncated_catalogue_is_rejected()
    {
        var lines = Catalogue.Split('\n');
        // Starts with a text cut right after the kind of the second entry and adds a line per
        // round until that entry's closing False. These are eight cuts, and at each one the reader
        // must run out of text and keep just the first entry.
        var end = Array.IndexOf(lines, "CHARACTER_PREFAB") + 1;
        for (; lines[end - 1] != "False"; end++)
        {
            var entries = new Dictionary<string, FileClasses>();
            Assert.Throws<EndOfStreamException>(() => AssetCatalogue.Read(new StringReader(string.Join('\n', lines[..end])), entries));
            Assert.Equal(["Shared/stone.bundle"], entries.Keys);
        }
    }

    [Fact]
    public void A_damaged_catalogue_keeps_the_entries_before_the_damage()
    {
        var entries = new Dictionary<string, FileClasses>();
        AssetCatalogue.Read(new StringReader(Catalogue), entries);
        Assert.Equal(5, entries.Count);
        var mage = entries["Assets/Resources/Prefabs/Players/mage.prefab"];
        // The path is built from the folder and the assets code, not from the file name, and the
        // True at the end of the entry selects the Decompressed mode.
        Assert.Equal((3u, 13u, "Assets/Resources/Prefabs/Players/13.bundle", BundleLoadMode.Decompressed),
            (mage.m_fileCode, mage.m_assetsCode, mage.m_assetsPath, mage.m_bundleMode));
        Assert.Equal([1u], mage.m_dependencyFiles!);

        entries.Clear();
        // Splitting into three pieces leaves everything after the first two lines in the last one,
        // so the five entries follow the catalogue a second time.
        Assert.Throws<InvalidDataException>(() => AssetCatalogue.Read(new StringReader(Catalogue + "\n" + Catalogue.Split('\n', 3)[2]), entries));
        Assert.Equal(5, entries.Count);
    }
}
