/*
 * Leaves assets out of the package and checks that the game looks and behaves the same once they
 * have been downloaded. The first test takes the look of city and field from a complete game as
 * its measure and compares it with games that lack certain assets. The others make an asset arrive
 * after the player or the interface has moved on, and check that the late arrival does not undo
 * the newer choice. Each of them builds an edition with LeftOut names and enters the city with it.
 */
using Common;
using Mirad.Engine;
using Mirad.Sample;
using Network;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>What a map, a player or a panel shows when its assets arrive only afterwards.</summary>
public sealed class LateAssetTests : DownloadTest
{
    /// <param name="lacking">How the names of the assets begin that the package lacks.</param>
    [Theory]
    [InlineData]
    [InlineData("Scenes/Field", Wolf)]
    [InlineData("Prefabs/Items/", "Prefabs/VFX/", "Effects/", "Materials/light")]
    [InlineData("UI/Atlas/", "Textures/", "Sounds/")]
    public async Task City_and_field_look_the_same_whatever_the_package_lacks(params string[] lacking)
    {
        // Has to come first, as it plays a game of its own and clears its traces away before the
        // edition is built.
        var whole = await WholeLook();
        // Several files can belong to one asset, hence the Distinct. Without any prefix nothing is
        // left out, and the case checks the split edition as such.
        var names = BuiltSample.Files.Files.Keys.Where(file => file.StartsWith("resources/")).Select(AssetBundles.NameOf)
            .Where(name => Array.Exists(lacking, name.StartsWith)).Distinct().ToArray();
        var edition = Split with { LeftOut = names };
        await using var servers = await EnterCity(edition: Build(edition), settings: edition);
        await ComesToLook(whole.City);
        AskForField();
        AwaitField();
        await ComesToLook(whole.Field);
        // The maps show only some of the sprites, so the rest are loaded by name.
        Until(() => SpriteLoader.DicSingleSpriteInfos!.Keys.All(key => SpriteLoader.CreateSprite(key, false) != null));

        async Task ComesToLook(HashSet<string> expected)
        {
            // Up to 300 steps, or 30 seconds of the game. The short delay gives the downloads real
            // time, which stepping alone would not.
            for (var frame = 0; frame < 300 && !expected.SetEquals(Look()); frame++)
            {
                Step();
                await Task.Delay(2);
            }
            var look = Look();
            // Compares both differences with nothing, so a failure names what is missing and what
            // is too much. The looks are sets, so equal things count once.
            Assert.Equal(("", ""), (string.Join('\n', expected.Except(look)), string.Join('\n', look.Except(expected))));
        }
    }

    /// <summary>
    /// Kept in a static field, so that the cases of the theory share one complete game instead of
    /// playing it each time.
    /// </summary>
    private static (HashSet<string> City, HashSet<string> Field)? s_wholeLook;

    // Out of packaged resources, where nothing is ever late.
    private async Task<(HashSet<string> City, HashSet<string> Field)> WholeLook()
    {
        if (s_wholeLook is { } known) return known;
        await using (await StartServers())
        {
            Launcher.Launcher.Open();
            Until(() => GameObject.Find("[ClientProxy]") != null);
            Create("Ilka");
            // Two seconds for the scene to settle before it becomes the measure.
            Step(20);
            var city = Look();
            AskForField();
            AwaitField();
            Step(20);
            s_wholeLook = (city, Look());
        }
        // From here on the traces of this game are removed, after its servers have ended.
        Restart();
        // Leaving a map full of monsters brings some managers back.
        Singletons.DestroyAll();
        // Otherwise the next login would offer the old character, while Create waits for the panel
        // that makes a new one.
        File.Delete(Folder + "/characters.json");
        // The next character has the same number, and would know the hints already.
        StoredSettings.DeleteAll();
        // The complete files must go, or the next game would find there what its package is meant
        // to lack.
        Directory.Delete(PathUtils.STREAMINGASSETS_PATH, true);
        return s_wholeLook.Value;
    }

    // The sprites of the interface, and the shapes and pictures of all that stands on the map.
    private static HashSet<string> Look() => [.. EngineObject.FindAllOfType<Image>().Where(image => image.IsActiveAndEnabled)
        .Select(image => $"{image.GameObject.Name}: {(image.Sprite != null ? image.Sprite.Name : "")} {image.RectTransform.Rect.Size}")
        .Concat(EngineObject.FindAllOfType<MeshRenderer>().Where(renderer => renderer.Enabled && renderer.GameObject.ActiveInHierarchy)
            .Select(renderer => $"{renderer.Get<MeshFilter>()?.SharedMesh?.Name}: {Surface(renderer)}"))
        .Concat(EngineObject.FindAllOfType<SkinnedRenderer>().Where(renderer => renderer.Enabled && renderer.GameObject.ActiveInHierarchy)
            .Select(renderer => $"{renderer.GameObject.Name}: {Surface(renderer)}"))
        .Concat(EngineObject.FindAllOfType<ParticleSystem>().Where(cloud => cloud.IsPlaying && cloud.Looping && cloud.GameObject.ActiveInHierarchy)
            .Select(cloud => $"cloud: {cloud.Name}"))
        .Concat(EngineObject.FindAllOfType<RawImage>().Where(image => image.IsActiveAndEnabled)
            .Select(image => $"{image.GameObject.Name}: {(image.Picture != null ? image.Picture.Name : "")}"))
        .Concat(Scene.entities!.GetAll().Select(entity => $"{entity.GetType().Name} {(entity as VeRazov.Character)?.dataId}"))
        .Concat(Scene.entities!.GetAll().OfType<VeRazov.PlacedObject>().Select(placed => placed.skin!.Root is var body
            ? $"{placed.code}: {body!.Position} {body.WorldScale} {body.GameObject.Layer} {placed.IsPlaying("idle")}" : ""))];

