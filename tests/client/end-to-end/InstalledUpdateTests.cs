/*
 * Installs the sample game, offers it an update with changed, added and removed files, and then a
 * second one that takes all of that back. Update writes the files to the content folder of the
 * running servers and restarts the game, whose launcher fetches them. The checks then look at the
 * loaded resources and the open login panel, so Start has to finish before them.
 */
using System.Text;
using Mirad.Engine;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

/// <summary>A game that was installed before, and the updates that it gets.</summary>
public sealed class InstalledUpdateTests : EndToEndTest
{
    private const string Panel = "resources/LoginPanel.ui.xml", Script = "Scripts/ui/LoginPanel/LoginPanel.lua",
        Wolf = "resources/Prefabs/Monsters/Wolf.glb", Music = "resources/Sounds/Music/City.wav",
        Scene = "resources/Scenes/City.scene.xml", Flash = "Prefabs/VFX/Skills/hit";

    /// <summary>
    /// A mark for a file that the update leaves out. It is recognised by reference, not by its
    /// length.
    /// </summary>
    private static readonly byte[] Removed = [];

    [Fact]
    public async Task An_update_brings_panels_models_sounds_and_scenes()
    {
        await using var servers = await StartServers();
        Start();
        var original = BuiltSample.Files;
        // Panel and script are renamed together, so that both speak of the same title. The flash
        // changes its kind: its tree is removed and a model takes the same resource name, so a
        // load of that name has to find the model.
        var changed = new Dictionary<string, byte[]>
        {
            [Panel] = WithNewTitle(original[Panel]),
            [Script] = WithNewTitle(original[Script]),
            ["resources/Prefabs/Monsters/Bison.glb"] = original[Wolf],
            ["resources/Sounds/Music/Swamp.wav"] = original[Music],
            ["resources/Scenes/Bog.scene.xml"] = original[Scene],
            [$"resources/{Flash}.glb"] = original[Wolf],
            [$"resources/{Flash}.tree.xml"] = Removed,
        };

        Update(servers, 101, changed);
        Assert.True(HasTitle("NewTitle"));
        Assert.All(["Prefabs/Monsters/Bison", "Sounds/Music/Swamp", "Scenes/Bog"],
            added => Assert.NotNull(PackagedResources.Load<EngineObject>(added)));
        Assert.True(HasBones(Flash));

        // No changes means the files as shipped. What update 101 brought must therefore disappear
        // again, and the flash must lose its bones.
        Update(servers, 102, []);
        Assert.True(HasTitle("Title"));
        Assert.False(PackagedResources.Has("Sounds/Music/Swamp"));
        Assert.False(HasBones(Flash));
    }

    private static bool HasBones(string template) => PackagedResources.Load<GameObject>(template)!.GetAllInChildren<SkinnedRenderer>(true).Length > 0;

    /// <summary>
    /// The quotation marks are part of the search, so a longer name that merely contains the word
    /// stays as it is.
    /// </summary>
    private static byte[] WithNewTitle(byte[] text) => Encoding.UTF8.GetBytes(Encoding.UTF8.GetString(text).Replace("\"Title\"", "\"NewTitle\""));

    private static bool HasTitle(string name) => UIManager.Instance.FindUISceneByName("LoginPanel")!.Transform.Find(name) != null;

    /// <summary>Offers the sample world with these files on the content server, and starts the game again.</summary>
    private void Update(Servers servers, int number, Dictionary<string, byte[]> changed)
    {
        // A changed file first drops out of the shipped ones and then comes back with its new
        // content, which keeps each path unique. A removed one drops out the same way, and the
        // second filter stops it from coming back.
        var files = SampleWorld.Shipped(BuiltSample.Files).Where(file => !changed.ContainsKey(file.Key)).Concat(changed)
            .Where(file => file.Value != Removed);
        var (map, pack) = MapFile.Write(files);
        var version = AddressedTo(servers, new(number));
        File.WriteAllBytes(Folder + "/content/new.map", map);
        File.WriteAllBytes(Folder + "/content/new.pack", pack);
        // Written after the map and the pack that it names, and before the restart, because the
        // game looks for updates when it starts.
        File.WriteAllBytes(Folder + "/content/ResourceVersion.xml", VersionFiles.Remote(version, ("new.map", map, "new.pack", pack)));
        Restart();
        Start();
    }

    private void Start()
    {
        Launcher.Launcher.Open();
        // The launcher runs first. This object shows that the game itself has taken over, and only
        // then can its login panel be expected.
        Until(() => GameObject.Find("[ClientProxy]") != null);
        Until("LoginPanel");
    }
}
