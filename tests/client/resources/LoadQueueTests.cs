/*
 * Drives the resource manager's load queues frame by frame and checks the parts of the game that
 * rest on them: sounds, animations, textures, materials and panels. A test first calls Add for its
 * assets, which collects catalogue entries and writes a bundle per asset, and may then overwrite a
 * bundle with special or damaged content. Start writes the collected catalogue and starts the
 * manager, so an asset added later would not be in it. Load notes the name of what arrives in
 * _answers, and the tests step the world until the queues are empty.
 */
using Mirad.Engine;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

/// <summary>Loads over several frames, out of bundles that each test writes.</summary>
[Collection("game")]
public sealed class LoadQueueTests : IDisposable
{
    private const string Folder = "Prefabs/Things/";

    private readonly ResourcesWorld _world = new();
    private readonly List<string> _catalogue = [];
    private readonly List<string> _answers = [];

    /// <summary>
    /// Looked up at each use, so it is the instance that is current after Start.
    /// </summary>
    private static ResourcesManager Manager => ResourcesManager.sharedInstance;

    public void Dispose() => _world.Dispose();

    [Fact]
    public void Three_characters_load_in_parallel_and_a_sweep_drops_queued_loads()
    {
        string[] names = ["a", "b", "c", "d", "e"];
        foreach (var name in names) Add(ClassesType.CHARACTER_PREFAB, name);
        Start();
        foreach (var name in names) Load(name);
        // The five loads spread over channels 1 to 3 as two, two and one. One per channel can run,
        // and the others wait behind it.
        Assert.Equal([2, 2, 1],
            new uint[] { 1, 2, 3 }.Select(channel => Manager.GetAsyncActionQueue(ResourcesManager.MakeUInt32ToUInt64High(channel)).Count));
        // This frame sets a, b and c going. The sweep then drops the waiting d and e, so d never
        // answers and e does so just because it is requested again.
        Manager.Update(0.02f);
        ResourcesManager.StopAllLoadingCoroutines();
        // What was dropped can be asked for again.
        Load("e");
        _world.StepUntil(Manager.IsAllAsyncActionQueueEnd);
        Assert.Equal(["a", "b", "c", "e"], _answers.Order());
    }

    [Theory]
    [InlineData(ClassesType.UI_PREFAB, 5, 3)]
    [InlineData(ClassesType.PREFAB, 0, 1)]
    public void A_panel_opens_five_dependencies_per_frame_and_runs_all_callbacks_at_once(ClassesType kind, int openAfterOneFrame, int runTogether)
    {
        // The parts are added while the arguments are evaluated, so they get codes 1 to 7 and the
        // panel gets 8.
        Add(kind, "panel", [.. Enumerable.Range(0, 7).Select(i => Add(ClassesType.MESH, "part" + i))]);
        Start();
        for (var i = 0; i < 3; i++) Load("panel");
        Manager.Update(0.02f);
        // A UI panel opens five of its seven dependencies in the first frame, while a plain prefab
        // has none open yet. In the end both have eight bundles, the parts and their own.
        Assert.Equal(openAfterOneFrame, Manager.AssetsBundleInfosCount);
        _world.StepUntil(Manager.IsAllAsyncActionQueueEnd);
        Assert.Equal(8, Manager.AssetsBundleInfosCount);
        // One more may have had its turn in the same frame.
        Assert.InRange(_answers.Count, runTogether, runTogether + 1);
        _world.StepUntil(() => _answers.Count == 3);
        Assert.All(_answers, answer => Assert.Equal("panel", answer));
    }

