/*
 * Builds the sample world as asset bundles and loads it back through the game's resource manager
 * in BUNDLELOAD mode. Each test builds a FileSet in memory, writes it as the packaged assets, puts
 * the catalogue into the data folder as well, and only then calls Start. Two of the tests add
 * source files from a temporary folder to the build, and delete that folder as soon as the files
 * are built. Together they cover each catalogue entry that can be loaded as a file, three scenes,
 * sounds for one language and models from other tools.
 */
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
    public void The_sample_world_works_in_bundles()
    {
        HeadlessDevice.Use();
        using var world = new ResourcesWorld();
        var files = SampleWorld.Build(BuiltSample.Sources, new(InBundles: true));
        world.Packaged(files);
        world.Data(AssetBundles.Catalogue, Encoding.UTF8.GetString(files[AssetBundles.Catalogue]));
        var manager = world.Start(GameLoadMode.BUNDLELOAD);

        // Materials belong to bundles of their own. A model whose material is missing would get a plain one.
        Assert.False(PackagedResources.Has("Prefabs/Monsters/Wolf"));
        var wolf = Assert.IsType<GameObject>(manager.SyncLoadAsset("Prefabs/Monsters/Wolf", ".prefab"));
        Assert.Same(manager.SyncLoadAsset("Materials/figure", ".mat"), wolf.GetInChildren<Renderer>(true)!.SharedMaterial);

        // Maps name the meshes of the rain.
        Assert.IsType<GameObject>(manager.SyncLoadAsset("Effects/falling_rain", ".asset"));

        // The catalogue doesn't list the red edges of a dying player's screen.
        Assert.True(TextureLoader.SyncloadTexture("Textures/tga/dying") != null);

        manager.LoadGlobalDependencyBundle();
        var kinds = new HashSet<ClassesType>();
        // Global dependencies were loaded by the call above, and levels go through SceneLoader
        // below. Each other entry must load by itself, and a failure names its path.
        foreach (var entry in manager.DicFileClasses.Values.Where(entry => entry.m_type is not (ClassesType.GLOBAL_DEPENDENCY_ASSETS
            or ClassesType.LEVEL)))
        {
            kinds.Add(entry.m_type);
            Assert.True(manager.SyncLoadFileAssets(entry) != null, entry.m_originPath);
        }
        // Without this check, the loop would also pass on a catalogue that is empty or lacks a
        // whole kind of asset.
        Assert.Superset(new HashSet<ClassesType> { ClassesType.CHARACTER_PREFAB, ClassesType.VFX_PREFAB, ClassesType.MATERIAL, ClassesType.TEXTURE,
            ClassesType.AUDIOCLIP }, kinds);

        foreach (var (level, isCopy) in (ReadOnlySpan<(string, bool)>)[("chuangjianjiemian02", true), ("City", false), ("Field", false)])
        {
            // The bundle of a level has to be loaded before its scene. Two frames then pass before
            // the roots are inspected.
            SceneLoader.Instance.SyncLoadSceneBundleInfo(level, isCopy);
            SceneLoader.Instance.LoadScene(level, false, true);
            world.Game.Step(0.02f);
            world.Game.Step(0.02f);
            Assert.Contains(Scenes.Roots(level), root => root.Name == "Ground" && root.Get<MeshFilter>()!.SharedMesh != null);
        }
    }

    [Fact]
    public void What_replaces_a_sound_in_one_language_is_heard_in_that()
    {
        HeadlessDevice.Use();
        using var world = new ResourcesWorld();
        var own = Directory.CreateTempSubdirectory("mirad-test-");
        // The sample world has its own Music/City, which is replaced here for EN_US. Voices/Hello
        // exists in no other language.
        foreach (var name in (string[])["Music/City", "Voices/Hello"])
        {
            var folder = own.CreateSubdirectory("resources/Language/EN_US/Sounds/" + Path.GetDirectoryName(name));
            // The replacement lasts one second, so the length of a loaded sound tells which of the
            // two files it came from.
            File.WriteAllBytes($"{folder}/{Path.GetFileName(name)}.wav", BattleSpeechTests.Silence(seconds: 1));
        }
        var files = SampleWorld.Build(new(Path.GetDirectoryName(PanelWorld.Templates)!, own.FullName), new(InBundles: true));
        own.Delete(true);
        world.Packaged(files);
        world.Data(AssetBundles.Catalogue, Encoding.UTF8.GetString(files[AssetBundles.Catalogue]));
        var manager = world.Start(GameLoadMode.BUNDLELOAD, "EN_US");
        Assert.Equal(1, LengthOf("Sounds/Music/City"));
        Assert.Equal(1, LengthOf("Sounds/Voices/Hello"));   // It replaces nothing.
        // Changing the language on the running manager must bring back the sample's own music, of
        // 10 to 90 seconds, and not the cached replacement.
        manager.SelectedAssetsVersion = "ZH_CN";
        Assert.InRange(LengthOf("Sounds/Music/City"), 10, 90);

        // Sounds are requested as ".mp3" even though the files written above are ".wav".
        float LengthOf(string sound) => ((SoundClip)manager.SyncLoadAsset(sound, ".mp3")!).Length;
    }

    // Other tools keep buffers and pictures in files of any name, and number their models with dots.
    [Fact]
    public void Models_from_other_tools_keep_all_parts()
    {
        HeadlessDevice.Use();
        using var world = new ResourcesWorld();
        var own = Directory.CreateTempSubdirectory("mirad-test-");
        var monsters = own.CreateSubdirectory("resources/Prefabs/Monsters").FullName;
        // Three corners of three floats with four bytes each make 36 bytes, the byteLength stated
        // in the model below.
        float[] corners = [0, 0, 0, 1, 0, 0, 0, 1, 0];
        File.WriteAllBytes(Path.Combine(monsters, "Hull0.bin"), [.. corners.SelectMany(BitConverter.GetBytes)]);
        File.WriteAllBytes(Path.Combine(own.CreateSubdirectory("resources/Pictures").FullName, "paint.png"), new Texture2D(1, 1).EncodePng());
        // The ".v2" belongs to the name and must not be cut off as if it were a file extension.
        File.WriteAllBytes(Path.Combine(monsters, "Man.v2.glb"), BuiltSample.Files["resources/Prefabs/Monsters/Wolf.glb"]);
        // The buffer lies next to the model, while the picture is reached through a relative path
        // that leaves the Prefabs folder.
        File.WriteAllText(Path.Combine(monsters, "Ship.gltf"), """
            {
              "asset": {"version": "2.0"}, "scene": 0, "scenes": [{"nodes": [0]}], "nodes": [{"mesh": 0}],
              "meshes": [{"primitives": [{"attributes": {"POSITION": 0}, "material": 0}]}],
              "materials": [{"pbrMetallicRoughness": {"baseColorTexture": {"index": 0}}}],
              "textures": [{"source": 0}], "images": [{"uri": "../../Pictures/paint.png"}],
              "accessors": [{"bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3", "min": [0, 0, 0], "max": [1, 1, 0]}],
              "bufferViews": [{"buffer": 0, "byteLength": 36}], "buffers": [{"byteLength": 36, "uri": "Hull0.bin"}]
            }
            """);
        var files = SampleWorld.Build(new(Path.GetDirectoryName(PanelWorld.Templates)!, own.FullName), new(InBundles: true));
        own.Delete(true);
        world.Packaged(files);
        world.Data(AssetBundles.Catalogue, Encoding.UTF8.GetString(files[AssetBundles.Catalogue]));
        var manager = world.Start(GameLoadMode.BUNDLELOAD);

        var ship = Assert.IsType<GameObject>(manager.SyncLoadAsset("Prefabs/Monsters/Ship", ".prefab"));
        // The picture is one pixel wide, so a width of 1 shows that the model got this one. The
        // single primitive becomes a single mesh part.
        Assert.Equal((1, 1), (ship.GetInChildren<Renderer>(true)!.SharedMaterial!.MainTexture!.Width,
            ship.GetInChildren<MeshFilter>(true)!.SharedMesh!.PartCount));
        Assert.IsType<GameObject>(manager.SyncLoadAsset("Prefabs/Monsters/Man.v2", ".prefab"));
        // The buffer is a part of the ship's model and must not be listed as an asset of its own.
        Assert.DoesNotContain(manager.DicFileClasses.Values, entry => entry.m_originPath.Contains("Hull0"));
    }
}
