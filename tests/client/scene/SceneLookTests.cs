/*
 * Checks what changes the look of the whole picture: glow, wavering air, colour tables, the light
 * that monsters bring, and also frame rate, music and who is drawn. The constructor fills the
 * tables and then makes the scene manager anew, since that reads them only once. The private Enter
 * sets the strength of the device, the quality and the weather rules before it enters the map. The
 * tests then read the post-processing components through Effect, or the cameras, the layers and
 * the lightmaps.
 */
using Common;
using Mirad.Engine;
using VisualEffect;
using VisualEffect.PostProcessing;
using Xunit;
using static Mirad.GameSettingManager;

namespace Mirad.Tests;

/// <summary>Effects on the whole picture, the light that a monster brings, and the frame rate.</summary>
public sealed class SceneLookTests : FightTest
{
    public SceneLookTests() : base(clientRun: false)
    {
        Table("Art", "Index,Glow_Intensity,Glow_PixelOffset,BlurIterations\nfield,1.5,2,3");
        Table("MapWeather", "ID,WiggleSize,WiggleIntensity,WiggleCenter,WiggleRange,Lightmap\n1,4,2,0.25 0.75,0.5,1\n2,,,,,3");
        // Manor is in both lists and NormalMain only in the first; the glow test below expects
        // glow on NormalMain alone.
        Table("globalSetupText", $"""
            Index,Param,Param2
            MapAI_ScenesShow_singlepve,,{(int)EMapAI.NormalMain} {(int)EMapAI.Manor}
            MapAI_ScenesShow_gvg,,{(int)EMapAI.Manor}
            """);
        Table("MonsterBase", "ID,Name,Type,Model,ModelScal,DieEffect,AttrBase\n31,wolf,0 0,1,1,999,1 1000\n32,owl,0 0,1,1,999,1 1000");
        UniCinematic.CinematicManager.Create();
        // The scene reads the kinds of maps when it is made.
        GameSceneManager.Destroy();
        GameSceneManager.Create();
    }

    /// <summary>
    /// The component itself is returned, so a test can keep it and watch its settings change.
    /// </summary>
    private static T Effect<T>() where T : PostProcessingComponentBase =>
        VisualEffectManager.Instance.PostProcessBehaviour!.GetPostProcessingComponent<T>()!;

    private void Enter(bool strong, EGameQuality quality = EGameQuality.High, EMapAI kind = EMapAI.NormalMain)
    {
        Root.m_feature[Root.SupportFeatureHighPerformanceIndex] = strong;
        GameSettingManager.Instance.SetGameQuality((int)quality);
        // The map begins with weather 1. Task 100 brings weather 2, whose row has no wavering, and
        // task 200 ends that again. Monster 31 is named as one that changes the light.
        Rules("WeatherType,WeatherChange,WeatherID,MapChange,MapChangeParam", "1,100 200,1 2 0,1 31 2 31 2 32,1 2 0.5 1.5 0.75", kind);
        Fighter();
    }

    [Theory]
    [InlineData(true, EGameQuality.High, EMapAI.WildMap, false, true)]
    [InlineData(true, EGameQuality.High, EMapAI.NormalMain, true, true)]
    [InlineData(true, EGameQuality.High, EMapAI.Manor, false, true)]
    [InlineData(true, EGameQuality.Medium, EMapAI.NormalMain, false, false)]
    [InlineData(false, EGameQuality.High, EMapAI.NormalMain, false, false)]
    public void A_map_glows_and_wavers_where_the_device_can_afford_it(bool strong, EGameQuality quality, EMapAI kind, bool glows, bool wavers)
    {
        Enter(strong, quality, kind);
        var (glow, wiggle) = (Effect<GlowComponent>(), Effect<WiggleComponent>());
        Assert.Equal((glows, wavers), (glow.active, wiggle.active));
        var shine = glow.model.settings;
        // Without glow its settings are not filled, so they are compared only where it is on. The
        // first three come from the Art table, the last from the row of weather 1.
        if (glows)
            Assert.Equal((1.5f, 2f, 3, 0.75f), (shine.glowIntensity, shine.pixelOffset, shine.iterations, wiggle.model.settings.wiggleCenter.y));

        Scene.EnableImplementGlow(false);
        Scene.EnableImplementWiggle(false);
        Assert.False(glow.active || wiggle.active);
    }

