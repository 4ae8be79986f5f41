/*
 * Loads resources from loose files and a zip, and assets from bundles, at once or over several
 * frames, to see which file is found, what is shared and what is refused. The tests first write
 * their files, mostly with the helpers of AssetTest. A load that fails gives null, and for a
 * corrupt file the logged error must name it.
 */
using Mirad.Devices;
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

public sealed class ResourceTests : AssetTest
{
    [Fact]
    public void Resources_are_found_by_type_and_path_without_extension()
    {
        Resource("UI/Shop.ui.xml", "<Node/>");
        Resource("UI/Shop.txt", "hello");
        Pack("assets/resources.zip", ("UI/Shop.txt", "packed"), ("Data/Map.v2.bin", "packed"));

        // The loose file goes before the packed one of the same path. In the next line case
        // doesn't matter, and only the last extension is left off, so Map.v2.bin is found as
        // data/map.v2.
        Assert.Equal("hello", PackagedResources.Load<TextAsset>("UI/Shop")!.Text);
        Assert.Equal("packed", PackagedResources.Load<TextAsset>("data/map.v2")!.Text);
        Assert.IsType<GameObject>(PackagedResources.Load("UI/Shop", typeof(EngineObject)));
        Assert.Null(PackagedResources.Load<Clip>("UI/Shop"));
        Assert.Null(PackagedResources.Load<TextAsset>("UI/Nothing"));
        // Two, not three: the packed Shop.txt is hidden by the loose one.
        Assert.Equal(2, PackagedResources.LoadAll<TextAsset>("").Length);
    }

    [Fact]
    public void Loaded_objects_are_cached_until_they_are_destroyed()
    {
        Resource("a.txt", "text");
        var first = PackagedResources.Load<TextAsset>("a");
        Assert.Same(first, PackagedResources.Load<TextAsset>("a"));
        // The cache must not hand out a destroyed object, so the next load has to give a usable
        // one with the text again.
        EngineObject.DestroyNow(first);
        Assert.Equal("text", PackagedResources.Load<TextAsset>("a")!.Text);
    }

    [Fact]
    public void Asynchronous_loading_completes_in_a_later_frame()
    {
        Resource("a.tree.xml", "<Node><Node name=\"inner\"/></Node>");
        Resource("b.tree.xml", "<Node>");
        var good = PackagedResources.LoadAsync<GameObject>("a");
        var broken = PackagedResources.LoadAsync<GameObject>("b");
        var missing = PackagedResources.LoadAsync<GameObject>("c");
        Assert.False(good.Done || missing.Done);
        foreach (var operation in new[] { good, broken, missing })
        {
            Finish(operation);
            // A broken or missing resource also ends with Done and full progress; only the null
            // result tells it apart.
            Assert.Equal((true, 1f), (operation.Done, operation.Progress));
        }
        Assert.Same(PackagedResources.Load<GameObject>("a"), good.Result);
        Assert.Null(broken.Result);
        Assert.Null(missing.Result);
        ExpectError("b.tree.xml:1:");
    }

    [Theory]
    [InlineData("Assets/Scenes/hall.txt")]
    [InlineData("assets/scenes/hall")]
    [InlineData("Scenes/hall")]
    [InlineData("hall.txt")]
    [InlineData("Hall")]
    public void A_bundle_finds_assets_by_path_and_by_name(string name)
    {
        var bundle = Bundle.Open(Pack("hall.bundle", ("Assets/Scenes/hall.txt", "x")))!;
        Assert.Equal("x", bundle.Load<TextAsset>(name)!.Text);
    }

    [Fact]
    public void Closing_a_bundle_with_its_objects_destroys_them()
    {
        var path = Pack("a.bundle", ("a.txt", "x"));
        var (kept, lost) = (Bundle.Open(path)!, Bundle.OpenBytes(File.ReadAllBytes(path))!);
        var (a, b) = (kept.Load<TextAsset>("a"), lost.Load<TextAsset>("a"));
        kept.Close(withObjects: false);
        lost.Close(withObjects: true);
        // A destroyed object equals null, so b and the closed bundle do, while a has outlived its
        // bundle. The same path can then be opened again.
        Assert.True(a != null && b == null && kept == null);
        var operation = Bundle.OpenAsync(path);
        Finish(operation);
        Assert.Equal("x", operation.ResultAs<Bundle>()!.Load<TextAsset>("a")!.Text);
    }

    [Fact]
    public void A_picture_that_is_too_large_is_refused_with_its_size()
    {
        HeadlessDevice.Use();
        File.WriteAllBytes(Resource("wide.png", ""), new Texture2D(17000, 1).EncodePng());
        Assert.Null(PackagedResources.Load<Texture2D>("wide"));
        ExpectError("wide.png: a picture of 17000 x 1 pixels; the limit is 16384 per side.");
    }

    [Fact]
    public void A_corrupt_or_missing_bundle_is_logged_by_name()
    {
        File.WriteAllText(Path.Combine(Folder, "bad.bundle"), "no zip");
        Assert.Null(Bundle.Open(Path.Combine(Folder, "bad.bundle")));
        ExpectError("bad.bundle");
        Assert.Null(Bundle.Open(Path.Combine(Folder, "none.bundle")));
        ExpectError("none.bundle");
    }
}