    [Fact]
    public void A_bundle_closed_before_the_read_is_reopened_and_a_damaged_dependency_does_not_block()
    {
        Add(ClassesType.PREFAB, "cart", Add(ClassesType.MESH, "wheel"));
        // The wheel was added first and has code 1, so this damages the dependency and leaves the
        // cart's own 2.bundle intact.
        _world.Data($"Assets/Resources/{Folder}1.bundle", "no zip");
        Start();
        var entry = Manager.GetAssetFileClasses(Folder + "cart", ".prefab")!;
        Manager.SyncLoadBundleInfo(entry, true);
        Load("cart");
        // A running load is looked up by the origin path in capitals.
        Assert.True(Manager.IsLoadingAsset(entry.m_originPath.ToUpperInvariant(), out var load));
        // Waits until the load has reached the bundle step, so that the release below takes the
        // open bundle away from under it.
        _world.StepUntil(() => load!.m_asyncStep == AsyncActionStep.AsyncloadBundle);
        Manager.ReleaseImmediatelyUnloadBundle(true);
        _world.StepUntil(() => _answers.Count > 0);
        Assert.Equal(["cart"], _answers);
        Assert.NotEqual(0, _world.Errors.RemoveAll(error => error.Contains("1.bundle")));
    }

    [Fact]
    public void Two_sounds_loading_in_parallel_get_separate_sources()
    {
        foreach (var name in (string[])["hit", "cry"]) Add(ClassesType.AUDIOCLIP, name, ".mp3");
        Start();
        // Both requests are made before a frame passes. A source has to be reserved at the
        // request, or cry would get the one that hit is waiting for.
        SoundSource? hit = SFXManager.Instance.Play2DSound(Folder + "hit"), cry = SFXManager.Instance.Play2DSound(Folder + "cry");
        Assert.NotNull(hit);
        Assert.NotSame(hit, cry);
        // Neither bundle holds a sound, so both sources are free again.
        _world.StepUntil(Manager.IsAllAsyncActionQueueEnd);
        Assert.Same(hit, SFXSystem.Instance.GetFreeSource());
    }