    [Fact]
    public void The_effects_of_a_level_are_hidden_as_long_as_the_player_wants()
    {
        Write("resources/Scenes/field.scene.xml", """<Scene><Node name="Effects"/></Scene>""");
        PackagedResources.Refresh();
        // The wish is set before the map is entered, so it has to be applied to effects that are
        // loaded later.
        GameSettingManager.Instance.HideSceneEffect = true;
        Fighter();
        var effects = Scene.SceneVFXEffects!;
        Assert.False(effects.ActiveSelf);
        // Entering the same map again keeps the level's object: the reference taken before is
        // still the one that the setting brings back.
        Enter(Field, 3, 3);
        GameSettingManager.Instance.HideSceneEffect = false;
        Assert.True(effects.ActiveSelf);
    }

    [Fact]
    public void The_air_wavers_only_in_weather_that_says_so()
    {
        Enter(strong: true);
        foreach (var (task, wavers) in (ReadOnlySpan<(int, bool)>)[(100, false), (200, true)])
        {
            WeatherManager.Instance.OnTaskComplete(task);
            Assert.Equal(wavers, Effect<WiggleComponent>().active);
        }
    }

    [Theory]
    [InlineData(true, "dies")]
    [InlineData(false, "dies")]
    [InlineData(true, "is out of view")]
    [InlineData(true, "is left behind")]
    [InlineData(true, "dies in a storm")]
    public void A_monster_brings_its_light_and_takes_it_along(bool strong, string way)
    {
        Enter(strong);
        Texture2D[] own = [new(1, 1)], other = [new(1, 1)], stormy = [new(1, 1)];
        // The index is the number in the tables: 1 belongs to the first weather, 2 is the light of
        // the wolf, and 3 belongs to the weather of task 100.
        LightingManager.Instance.GetLightmapInfo("field").dicLightmapDatas[1] = own;
        LightingManager.Instance.GetLightmapInfo("field").dicLightmapDatas[2] = other;
        LightingManager.Instance.GetLightmapInfo("field").dicLightmapDatas[3] = stormy;
        // A piece of ground with the terrain shader lets the test see whether the lightmap also
        // reaches the materials.
        var ground = new GameObject().Add<MeshRenderer>();
        (ground.SharedMaterial, ground.LightmapIndex) = (MaterialManager.Instance.Get(MaterialManager.ShaderTerrainObject), 0);
        SceneLoader.Instance.ListSceneMeshRenders.Add(ground);
        var screen = Effect<ScreenComponent>();

        var (wolf, owl) = (Wolf(1, 5, 5), Wolf(2, 8, 8, kind: 32));
        // Its death would end the light, and it has brought none.
        Receive(new Network.Messages.GS2U_ActorDisapearList { m_info_list = [owl.code] });
        Pass();
        Assert.Same(other[0], RenderSettings.Lightmaps[0]);
        // The light comes on any device, but the paler picture only on a strong one; elsewhere the
        // saturation stays at 1.
        Assert.Equal(strong ? 0.5f : 1, screen.model.settings.saturation, 0.01f);

        var cinematics = UniCinematic.CinematicManager.Instance;
        // The clip sets a saturation of 0.1 of its own. When it ends, the picture has to go back
        // to what the wolf asks for and not to the default.
        cinematics.LoadCinematic(CinematicTest.Cinematic("pale", "clip Pale\ntrack Look\n1 screen 0 0.1 1 1 0 0 0 0\n9 screen 0 0 0 0 0 0 0 1"));
        cinematics.InitCinematic("Pale", null, null, false);
        cinematics.StartCinematic(-1, false);
        cinematics.UpdateCinematic(0.1f);
        Assert.Equal(0.1f, screen.model.settings.saturation);
        cinematics.UpdateCinematic(1);
        Assert.Equal((true, strong ? 0.5f : 1), (cinematics.IsCinematicEnd(), MathF.Round(screen.model.settings.saturation, 2)));

        // As for a script's full-screen view.
        CameraManager.Instance.EnableMainCamera(false);
        Fight(0.2);
        CameraManager.Instance.EnableMainCamera(true);
        Fight(0.2);
        Assert.Equal(strong ? 0.5f : 1, screen.model.settings.saturation, 0.01f);

        if (way == "dies in a storm")
        {
            // The weather goes before the light of the monster, although the wolf is still alive.
            WeatherManager.Instance.OnTaskComplete(100);
            Pass();
            Assert.Same(stormy[0], RenderSettings.Lightmaps[0]);
        }
        switch (way)
        {
            case "dies" or "dies in a storm":
                // The loss of all health comes first and then the death itself.
                Receive(new Network.Messages.GS2U_ObjectHP { m_code = wolf.code, m_value = 0 });
                Receive(new Network.Messages.GS2U_Dead { m_deadActorCode = wolf.code });
                break;
            case "is out of view": Receive(new Network.Messages.GS2U_ActorDisapearList { m_info_list = [wolf.code] }); break;
            // The same map is entered again, so the level stays and only the wolf is gone.
            default: base.Enter(Field, 2, 2); break;
        }
        Pass();
        // When the wolf dies the storm still lasts, so what returns is the light of the present
        // weather and not the one from the beginning.
        var rest = way == "dies in a storm" ? stormy[0] : own[0];
        Assert.Same(rest, RenderSettings.Lightmaps[0]);
        if (way != "is left behind") Assert.Same(rest, ground.SharedMaterial!.GetTexture("_MixLightmap"));
        Assert.False(screen.active);

        // Ten seconds in all, enough for a change of light to be blended to its end. The lighting
        // manager is updated here by hand along with the fight.
        void Pass()
        {
            for (var frame = 0; frame < 100; frame++)
            {
                Fight(0.1);
                LightingManager.Instance.Update(0.1f);
            }
        }
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_pause_slows_the_frames_and_keeps_the_rate_that_effects_count_with(bool strong)
    {
        var config = GameConfigManager.Instance;
        (config.m_targetFPS, config.m_lowPerformaceTargetFPS, config.m_applicationPausedTargetFPS) = (50, 25, 5);
        Enter(strong);
        // With the pause, the frames drop to 5 on both devices, while GameFPS stays at 50 or 25.
        // Effects that count in frames would otherwise run at the wrong pace.
        Scene.SettingGameFPS(true);
        Assert.Equal((strong ? 50 : 25, 5), (Scene.GameFPS, App.TargetFrameRate));
    }

    [Fact]
    public void Of_two_pieces_asked_for_in_a_row_the_second_plays_a_little_later()
    {
        foreach (var piece in (string[])["first", "second"])
            Write($"resources/Sounds/Music/{piece}.wav", BattleSpeechTests.Silence(seconds: 5));
        PackagedResources.Refresh();
        SFXManager.Create();
        Enter(true);
        Scene.TryPlaySceneMusicAndAmbient("Sounds/Music/first");
        Play(10);
        Scene.TryPlaySceneMusicAndAmbient("Sounds/Music/second");
        Play(10);
        // Ten frames after the change the first piece is already gone and the second has not
        // begun. This is the gap between two pieces.
        Assert.False(SFXManager.Instance.IsPlayMusic("Sounds/Music/first") || SFXManager.Instance.IsPlayMusic("Sounds/Music/second"));
        Play(10);
        Scene.TryPlaySceneMusicAndAmbient("");
        Assert.True(SFXManager.Instance.IsPlayMusic("Sounds/Music/second"));
    }

    [Fact]
    public void A_table_of_colours_changes_the_scenery_and_not_the_people()
    {
        Devices.HeadlessDevice.Use();
        Write("resources/Textures/png/ColorCorrection/5.png", new Texture2D(256, 16).EncodePng());
        PackagedResources.Refresh();
        // This replaces the table of the constructor: weather 1 now has a colour table and nothing
        // else.
        Table("MapWeather", "ID,ColorCorrection\n1,5");
        Enter(true);
        var cameras = CameraManager.Instance;
        Assert.Equal("second", AfterASecond());

        // A cinematic has colours of its own.
        var cinematics = UniCinematic.CinematicManager.Instance;
        // While this clip plays, the colour table must be off. It has to be back after the end,
        // and the second camera with it.
        cinematics.LoadCinematic(CinematicTest.Cinematic("plain", "clip Plain\ntrack Look\n1 screen 4 0 0 0 0 0 0 1\n9 end off"));
        cinematics.InitCinematic("Plain", null, null, false);
        cinematics.StartCinematic(-1, false);
        cinematics.UpdateCinematic(0.1f);
        Assert.False(Effect<LUTColorCorrectionComponent>().active);
        cinematics.UpdateCinematic(1);
        Assert.Equal("second", AfterASecond());

        // Those who are hidden for a story are not shown by the second camera.
        cameras.GetCinematicCamera(false);
        // Neither camera draws the people now: the main one leaves them out, and the second one is
        // gone.
        Assert.Equal("", AfterASecond());
        cameras.ResetCinemaitcCamera();
        Assert.Equal("second", AfterASecond());

        // The same level again, through a ripple.
        Enter(true);
        Fight(3);
        Assert.Equal("second", AfterASecond());
        // After a warning of low memory the next entry does without the second camera, and the
        // main camera draws the people itself.
        OptimizeManager.Instance.RecievedLowMemoryWarning();
        Enter(true);
        Fight(3);
        Assert.Equal("main", AfterASecond());

        // The cameras that draw the people.
        string AfterASecond()
        {
            Fight(1);
            return ((cameras.mainCamera!.CullingMask & LayerUtils.Players_Mask) != 0 ? "main" : "") + (cameras.topCamera != null ? "second" : "");
        }
    }

    [Fact]
    public void On_a_map_that_glows_a_cinematic_hides_the_effects_on_the_people_it_hides()
    {
        Write("resources/Prefabs/VFX/aura.tree.xml", "<ParticleSystem/>");
        PackagedResources.Refresh();
        Enter(true);
        // The effect is bound to the player and, on a map that glows, lies in a layer of its own.
        // Hiding the players' layers alone would leave it in the picture.
        var aura = ZuzOzidi.VFXManager.Instance.Get(Scene.localPlayer!.PlayVFX("aura", null, bind: true))!.gameObject!;
        var cameras = CameraManager.Instance;
        Assert.Equal((true, LayerUtils.GlowEffect), (IsSeen(), aura.Layer));
        cameras.GetCinematicCamera(false);
        Assert.False(IsSeen());
        cameras.ResetCinemaitcCamera();
        Assert.Equal((true, LayerUtils.GlowEffect), (IsSeen(), aura.Layer));

        // The shift is done before the "and": the mask is moved down by the number of the layer
        // and its lowest bit is kept. A mask of 8 shows layer 3, as 8 >> 3 is 1.
        bool IsSeen() => (cameras.mainCamera!.CullingMask >> aura.Layer & 1) != 0;
    }

    [Theory, InlineData(false), InlineData(true)]
    public void On_a_map_that_wavers_a_teleport_arrives_and_the_map_wavers_on(bool changesSettings)
    {
        GameConfigManager.Instance.wiggleFrameTime = 30;
        Enter(true);
        Scene.SettingGameFPS();
        // The teleport sends a ripple through the same component that makes the air waver, so the
        // two compete for its settings.
        Scene.Teleport(new(15, 0, 9), true);
        Fight(0.5);
        // The settings change in the middle of the ripple, which must neither stop the arrival nor
        // lose the values of the weather.
        if (changesSettings) GameSettingManager.Instance.SetRealPlayerSettingNum(10);
        Fight(6);
        var air = Effect<WiggleComponent>();
        Assert.Equal((15, true), (Scene.localPlayer!.position.x, Scene.localPlayer.HasFlag(ECharacterFlag.Active)));
        // The 2 is the intensity in the row of weather 1; a value left by the ripple would differ.
        Assert.Equal((true, 2), (air.active, air.model.settings.wiggleIntensity));
        Assert.Single(Requests<Network.Messages.U2GS_FlyMoveTo>());
    }

    [Fact]
    public void Monsters_that_the_settings_hide_are_not_shown_by_a_photo_or_an_idle_fight()
    {
        Write("resources/Scenes/guaji.scene.xml", "<Scene><Node name=\"SceneRoot\"/></Scene>");
        PackagedResources.Refresh();
        Enter(true);
        var wolf = Wolf(1, 5, 5);
        GameSettingManager.Instance.HideNormalMonster = true;
        var shadow = wolf.characterSkin!.ShadowSimple!;
        // Hidden by the settings alone, the monster keeps its shadow; the photo takes that away
        // too.
        Assert.True(shadow.Enabled);
        wolf.Hide(Holder.Photo, true);
        Assert.False(shadow.Enabled);
        wolf.Hide(Holder.Photo, false);
        Scene.InitPhotoSetting();
        Scene.ResetPhotoSetting();
        // Several holders can hide a monster, and each gives back only its own hold. The photo has
        // ended, but the setting still holds.
        Assert.False(wolf.HasFlag(ECharacterFlag.Render));
        Scene.LoadAiHostScene(new GameObject().Add<RawImage>(), 8, 8);
        Assert.True(Scene.IsOnHookShown);
        Scene.UnLoadAiHostScene();
        // Showing and leaving the idle fight must not lift the setting's hold either; only
        // switching the setting off does.
        Assert.False(wolf.HasFlag(ECharacterFlag.Render));
        GameSettingManager.Instance.HideNormalMonster = false;
        Assert.True(wolf.HasFlag(ECharacterFlag.Render));
    }

    [Fact]
    public void Who_comes_hidden_into_a_crowd_has_a_shadow_once_it_is_shown()
    {
        Write($"resources/{AssetsPathManager.StaticShadow}.tree.xml", "<Node name=\"spot\"/>");
        PackagedResources.Refresh();
        Enter(true, kind: EMapAI.Manor);
        var spot = new KD_ShadowSimpleEx();
        // The figure starts in the hidden layer, and its shadow is made in that state.
        var stranger = new GameObject { Layer = LayerUtils.Hide };
        spot.Init(stranger.Transform);
        spot.Update();
        // The layer changes before the shadow is enabled, and the update that follows has to carry
        // the new layer over to the spot.
        stranger.Layer = LayerUtils.LocalPlayer;
        spot.Enabled = true;
        spot.Update();
        var spots = KD_ShadowManager.Manager().Transform;
        // The spot made last is the last child of the manager, which is how it is found among any
        // others.
        Assert.Equal(LayerUtils.LocalPlayer, spots.Child(spots.ChildCount - 1).GameObject.Layer);
    }

    [Fact]
    public void The_people_of_a_map_step_out_of_a_photo_and_come_back()
    {
        Table("Npc", "ID,type,multiple\n60,1,100");
        // The stub has to be written before Enter, because people are placed when the map is
        // loaded.
        Map("field", MapText.Element("NpcStub", "Smith", 4, 4, MapText.Number("m_id", 1) + MapText.Number("m_dataId", 60)));
        Enter(true);
        var smith = Scene.entities!.FindAll<VeRazov.Npc>().Single();
        Scene.InitPhotoSetting();
        // Only the group of the map's people is switched off here; the reset has to bring them
        // back without another call for that group.
        Scene.PhotoSetting(GameSceneManager.NpcsIndex, false);
        Assert.False(smith.HasFlag(ECharacterFlag.Render));
        Scene.ResetPhotoSetting();
        Assert.True(smith.HasFlag(ECharacterFlag.Render));
    }
}
