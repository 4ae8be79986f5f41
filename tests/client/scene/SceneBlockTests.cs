/*
 * Checks which scenery and particle effects are there while the player's position changes on the
 * field map. The constructor writes a scene file with two blocks, around x 5 and x 70, before a
 * test enters the map. Stand gives the scene loader a position and then runs loading and fading
 * for a number of frames; Shown names the renderers that are there afterwards. The calls of Stand
 * in a test build on one another, since fades and delays go on from where the last call left them.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>Scenery that is there near the player only.</summary>
public sealed class SceneBlockTests : SceneTest
{
    public SceneBlockTests()
    {
        foreach (var name in (string[])["Near", "Far"])
            Write($"resources/Scenery/Blocks/{name}.tree.xml", $"""<MeshRenderer name="{name}" mesh="Stock/Cube" material="Blocks/stone"/>""");
        Write("resources/Blocks/stone.mat.xml", """<Material shader="Carvane/Environment/TerrainObject"/>""");
        // The refresh follows the writing, so that the new trees and the material can be found by
        // their paths.
        PackagedResources.Refresh();
        // The values are a count of blocks and then, for each block, its name, its place, its
        // size, a count of objects and their paths.
        Write("SceneInfo/field_Info.bytes", File(2, "near", 5f, 0f, 5f, 4f, 4f, 4f, 1, "Scenery/Blocks/Near", "far", 70f, 0f, 5f, 4f, 4f, 4f, 1,
            "Scenery/Blocks/Far", -1, -1, -1)); // Below 1 is none.
    }

    /// <summary>
    /// The type of a value decides how it is written, so the literals matter: 5 becomes an integer
    /// and 5f a float. Anything else is unboxed as a float, and a double such as 5.0 would throw.
    /// </summary>
    private static byte[] File(params object[] values)
    {
        var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes);
        foreach (var value in values)
        {
            if (value is string text) MessageSerializer.Write_String(writer, text);
            else if (value is int count) writer.Write(count);
            else writer.Write((float)value);
        }
        return bytes.ToArray();
    }

    /// <summary>
    /// A name is cut at its first bracket, so that a copy called "Near(Clone)" counts as "Near".
    /// The names are sorted, which means that their order here says nothing about their places in
    /// the list.
    /// </summary>
    private static string Shown =>
        string.Join(' ', SceneLoader.Instance.ListSceneMeshRenders.Select(renderer => renderer.Name.Split('(')[0]).Order());

    /// <summary>
    /// The position is given once, and each frame then counts as 0.1 seconds for the fades: 25
    /// frames are 2.5 seconds.
    /// </summary>
    private void Stand(float x, int frames)
    {
        SceneLoader.Instance.DoUpdateSceneBlock(new Vector3(x, 0, 5));
        for (; frames > 0; frames--)
        {
            SceneLoader.Instance.DoUpdateBlockObject(0.1f, true);
            AssetBundleLoader.Instance.UpdateLoadingBundle();
            ResourcesManager.sharedInstance.Update(0.1f);
            Step();
        }
    }

    [Fact]
    public void Scenery_fades_in_near_the_player_and_stays_for_a_while_after_it_has_left()
    {
        Enter(Field, 5, 5);
        Stand(5, 25);
        Assert.Equal("Near", Shown);
        // By now the fade is over, so this is the material that finished scenery shares; the far
        // block must end up with the same one.
        var stone = SceneLoader.Instance.ListSceneMeshRenders[0].SharedMaterial;

        Stand(60, 10);
        Assert.Equal("Far Near", Shown);
        var far = SceneLoader.Instance.ListSceneMeshRenders[1];
        // One second after the player's arrival the far block is still half transparent, on a
        // material of its own.
        Assert.InRange(far.SharedMaterial!.GetColor("_Color").a, 0.2f, 0.6f);
        // After 5.5 seconds at x 60 the near block is still kept, and only the 2 seconds that
        // follow see it go.
        Stand(60, 45);
        Assert.Equal("Far Near", Shown);
        Assert.Same(stone, far.SharedMaterial);
        Stand(60, 20);
        Assert.Equal("Far", Shown);

        Enter(Town, 2, 2);
        // The variable still refers to the renderer, but a destroyed one compares equal to null.
        Assert.True(far == null);
    }

    [Fact]
    public void Scenery_is_complete_where_a_player_enters_and_fades_in_where_it_is_moved_to()
    {
        LoadPlayer();
        Scene.LoadScene(Field, true, 5, 5);
        Play(60);
        // Loading began at x 5 and the player is let in at x 70, so both blocks are there, and
        // neither may be seen fading.
        Scene.EnterMapResult(70, 5, 1);
        Play(1);
        Assert.Equal([true, true], Solid());
        Stand(70, 80);
        Assert.Equal("Far", Shown);

        Scene.localPlayer!.SetPosition(new Vector3(5, 0, 5), true);
        // The far block stays for a while and is solid, whereas the near one has to come back by
        // fading; the list has them in this order.
        Stand(5, 10);
        Assert.Equal([true, false], Solid());

        // A renderer that is fading wears a material with another name, so the name "stone" tells
        // that the fade is over.
        static IEnumerable<bool> Solid() => SceneLoader.Instance.ListSceneMeshRenders.Select(renderer => renderer.SharedMaterial!.Name == "stone");
    }

    [Fact]
    public void Scenery_that_arrives_late_keeps_the_picture_that_it_shows()
    {
        const string Blocks = "Assets/Resources/Scenery/Blocks/";
        Devices.HeadlessDevice.Use();
        // Without the loose tree the block can only come out of a bundle.
        System.IO.File.Delete(Folder + "/assets/resources/Scenery/Blocks/Near.tree.xml");
        PackagedResources.Refresh();
        Bundle("3", "Scenery/Blocks/grain.png", new Texture2D(2, 2).EncodePng());
        Bundle("2", "Scenery/Blocks/bark.mat.xml",
            """<Material shader="Carvane/Environment/TerrainObject" _MainTex="Scenery/Blocks/grain"/>"""u8.ToArray());
        // The entries form a chain: Near.prefab names 2, bark.mat names 3, and grain.png names
        // nothing. These numbers are also the names of the bundles that are written here.
        var catalogue = PathUtils.STREAMINGASSETS_PATH + "/ClassesResources.bin";
        System.IO.File.WriteAllText(catalogue, $"""
            3

            -
            PREFAB
            1
            1
            {Blocks}
            -
            Near.prefab
            1
            2
            False
            -
            MATERIAL
            2
            2
            {Blocks}
            -
            bark.mat
            1
            3
            False
            -
            TEXTURE
            3
            3
            {Blocks}
            -
            grain.png
            0
            False
            """);
        var resources = ResourcesManager.sharedInstance;
        resources.LoadMode = GameLoadMode.BUNDLELOAD;
        Assert.True(resources.LoadResourcesConfiguration(catalogue));
        ResourcesManager.AdjustAssetsAbsolutePath((Dictionary<string, FileClasses>)resources.DicFileClasses);
        Enter(Field, 5, 5);
        Stand(5, 5);

        // The block has already been asked for in the five frames above; its bundle is written
        // only now, and the entry is pointed at it by hand.
        var template = resources.DicFileClasses[Blocks + "Near.prefab"];
        template.m_assetsPath = Bundle("1", "Scenery/Blocks/Near.tree.xml",
            """<MeshRenderer name="Near" mesh="Stock/Cube" material="Scenery/Blocks/bark"/>"""u8.ToArray());
        template.m_curBundleMode = template.m_bundleMode;
        // Loading takes an unknown number of frames, so the loop stops at the first one that shows
        // the block, while it is still fading.
        for (var frame = 0; frame < 1000 && Shown.Length == 0; frame++)
        {
            Stand(5, 1);
            OtherThreads.Finish(); // They open the bundle.
        }
        var picture = SceneLoader.Instance.ListSceneMeshRenders[0].SharedMaterial!.MainTexture;
        // Five seconds carry the renderer past the change from its fading material to the shared
        // one, and the texture must outlive that.
        Stand(5, 50);
        Assert.True(picture != null);

        static string Bundle(string code, string name, byte[] content)
        {
            var path = $"{PathUtils.STREAMINGASSETS_PATH}/{Blocks}{code}.bundle";
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            System.IO.File.WriteAllBytes(path, FileSet.Zip([new(name, content)]));
            return path;
        }
    }

    [Fact]
    public void A_level_without_blocks_keeps_its_lit_renderers_while_it_looks_for_the_file()
    {
        Enter(Town, 2, 2);
        // The renderer is added by hand and belongs to no block, so updating the blocks must leave
        // it in the list.
        SceneLoader.Instance.ListSceneMeshRenders.Add(new GameObject("Wall").Add<MeshRenderer>());
        Stand(5, 1);
        Assert.Equal("Wall", Shown);
    }

    [Fact]
    public void The_effects_of_a_level_run_near_the_player_alone()
    {
        Write("resources/Scenes/field.scene.xml", """<Scene><ParticleSystem name="Torch"/><ParticleSystem name="Mist"/></Scene>""");
        PackagedResources.Refresh();
        // Torch is listed under the block "far". Mist is under a block that the scene file lacks,
        // and is named again by a box around x 5.
        Write("SceneInfo/field_VFXInfo.bytes", File(2, "far", "Torch", "nowhere", "Mist", 1, 5f, 0f, 5f, 2f, 2f, 2f, "Mist"));
        Enter(Field, 5, 5);
        // Sorted by name, Mist comes first: at x 5 the result is Mist on and Torch off, at x 60
        // the reverse.
        var effects = EngineObject.FindAllOfType<ParticleSystem>().OrderBy(effect => effect.Name).ToList();
        Stand(5, 3);
        Assert.Equal([true, false], effects.Select(Runs));
        Stand(60, 3);
        Assert.Equal([false, true], effects.Select(Runs));

        // An effect is turned off by moving it to the hidden layer, so its layer is what has to be
        // asked.
        static bool Runs(ParticleSystem effect) => effect.GameObject.Layer != LayerUtils.Hide;
    }
}