    [Theory]
    [InlineData(0, "source", false)]   // flat
    [InlineData(1, "source", false)]   // at a point
    [InlineData(2, "source", false)]   // on an object
    [InlineData(0, "source", true)]
    [InlineData(1, "source", true)]
    [InlineData(0, "name", false)]
    [InlineData(0, "all", false)]
    [InlineData(0, "source", true, ".mp3")]   // The builder lists all sounds like this.
    public void A_loop_stopped_during_its_load_does_not_play_and_a_later_one_does(int kind, string stopped, bool isStartedAgain,
        string listed = ".wav")
    {
        // The first entry gets code 1, and the default bundle that Add writes is replaced below by
        // one with a second of silence. The listed extension may differ from the .wav inside.
        Add(ClassesType.AUDIOCLIP, "wheels", listed);
        File.WriteAllBytes($"{_world.DataFolder}/Assets/Resources/{Folder}1.bundle",
            FileSet.Zip([new("wheels.wav", BattleSpeechTests.Silence(seconds: 1))]));
        Start();
        var sounds = SFXManager.Instance;
        var first = Begin();
        // No frame has passed since Begin, so the sound is stopped while its load is still
        // pending. The prefix "wh" matches wheels.
        if (stopped == "source") sounds.StopSound(first);
        if (stopped == "name") sounds.StopSoundByPrefixName("wh");
        if (stopped == "all") sounds.StopAllSound();
        var second = isStartedAgain ? Begin() : null;
        // Those who ask for a file that is loading already get it a little later.
        _world.StepUntil(() => Manager.IsAllAsyncActionQueueEnd() && ResourcesManager.m_unLockedAction.Count == 0);
        // SingleOrDefault throws if two sources play, so this also shows that the stopped request
        // did not start next to the new one. Without a second start it expects null.
        Assert.Equal(second, SFXSystem.Instance.Sources.SingleOrDefault(source => source.IsPlaying));
        sounds.StopSound(second);
        Assert.DoesNotContain(SFXSystem.Instance.Sources, source => source.IsPlaying);

        // Starts the loop flat, at a fixed point or attached to an object, and returns the source
        // reserved for it.
        SoundSource? Begin() => kind switch
        {
            0 => sounds.Play2DSound(Folder + "wheels", loop: true, type: ESoundType.EST_Wav),
            1 => sounds.Play3DSound(Folder + "wheels", Maths.Vector3.One, loop: true, type: ESoundType.EST_Wav),
            _ => sounds.Play3DSound(Folder + "wheels", new GameObject("Cart").Transform, loop: true, type: ESoundType.EST_Wav),
        };
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_model_loads_its_shared_animations_and_works_without_damaged_ones(bool isBroken)
    {
        Add(ClassesType.ANIMATION_PREFAB, "moves");
        Add(ClassesType.CHARACTER_PREFAB, "dancer");
        if (isBroken) _world.Data($"Assets/Resources/{Folder}1.bundle", "no zip");
        Start();
        EngineObject? dancer = null;
        // The dancer must arrive even if the animations fail. Their bundle record is kept in
        // DicAnimationBundles under the instance number of the loaded model, with code 1 for
        // moves, or there is no record when 1.bundle is damaged.
        Manager.AsyncLoadFileAssets(Manager.GetAssetFileClasses(Folder + "dancer", ".prefab"), (asset, _) => dancer = asset,
            animations: new(Folder + "moves.prefab"));
        _world.StepUntil(() => dancer != null);
        Assert.Equal(isBroken ? null : 1u, AnimationLoader.DicAnimationBundles.GetValueOrDefault(dancer!.InstanceId)?.fileClasses!.m_assetsCode);
        Assert.Equal(isBroken, _world.Errors.RemoveAll(error => error.Contains("1.bundle")) > 0);
    }

    [Fact]
    public void A_pooled_model_finds_missing_clips_in_its_shared_animations()
    {
        Add(ClassesType.ANIMATION_PREFAB, "moves");
        Add(ClassesType.CHARACTER_PREFAB, "dancer");
        // The clip's last key is at 2, which is the length of 2 expected below. The dancer's own
        // bundle holds no clip.
        _world.Bundle($"Assets/Resources/{Folder}1.bundle", ("moves.tree.xml", "<Node/>"),
            ("bow.clip.xml", """<Clip><K v="x" k="0:0 2:1"/></Clip>"""));
        Start();
        GameObjectPoolManager.Create();
        GameObjectPoolManager.Instance.CreatePool("Scene");
        var dancer = ZuzOzidi.GameAssetsLoader.LoadModelFromPool(Folder + "dancer")!.GameObject;
        // Ties the open moves bundle to this model, and that is where the player gets bow from. A
        // name found in neither place, such as jump, must be reported as absent.
        AnimationLoader.CacheAnimationBundle(dancer, Manager.SyncLoadBundleInfo(Manager.GetAssetFileClasses(Folder + "moves", ".prefab")!, false));
        var player = new ZuzOzidi.AnimationPlayer();
        player.Initialize(dancer.Add<ClipPlayer>());
        Assert.Equal((2f, false), (player.GetClipLength("bow"), player.HasClip("jump")));
        GameObjectPoolManager.Destroy();
    }

    [Fact]
    public void A_lightmap_load_returns_its_bundle_and_disposal_drops_all_callbacks()
    {
        Add(ClassesType.LIGHTMAP, "light");
        Add(ClassesType.PREFAB, "dropped");
        Start();
        Load("dropped");
        // One frame gets the load under way, so disposal meets a load in progress and not just a
        // queued one.
        Manager.Update(0.02f);
        Manager.DisposeAction(false);
        EngineObject? light = null;
        Manager.AsyncLoadAsset(Folder + "light", ".prefab", (asset, _) => light = asset);
        // Also waits for the bundle of the dropped load to finish, so that a late callback would
        // have shown up in the answers.
        _world.StepUntil(() => light != null && AssetBundleLoader.Instance.DownloadingAssetCount == 0);
        Assert.IsType<Bundle>(light);
        Assert.Empty(_answers);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Failed_bundles_are_logged_only_with_the_debug_option(bool tells)
    {
        Add(ClassesType.PREFAB, "gate");
        _world.Data($"Assets/Resources/{Folder}1.bundle", "no zip");
        Start();
        AssetBundleLoader.Instance.DebugErrorsInfo = tells;
        Load("gate");
        _world.StepUntil(() => _answers.Count > 0);
        // The loader is shared, so the option is reset before the assertion, which could end the
        // test early.
        AssetBundleLoader.Instance.DebugErrorsInfo = false;
        // Remove returns true just when this exact text was logged, so the result can be compared
        // with the option directly.
        Assert.Equal(tells, _world.Errors.Remove("AssetBundleLoader error: code 1: 1 is not a valid asset bundle."));
        _world.Errors.RemoveAll(error => error.Contains("1.bundle"));
    }

    [Fact]
    public void A_synchronous_load_of_a_bundle_completes_the_pending_ones()
    {
        Add(ClassesType.PREFAB, "gate");
        Start();
        var entry = Manager.GetAssetFileClasses(Folder + "gate", ".prefab")!;
        var records = new List<AssetBundleInfo?>();
        // Two requests for one bundle, started by the update below and still unfinished when the
        // synchronous load comes in.
        AssetBundleLoader.Instance.AsyncLoadAssetBundle(entry, records.Add, true);
        AssetBundleLoader.Instance.AsyncLoadAssetBundle(entry, records.Add, true);
        AssetBundleLoader.Instance.UpdateLoadingBundle();
        var record = Manager.SyncLoadBundleInfo(entry, true);
        // Both callbacks have run by the time the synchronous call returns, with the very record
        // it returned. A second record for the same file would break the count of one.
        Assert.Equal([record, record], records);
        Assert.Equal((0, 1), (AssetBundleLoader.Instance.DownloadingAssetCount, Manager.AssetsBundleInfosCount));
    }

    [Fact]
    public void A_superseded_load_returns_its_buffer()
    {
        var code = Add(ClassesType.PREFAB, "gate");
        // Replaces the bundle that Add wrote with one in decompressed form.
        File.WriteAllBytes($"{_world.DataFolder}/Assets/Resources/{Folder}{code}.bundle",
            BundleFile.Write([("gate.tree.xml", "<Node/>"u8.ToArray())], isDecompressed: true));
        Start();
        var entry = Manager.GetAssetFileClasses(Folder + "gate", ".prefab")!;
        for (var i = 0; i < 3; i++)
        {
            // Each round starts a background load, overtakes it with a synchronous one and closes
            // the bundle again, which leaves three superseded loads to clean up.
            AssetBundleLoader.Instance.AsyncLoadAssetBundle(entry, _ => { }, true);
            AssetBundleLoader.Instance.UpdateLoadingBundle();
            Assert.NotNull(Manager.SyncLoadBundleInfo(entry, true));
            Manager.ReleaseAssetBundleInfo(entry, true, false);
        }
        // With a limit of 0 Unload can bring the total to zero only when the buffers have been
        // given back. A buffer kept by a superseded load would hold the total above zero. The
        // limit is set to -1 afterwards because the instance is shared.
        var buffers = ResourcesMemoryBlockManager.sharedInstance;
        buffers.SetMaxMemeorySizeLimit(0);
        _world.StepUntil(() =>
        {
            buffers.Unload();
            return buffers.GetAllMemorySize == 0;
        });
        buffers.SetMaxMemeorySizeLimit(-1);
    }

    [Fact]
    public void A_shared_texture_keeps_its_bundle_open_until_the_last_release()
    {
        Devices.HeadlessDevice.Use();
        _catalogue.Add($"-\nTEXTURE\n1\n1\nAssets/Resources/{Folder}\n-\nflag.png\n0\nFalse");
        // Add is not used here, so the folder must be made first; WriteAllBytes does not create
        // it.
        Directory.CreateDirectory($"{_world.DataFolder}/Assets/Resources/{Folder}");
        File.WriteAllBytes($"{_world.DataFolder}/Assets/Resources/{Folder}1.bundle",
            FileSet.Zip([new("flag.png", new Texture2D(2, 2).EncodePng())]));
        Start();
        var textures = new List<Texture2D?>();
        TextureLoader.AsyncLoadTexture(Folder + "flag", "", textures.Add);
        TextureLoader.AsyncLoadTexture(Folder + "flag", "", textures.Add);
        _world.StepUntil(() => textures.Count == 2);
        textures.Add(TextureLoader.SyncloadTexture(Folder + "flag"));
        Assert.NotNull(Assert.Single(textures.Distinct()));
        var record = Assert.Single(Manager.AssetsBundleInfos);
        // Two background loads and a synchronous one share one texture object, yet each counts as
        // a reference on the bundle.
        Assert.Equal(3, record.RefCount);

        // A release works by object or by path and takes one reference. After two of three the
        // sweep must leave the texture loaded; the third brings the count to 0 and unloads it.
        TextureLoader.UnloadTexture(textures[0]);
        TextureLoader.UnloadTexture(Folder + "flag");
        TextureLoader.Sweep();
        Assert.True(textures[0]!.IsLoaded);
        TextureLoader.UnloadTexture(Folder + "flag");
        Assert.Equal((false, 0), (textures[0]!.IsLoaded, record.RefCount));
        // Whoever else has it from the same file still sees it.
        Assert.Equal(16, textures[0]!.Bytes.Length);

        TextureLoader.SyncloadTexture(Folder + "flag");
        // Closes the bundle although the texture is in use. After a frame, a new request must open
        // the file again instead of handing out the lost texture.
        Manager.UnloadBundle(record, true);
        _world.Game.Step(0.02f);
        Assert.True(TextureLoader.SyncloadTexture(Folder + "flag") != null);
        TextureLoader.UnloadTexture(Folder + "flag");
    }

    [Theory]
    [InlineData("EN_US", "english")]
    [InlineData("ZH_CN", "sign")]
    public void A_language_variant_replaces_the_common_asset(string language, string expected)
    {
        uint sign = Add(ClassesType.PREFAB, "sign"), english = Add(ClassesType.PREFAB, "english");
        Directory.CreateDirectory(_world.DataFolder + "/PrefabsInfo");
        // Numbers have their low byte first: one group, a name of five bytes, one pair. The pair
        // that follows is the variant's code, 2, and the code of the asset it replaces, 1.
        byte[] group = [1, 0, 0, 0, 5, 0, .. "EN_US"u8, 1, 0, 0, 0];
        File.WriteAllBytes(_world.DataFolder + "/PrefabsInfo/multVersionConfig.bin",
            [.. group, .. BitConverter.GetBytes(english), .. BitConverter.GetBytes(sign)]);
        // ZH_CN has no group in the file, so sign stays as it is.
        Start(language);
        Load("sign");
        _world.StepUntil(() => _answers.Count > 0);
        Assert.Equal([expected], _answers);
    }

    [Fact]
    public void Shader_bundles_stay_open_and_variants_are_created_at_startup()
    {
        Devices.HeadlessDevice.Use();
        Add(ClassesType.SHADER, "shaders");
        _world.Bundle($"Assets/Resources/{Folder}1.bundle", ("common.shadervariants",
            $"""<Variants><Variant shader="{MaterialManager.ShaderCharacterMapCap}" keywords="USE_RIMLIGHT" skinned="true"/></Variants>"""));
        Start();
        var materials = new MaterialManager();
        materials.Initialize();
        var made = Assert.Single(materials.ShaderVariantCollections);
        Assert.True(made is { IsWarmedUp: true, Variants: [{ Skinned: true, Keywords: ["USE_RIMLIGHT"] }] });
        // A pinned record holds a special value in place of a count, which marks it as staying
        // open.
        Assert.Equal(AssetBundleInfo.Pinned, Assert.Single(Manager.AssetsBundleInfos).RefCount);
    }

    [Theory]
    [InlineData("ask, ask", "1 2", true)]
    [InlineData("ask, open", "1", true)]
    [InlineData("ask, close", "", false)]
    [InlineData("ask, close all", "", false)]
    [InlineData("ask, close, ask", "2", true)]
    [InlineData("ask, close the panel around it", "", false)]
    public void A_loading_panel_reaches_all_callers_unless_it_was_closed(string steps, string answered, bool isOpen)
    {
        StartWithShop();
        // The surrounding panel exists just for the step that destroys it; otherwise Shop opens
        // without a parent.
        var (asked, around) = (0, steps.EndsWith("around it") ? new GameObject("Market", typeof(RectTransform)).Add<UIScene>() : null);
        foreach (var step in steps.Split(", "))
            if (step == "ask")
            {
                // Copied into a variable of its own, so the callback reports the number of its
                // request and not the latest one.
                var number = $"{++asked}";
                UIManager.Instance.OpenSceneAsyncInternal<LuaUIBaseExecutor>("Shop", _ => _answers.Add(number), 0, 100, showLoaindgState: false,
                    parentObject: around);
            }
            else if (step == "open") LuaCallCS.TryOpenUIScene("Shop", 100, "");
            else if (step == "close") LuaCallCS.TryCloseUIScene("Shop");
            else if (around != null) EngineObject.DestroyNow(around.GameObject);
            else UIManager.Instance.CloseAllScene();
        _world.StepUntil(() => Manager.IsAllAsyncActionQueueEnd() && ResourcesManager.m_unLockedAction.Count == 0);
        // No frame passes between the steps, so closing hits a load that is still pending. Closing
        // drops the callbacks made before it, which is why "ask, close, ask" answers just 2.
        Assert.Equal((answered, isOpen), (string.Join(' ', _answers), UIManager.Instance.FindUISceneByName("Shop") is { active: true }));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_picture_set_by_a_script_keeps_its_bundle_open_until_it_is_destroyed(bool isMaterial)
    {
        Devices.HeadlessDevice.Use();
        var picture = Add(ClassesType.TEXTURE, "flag", ".png");
        // The picture is listed as a dependency, with code 1, and the material or panel that names
        // it gets code 2. Both default bundles are replaced below.
        var shown = Add(isMaterial ? ClassesType.MATERIAL : ClassesType.UI_PREFAB, "sail", isMaterial ? ".mat" : ".prefab", picture);
        File.WriteAllBytes($"{_world.DataFolder}/Assets/Resources/{Folder}{picture}.bundle",
            FileSet.Zip([new("flag.png", new Texture2D(2, 2).EncodePng())]));
        _world.Bundle($"Assets/Resources/{Folder}{shown}.bundle", isMaterial
            ? ("sail.mat.xml", "<Material shader=\"Carvane/NoLit/Diffuse\" _MainTex=\"flag\"/>")
            : ("sail.ui.xml", "<RawImage picture=\"flag\"/>"));
        Start();
        var mast = new GameObject("Mast", typeof(RectTransform), typeof(Image));
        if (isMaterial) LuaCallCS.ChangeSpriteMaterial(mast, Folder + "sail");
        else LuaCallCS.AsyncAddChildPanel(mast.Transform, Folder + "sail", "Sail", null);
        _world.StepUntil(() => Picture() != null);
        // 50 frames of 0.02 are a full second, long enough for an idle bundle to be closed, so the
        // picture survives only if something holds its bundle.
        Step(50);
        Assert.True(Picture() != null);

        EngineObject.Destroy(mast);
        // Destruction gives the references back, and the idle time then closes both bundles.
        Step(50);
        Assert.Equal(0, Manager.AssetsBundleInfosCount);

        Texture? Picture() => isMaterial ? mast.Get<Image>()!.Material.OrNull()?.MainTexture
            : mast.Transform.ChildCount > 0 ? mast.Transform.Child(0).GameObject.Get<RawImage>()!.Picture : null;

        // Advances the game and the manager together: the game carries out destruction, and the
        // manager closes idle bundles.
        void Step(int frames)
        {
            for (; frames > 0; frames--)
            {
                _world.Game.Step(0.02f);
                Manager.Update(0.02f);
            }
        }
    }

    [Fact]
    public void A_persistent_panel_can_open_while_its_template_loads()
    {
        StartWithShop();
        // A panel is requested in the background, opened directly one frame later and closed once
        // the background load is over. Twenty rounds also cover a panel that is still around from
        // the round before.
        for (var i = 0; i < 20; i++)
        {
            UIManager.Instance.OpenSceneAsyncInternal<UIScene>("Shop", null, 0, 100, showLoaindgState: false, persistentPanel: true);
            Manager.Update(0.02f);
            var shop = UIManager.Instance.OpenScene<UIScene>("Shop", persistentPanel: true);
            _world.StepUntil(Manager.IsAllAsyncActionQueueEnd);
            UIManager.Instance.CloseScene(shop, play: false);
        }
    }

    /// <summary>
    /// Calls Start itself, so assets must be added before it. The canvas template has to be
    /// packaged before UIManager.Create, and the panel table written before LoadUIPrefabSpriteInfo
    /// reads it.
    /// </summary>
    private void StartWithShop()
    {
        var code = Add(ClassesType.UI_PREFAB, "Shop");
        _world.Bundle($"Assets/Resources/{Folder}{code}.bundle", ("Shop.ui.xml", "<Node/>"));
        _world.Packaged("resources/Default/UI/CanvasRoot.ui.xml", File.ReadAllText(PanelWorld.Templates + "/Default/UI/CanvasRoot.ui.xml"));
        Start();
        var table = new DataWriter();
        table.Texts([]);
        table.Texts([]);
        // One row, which leads from the panel name Shop to the path Prefabs/Things/Shop.
        table.Write(1);
        table.Text("Shop");
        table.Text(Folder + "Shop");
        table.Write((byte)0);
        for (var rest = 0; rest < 6; rest++) table.Write(0);
        Directory.CreateDirectory(_world.DataFolder + "/PrefabsInfo");
        File.WriteAllBytes(_world.DataFolder + "/PrefabsInfo/UIPrefabPath.bin", table.ToArray());
        UIManager.Create();
        UIManager.Instance.LoadUIPrefabSpriteInfo();
    }

    private uint Add(ClassesType kind, string name, params uint[] dependencies) => Add(kind, name, ".prefab", dependencies);

    /// <summary>
    /// The code is the entry's position from 1 and serves as file code, assets code and bundle
    /// name, so the first asset lies in 1.bundle. Dependencies are codes returned by earlier calls
    /// and get a line each after their count. The default bundle holds a node with the asset's
    /// name, which is what Load later reports.
    /// </summary>
    private uint Add(ClassesType kind, string name, string extension, params uint[] dependencies)
    {
        var code = (uint)_catalogue.Count + 1;
        var needs = string.Concat(dependencies.Select(dependency => dependency + "\n"));
        _catalogue.Add($"-\n{kind}\n{code}\n{code}\nAssets/Resources/{Folder}\n-\n{name}{extension}\n{dependencies.Length}\n{needs}False");
        _world.Bundle($"Assets/Resources/{Folder}{code}.bundle", ($"{name}.tree.xml", $"<Node name=\"{name}\"/>"));
        return code;
    }

    private void Start(string language = "EN_US")
    {
        _world.Data("ClassesResources.bin", $"{_catalogue.Count}\n-\n{string.Join('\n', _catalogue)}");
        _world.Start(GameLoadMode.BUNDLELOAD, language);
    }

    /// <summary>
    /// A failed load is noted as "nothing", so a missing callback can be told from an empty result.
    /// </summary>
    private void Load(string name) => Manager.AsyncLoadAsset(Folder + name, ".prefab", (asset, _) => _answers.Add(asset?.Name ?? "nothing"));
}