    /// <summary>
    /// A missing material or texture leaves its part empty instead of failing, so the surface
    /// simply differs until the asset has arrived.
    /// </summary>
    private static string Surface(Renderer renderer) => $"{renderer.SharedMaterial?.Shader.Name} {renderer.SharedMaterial?.MainTexture?.Name}";

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_rider_whose_mount_is_missing_gets_into_the_saddle_when_it_has_arrived_unless_it_is_no_longer_wanted(bool isWanted)
    {
        const string Mount = "Prefabs/Mounts/Snowpelt";
        await using var servers = await EnterCity(edition: Build(Split with { LeftOut = [Mount, Wolf] }));
        var hero = Scene.localPlayer!;
        Assert.False(IsHere(Mount));
        var pack = File.ReadAllBytes(Pack);
        // Zeros of the same length take the place of the pack, so the mount cannot arrive before
        // the test allows it.
        File.WriteAllBytes(Pack, new byte[pack.Length]);
        var onFoot = hero.Speed;
        Networker.Instance.SendMessage(new U2GS_MountChangeStatus { m_mountStatus = 1 });
        // The higher speed shows that the ride has begun for the game while its model is still
        // missing.
        Until(() => hero.Speed > onFoot);
        if (!isWanted)
        {
            // The rider gets off before the model arrives, which must then no longer put him into
            // the saddle.
            Networker.Instance.SendMessage(new U2GS_MountChangeStatus { m_mountStatus = 0 });
            Until(() => hero.Speed == onFoot);
        }
        File.WriteAllBytes(Pack, pack);
        Until(() => IsHere(Mount));
        if (isWanted) Until(() => hero.IsOnMount() && hero.MountSkin != null && hero.IsPlaying("idle_mount"));
        // Three more seconds in which a late arrival could still wrongly change the state.
        Step(30);
        Assert.Equal(isWanted, hero.IsOnMount());
    }

    /// <summary>
    /// Pictures 0 to 2 get the late picture and then the newer one, each through another method.
    /// Picture 3 gets the late one and then a picture that is already loaded. Picture 4 waits for
    /// the late one alone, and picture 5 is turned grey while its own is still missing.
    /// </summary>
    [Fact]
    public async Task A_picture_that_arrives_late_neither_replaces_a_newer_one_nor_loses_its_grey()
    {
        const string Late = "Textures/png/Maps/Field", Newer = "Textures/png/Maps/City", Small = "Textures/png/rippleDrop";
        await using var servers = await EnterCity(edition: Build(Split with { LeftOut = [Late, Small, Wolf] }));
        var panel = UIManager.Instance.FindUISceneByName("NewMainMenuPanel")!;
        RawImage[] pictures = [.. Enumerable.Range(0, 6).Select(_ => new GameObject("Picture").Add<RawImage>())];
        foreach (var path in (string[])[Late, Newer])
        {
            TextureLoader.SetTexture(pictures[0], path);
            panel.SetRawImageTexture(pictures[1], path);
            LuaCallCS.SetRawImageTexture(pictures[2], "", path);
        }
        var shown = pictures[0].Picture;
        panel.SetRawImageTexture(pictures[3], Late);
        LuaCallCS.SetRawImageTexture(pictures[3], shown);
        LuaCallCS.SetRawImageTexture(pictures[4], "", Late);
        panel.SetTextureToArray(pictures[5], Small);
        LuaCallCS.SetGraphicGrey(pictures[5]);
        // Makes sure of the premise: the late picture is missing, while the newer one is shown at
        // once.
        Assert.Equal((false, true), (IsHere(Late), shown != null));
        // Picture 4 serves as the signal that the late picture is there, so from now on it could
        // have replaced the others.
        Until(() => pictures[4].Picture != null && pictures[5].Picture != null);
        Step(5);
        Assert.All(pictures[..4], picture => Assert.Same(shown, picture.Picture));
        Assert.Equal("Field", Path.GetFileName(pictures[4].Picture?.Name));
        // Arriving must make the picture visible without taking the grey away.
        Assert.Equal((true, true), (pictures[5].Enabled, MaterialManager.Instance.IsGraphicGrey(pictures[5])));
    }

    [Fact]
    public async Task Music_that_arrives_late_does_not_replace_what_was_chosen_since()
    {
        const string Late = "Sounds/Music/Field";
        await using var servers = await EnterCity(edition: Build(Split with { LeftOut = [Late, Wolf] }));
        // If the piece were already here, the test would prove nothing about late arrival.
        Assert.False(IsHere(Late));
        Scene.TryPlaySceneMusicAndAmbient(Late);
        Scene.TryPlaySceneMusicAndAmbient("");
        Until(() => IsHere(Late));
        // Four seconds after the arrival, in which the outdated piece could still begin to play.
        Step(40);
        Assert.True(SFXManager.Instance.IsPlayMusic("Sounds/Music/City"));
    }
}
