/*
 * Drives the widgets and script functions that show models, effects and masks in panels, and
 * checks the result on the objects themselves: rotation, playing animation, material values,
 * layers. A test typically opens a small layout, obtains a character, effect or light, hands it to
 * a widget directly or through a script, and then sends taps and swipes. Tests with characters
 * move time on through After, which must run before they expect a loaded model or a changed
 * animation. Script callbacks report through say, and Heard returns their words joined by spaces.
 */
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

public sealed class ModelWidgetTests : WidgetTest
{
    /// <summary>
    /// The model needs clips named idle and attack_1, because the tap tests, the dragon one
    /// included, wait for those names.
    /// </summary>
    private const int HeroModel = 10;

    /// <summary>The animation that a character plays some seconds later.</summary>
    private string? After(Character character, float seconds)
    {
        // Whole frames are run until the sum reaches the requested time, so the last step may
        // overshoot by less than a frame. With zero seconds nothing advances and the current
        // animation is simply read.
        for (var time = 0f; time < seconds; time += Frame)
        {
            // Resources, avatars, the character and the frame all advance by the same step.
            // Leaving one out would let loading, animation and widget timers drift apart.
            ResourcesManager.sharedInstance.Update(Frame);
            AvatarManager.Instance.Update(Frame);
            character.Update(Frame);
            Frames(1);
        }
        // The result is null while the character has no animation yet.
        return character.animation?.AnimationName;
    }

    [Fact]
    public void A_drag_rotates_an_object_with_its_stage_and_clearing_resets_both()
    {
        Open("""<UITouchRotateForObject name="Area" wh="400 400"/><Node name="Thing" rot="0 100 0"/><Node name="Stage"/>""");
        // The release callback comes before the press callback in the arguments, while the tap
        // below is heard as "down up".
        Run("part('Area', 'UITouchRotateForObject'):Set(at('Thing').GameObject, at 'Stage', function() say 'up' end, function() say 'down' end)");
        Swipe("Area", -60, 0);
        Assert.Equal("down up", Heard());
        // A swipe of 60 units to the left adds 60 degrees: the object goes from 100 to 160 and the
        // stage from 0 to 60.
        Assert.Equal(160, At("Thing").EulerAngles.y, 0.01f);
        Assert.Equal(60, At("Stage").EulerAngles.y, 0.01f);
        var area = Part<UITouchRotateForObject>("Area");
        area.Clear();
        Assert.Equal(100, At("Thing").EulerAngles.y, 0.01f);

        // A second finger changes nothing.
        area.Set(At("Thing").GameObject);
        // The delta is multiplied by the canvas scale because the widget turns by canvas units,
        // not screen pixels. Each OnDrag with this event therefore adds 30 degrees at any window
        // size.
        PointerEvent first = new(1) { Dragging = true, Delta = new(-30 * area.Canvas!.ScaleFactor, 0) }, second = new(2) { Delta = first.Delta };
        area.OnPointerDown(first);
        area.OnDrag(first);
        // The second finger goes down and up between two drags of the first. If its release ended
        // the drag, the object would stop at 130 instead of reaching 100 + 30 + 30 = 160.
        area.OnPointerDown(second);
        area.OnPointerUp(second);
        area.OnDrag(first);
        Assert.Equal(160, At("Thing").EulerAngles.y, 0.01f);
    }

    [Fact]
    public void A_character_reacts_to_a_tap_but_not_to_a_drag_and_returns_to_idle()
    {
        Open("""<UIShow_PlayerWithRank name="Area" wh="400 400"/>""");
        StartScene();
        var hero = GameSceneManager.Instance.CreateUIPatternObject(0, HeroModel, (int)UIPatternObjectType.Model)!;
        // Gives the new character a moment to load before the widget receives it.
        After(hero, 0.2f);
        Run("part('Area', 'UIShow_PlayerWithRank'):Set(..., function() say 'tap' end, nil, 'attack_1', 'idle')", hero);
        Assert.Equal("idle", After(hero, 2));

        Swipe("Area", -60, 0);
        // The swipe must neither call the tap function nor start attack_1, although it presses and
        // releases on the same area.
        Assert.Equal(("", "idle"), (Heard(), After(hero, 0.1f)));
        Assert.Equal(60, hero.Model!.EulerAngles.y, 0.01f);
        Tap("Area");
        // Tuple elements are evaluated from left to right, so the times add up: attack_1 is read
        // 0.1 seconds after the tap and idle 1.1 seconds after it.
        Assert.Equal(("tap", "attack_1", "idle"), (Heard(), After(hero, 0.1f), After(hero, 1)));
    }

    [Theory]
    [InlineData(true, 4)]
    [InlineData(false, 0)]
    public void A_character_rotated_too_fast_ends_the_drag_unless_it_has_no_dizzy_clip(bool getsDizzy, int lostTurns)
    {
        Open("""<UITouchRotate name="Area" wh="400 400" m_limitSpeed="5"/>""");
        StartScene();
        var hero = GameSceneManager.Instance.CreateUIPatternObject(0, HeroModel, (int)UIPatternObjectType.Model)!;
        After(hero, 0.2f);
        var area = Part<UITouchRotate>("Area");
        area.Set(hero);
        // This flag decides whether turning too fast interrupts the drag; the clips of the model
        // are the same in both cases.
        area.NeedPlaySwimAnimation(getsDizzy);
        // Six units a move is just above the limit of 5 set in the layout, so the whole drag
        // counts as too fast.
        var finger = new PointerEvent { Delta = new(-6 * area.Canvas!.ScaleFactor, 0) };
        area.OnPointerDown(finger);
        for (var i = 0; i < 26; i++) area.OnDrag(finger);
        // With the flag set, the last 4 of 26 moves are ignored: (26 - 4) * 6 = 132 degrees.
        // Without it all count: 26 * 6 = 156. Repeat brings the angle into the range of one turn
        // before the comparison.
        Assert.Equal((26 - lostTurns) * 6, Numbers.Repeat(hero.Model!.EulerAngles.y, 360), 0.01f);
    }

    [Fact]
    public void A_dragon_reacts_to_a_tap_and_keeps_its_rotation()
    {
        Open("""<UIShow_PlayerWithDragon name="Area" wh="400 400"/>""");
        StartScene();
        var dragon = GameSceneManager.Instance.CreateUIPatternObject(0, HeroModel, (int)UIPatternObjectType.Model)!;
        After(dragon, 0.2f);
        // The tap function is nil here, so the tap must play attack_1 without one.
        Run("part('Area', 'UIShow_PlayerWithDragon'):Set(..., nil, 'attack_1', 'idle', '')", dragon);
        Assert.Equal("idle", After(dragon, 2));
        Tap("Area");
        Assert.Equal("attack_1", After(dragon, 0.1f));
        Swipe("Area", -60, 0);
        // Clearing this widget leaves the 60 degrees of the swipe in place, unlike
        // UITouchRotateForObject, which turns its object back.
        Part<UIShow_PlayerWithDragon>("Area").Clear();
        Assert.Equal(60, dragon.Model!.EulerAngles.y, 0.01f);
    }

    [Fact]
    public void A_rider_alternates_idle_and_run_and_rotates_with_the_mount()
    {
        const string Gallop = "ui_lunpan";
        // The table row supplies the clip names and the sound path that the assertions rely on.
        // The path ends in the same constant by which IsPlayingSound is asked later, so the two
        // cannot diverge.
        Table("MountBaseNew", $"ID,Model,Idle,Run,Show,ModleData,RunSound\n1,14,idle_mount,run_mount,idle_mount,1004 1 1.45,Sounds/UI/{Gallop}");
        Open("""<UIShow_PlayerWithMount name="Area" wh="400 400"/>""");
        StartScene();
        var rider = GameSceneManager.Instance.CreateUIPatternPlayer(new() { m_dataId = 1004 })!;
        After(rider, 0.5f);
        // Setting the id is followed by SyncMountState and half a second of updates, so that the
        // mount is there when the widget takes the rider.
        rider.MountId = 1;
        rider.SyncMountState(1);
        After(rider, 0.5f);
        Part<UIShow_PlayerWithMount>("Area").Set(rider);
        // The elements are evaluated in order and each moves time on, so the clips are sampled 8,
        // 10 and 15 seconds after Set.
        Assert.Equal(["idle_mount", "run_mount", "idle_mount"], [After(rider, 8), After(rider, 2), After(rider, 5)]);
        Swipe("Area", -60, 0);
        // The swipe is checked on the skin of the mount, which has to turn by the full 60 degrees.
        Assert.Equal(60, rider.MountSkin!.EulerAngles.y, 0.01f);

        // Steps half a second at a time until the run clip starts, since the sound is expected
        // only then. The loop has no limit: if the clip never came, the test would hang rather
        // than fail.
        while (After(rider, 0.5f) != "run_mount") { }
        Assert.True(SFXManager.Instance.IsPlayingSound(Gallop));
        // Hiding the widget in the middle of a run must silence the sound, though the rider itself
        // stays.
        At("Area").GameObject.SetActive(false);
        Assert.False(SFXManager.Instance.IsPlayingSound(Gallop));

        At("Area").GameObject.SetActive(true);
        while (After(rider, 0.5f) != "run_mount") { }
        // The rider dismounts during a run, which is the second way the sound has to end.
        rider.MountId = 0;
        rider.SyncMountState(0);
        After(rider, 0.1f);
        Assert.False(SFXManager.Instance.IsPlayingSound(Gallop));
    }

    [Fact]
    public void A_relic_floats_beside_a_model_and_is_smaller_there()
    {
        Open("""<Node name="Area"/>""");
        StartScene();
        var model = GameSceneManager.Instance.CreateUIPatternPlayer(new() { m_dataId = 1004 })!;
        After(model, 0.5f);
        model.ShowRelic(1);
        // The relic is read after further updates, as ShowRelic alone need not have placed it yet.
        After(model, 0.5f);
        var relic = model.Relics!.Shown!;
        Assert.Equal((0.6f, null), (relic.BodyScale, relic.BT));
        // Only the height above the model is compared, with a tolerance of 0.05; the sideways
        // distance is not checked.
        Assert.Equal(1.45f, relic.position.y - model.position.y, 0.05f);
    }

    [Fact]
    public void A_model_receives_taps_that_no_widget_covers_and_its_glow_dissolves()
    {
        Open("""<Button name="Beside" xy="300 0"/><Node name="Middle"/>""");
        UIManager.Instance.ActiveEventSystem(EventDisableType.None);
        var camera = new GameObject("Camera").Add<Camera>();
        // The camera stands ten units in front of the origin, where the model is, so the model
        // lies under the middle of the screen.
        camera.Transform.Position = new(0, 0, -10);
        var model = new GameObject("Model").Add<UICubeEventListener>();
        var body = new GameObject("Body").Add<MeshRenderer>();
        body.Transform.SetParent(model.Transform);
        // The bounds give the body an extent of one unit around the origin that a tap can hit. The
        // listener sits on the parent, so a hit on the child's renderer has to reach it.
        body.GameObject.GetOrAdd<MeshFilter>().SharedMesh = new Mesh { Bounds = new(Vector3.Zero, Vector3.One) };
        Run("local model, camera = ...; model:InitEventData(camera, function() say 'hit' end)", model, camera.GameObject);

        // Two misses come first: a tap 300 units beside the model, and a press that starts on the
        // button and is dragged 300 units back over the model before lifting. Neither may count as
        // a hit.
        Tap("Middle", new(-300, 0));
        Pull("Beside", -300, 0);
        Lift();
        Assert.Equal("", Heard());
        Tap("Middle");
        Assert.Equal("hit", Heard());

        // The renderer needs a first material of its own, so that the added one lands at index 1,
        // where the assertion reads it.
        body.SharedMaterial = MaterialManager.Instance.Load("figure");
        var glowing = body.GameObject.Add<UICubeEventListener>();
        Run("local model = ...; model:AddOneRenderMaterail 'figure'; model:MateralStartDissolve()", glowing);
        Seconds(0.5f);
        // Half a second has raised the dissolve value to about 0.5, so it grows by roughly one per
        // second.
        Assert.Equal(0.5f, body.SharedMaterials[1]!.GetFloat("_DissolvePercent"), 0.05f);
        // Disabling the listener must take the added material away again, leaving just the
        // renderer's own.
        glowing.Enabled = false;
        Assert.Single(body.SharedMaterials);
    }

    [Theory]
    [InlineData("cs.UnloadModel(model.GameObject)", "Prefabs/Monsters/Wolf")]
    [InlineData("cs.UnLoadEquipModel(model)", "Prefabs/Monsters/Boar")]
    public void A_model_released_by_a_script_is_removed_from_the_panel_and_reused(string script, string path)
    {
        Open("""<Node name="Area"/>""");
        StartScene();
        var model = GameAssetsLoader.LoadModelFromFile(path).transform!;
        model.SetParent(At("Area"), false);
        // One function receives the game object and the other the transform; both get the same
        // model from the script argument.
        Run("local model = ...; " + script, model);
        Assert.Equal(0, At("Area").ChildCount);
        // Loading the path again must return the very same transform, which shows that the release
        // kept the model for reuse instead of destroying it.
        Assert.Same(model, GameAssetsLoader.LoadModelFromFile(path).transform);
    }

    [Fact]
    public void Particle_settings_apply_to_an_effect_or_by_default_to_the_last_one()
    {
        Write("resources/Prefabs/VFX/sparks.tree.xml", """<Node><ParticleSystem name="Sparks"/></Node>""");
        Open("""<Node name="Area"/>""");
        StartScene();
        var effect = VFXManager.Instance.LoadUIVFX("sparks", true, false)!;
        // The numbers are speed, size and gravity. The second call names no effect and so changes
        // the last one loaded, overriding the first call's 1, 1, 0. The 9s of the third call must
        // not show up.
        Run("cs.SetVfxPSScale(..., 'Sparks', 1, 1, 0); cs.SetVfxPSScale(nil, 'Sparks', 2, 3, 1); cs.SetVfxPSScale(nil, '', 9, 9, 9)", effect);
        var sparks = effect.transform!.Find("Sparks")!.Get<ParticleSystem>()!;
        // A gravity of 1 becomes a downward force of 9.81, so the expected values all stem from
        // the second call.
        Assert.Equal((2, 3, new Vector3(0, -9.81f, 0)), (sparks.StartSpeed, sparks.StartSize, sparks.Force));
    }

    [Theory]
    [InlineData("UIMask", "Skills/hit")]
    [InlineData("UIRectMask2D", "Skills/hit")]
    [InlineData("UIRectMask2D", "sparks")]   // without a material
    public void A_mask_passes_its_screen_rectangle_to_an_effect(string kind, string path)
    {
        Write("resources/Prefabs/VFX/sparks.tree.xml", """<Node><ParticleSystem/></Node>""");
        Open($"""<Node name="Window" a="0 0 0.5 1"><c.{kind}/></Node>""");
        var effect = VFXManager.Instance.Load(path)!;
        effect.transform!.SetParent(At("Window"), false);
        var renderer = effect.gameObject!.GetInChildren<Renderer>()!;
        // Read before masking, because the mask replaces the material and must carry this texture
        // over. It is null for the effect without a material, which still has to get the mask
        // shader.
        var texture = renderer.SharedMaterial?.MainTexture;
        Run($"part('Window', '{kind}'):AddVfxChild(...)", effect);
        var cutting = renderer.Material!;
        Assert.Equal((MaterialManager.ShaderVFXBaseMask, texture, 1), (cutting.Shader.Name, cutting.MainTexture, cutting.GetFloat("_VfxType")));
        // The edges are left, bottom, right and top on a scale from -1 to 1 across the screen.
        // Anchors from 0 to 0.5 in width and 0 to 1 in height therefore give (-1, -1, 0, 1).
        AssertCutTo(new(-1, -1, 0, 1));

        // Moving the anchors to full width and half height must reach the material within one
        // frame, without adding the effect again.
        At("Window").AnchorMax = new(1, 0.5f);
        Frames(1);
        AssertCutTo(new(-1, -1, 1, 0));
        Part<ModelMask>("Window").ClearMask();
        // Clearing switches the clipping off through _VfxType, which goes from 1 to -1 on the same
        // material.
        Assert.Equal(-1, cutting.GetFloat("_VfxType"));

        // Fetches the material anew at each call and allows a small distance for rounding.
        void AssertCutTo(Vector4 edges) => Assert.True(Vector4.Distance(edges, renderer.Material!.GetVector("_UIMaskRect")) < 0.001f);
    }

    [Fact]
    public void A_mask_is_updated_when_the_window_is_resized()
    {
        Open("""<Node name="Window" wh="400 200"><c.UIRectMask2D/></Node>""");
        Frames(10);
        // The window is centred and 200 high, so its top edge lies 100 above the middle of a
        // canvas 720 high: 100 / 360 = 200 / 720, about 0.278.
        Assert.Equal(200 / 720f, Part<ModelMask>("Window").m_uiMaskRange.w, 0.001f);
        Device.Window.Resize(1280, 960);
        Frames(10);
        // With the taller window the same 100 units are measured against 480, which gives 200 /
        // 960, about 0.208.
        Assert.Equal(200 / 960f, Part<ModelMask>("Window").m_uiMaskRange.w, 0.001f);
    }

    [Theory]
    [InlineData("AddVfxChild(...)")]
    [InlineData("CheckMask()")]
    public void An_effect_removed_from_a_mask_is_no_longer_clipped(string cut)
    {
        Open("""<Node name="Window" a="0 0 0.5 1"><c.UIRectMask2D/></Node>""");
        StartScene();
        // The second round loads the same effect after its removal, and the first assertion in the
        // loop would catch clipping left over from round one.
        for (var play = 0; play < 2; play++)
        {
            var effect = VFXManager.Instance.Load("Skills/hit")!;
            var renderer = effect.gameObject!.GetInChildren<Renderer>()!;
            Assert.NotEqual(1, renderer.SharedMaterial!.GetFloat("_VfxType"));
            if (cut != "AddVfxChild(...)" && play == 0)
            {
                // CheckMask is given a renderer that already uses the mask shader. In the second
                // round nothing is swapped by hand, yet CheckMask still has to clip the effect.
                var masking = MaterialManager.Instance.Get(MaterialManager.ShaderVFXBaseMask)!;
                renderer.Material = masking;
            }
            effect.transform!.SetParent(At("Window"), false);
            Run("part('Window', 'UIRectMask2D'):" + cut, effect);
            Assert.Equal(1, renderer.SharedMaterial!.GetFloat("_VfxType"));
            VFXManager.Instance.Remove(effect.id);
            // The manager is updated after Remove, so the removal is carried through before the
            // next Load.
            VFXManager.Instance.Update(Common.GameTime.CurTime);
        }
    }

    // A disc of 40 pixels, as it is or with its four corners around a wide window.
    [Theory]
    [InlineData("Simple", 0, 0, true)]
    [InlineData("Simple", 170, 40, false)]
    [InlineData("Simple", 60, 30, true)]
    [InlineData("Sliced", 170, 40, true)]
    [InlineData("Sliced", 197, 47, false)]
    public void A_mask_clips_its_content_to_the_shape_of_its_picture(string kind, float x, float y, bool isSeen)
    {
        Open("""<Image name="Window" wh="400 100"><c.UIMask/><Button name="View" a="fill"/></Image>""");
        // The disc starts at (20, 10) in a larger texture, so a mask that ignored the sprite's
        // rectangle would read the wrong pixels.
        var disc = new Texture2D(60, 50);
        for (var row = 0; row < 40; row++)
            for (var column = 0; column < 40; column++)
                disc.SetPixel(column + 20, row + 10, new Color32(255, 255, 255,
                    (byte)(Vector2.Distance(new(column + 0.5f, row + 0.5f), new(20, 20)) < 20 ? 255 : 0)));
        // Stretched, the disc is an ellipse with half axes 200 and 50: (170, 40) gives 0.72 + 0.64
        // > 1 and is outside, (60, 30) gives 0.09 + 0.36 and is inside. Sliced, the corners keep a
        // radius of 20 around (180, 30): (170, 40) lies in the straight middle, while (197, 47) is
        // 24 away from that centre and is cut off.
        var window = Part<Image>("Window");
        (window.Sprite, window.Kind) = (new Sprite(disc, new Rect(20, 10, 40, 40), Vector2.Zero, new Vector4(20, 20, 20, 20)),
            Enum.Parse<ImageKind>(kind));
        var tapped = false;
        // The button fills the window, so whether it hears the tap depends on the mask alone.
        Part<Button>("Window/View").Clicked.Add(() => tapped = true);
        Frames(1);
        Tap("Window", new(x, y));
        Assert.Equal(isSeen, tapped);
    }

    [Fact]
    public void A_mask_clips_only_the_effects_of_its_character()
    {
        Open("""<Node name="Window" a="0 0 0.5 1"/>""");
        StartScene();
        var hero = Panel.CreatePatternModel(HeroModel, At("Window"), 1)!;
        After(hero, 0.2f);
        // The same effect is loaded twice, and just one copy is attached to the character. The
        // other shows whether the mask reaches beyond it.
        var (carried, other) = (VFXManager.Instance.Load("Skills/hit")!, VFXManager.Instance.Load("Skills/hit")!);
        carried.transform!.SetParent(hero.transform, false);
        At("Window").GetOrAdd<UIMask>().AddCharModelVfx(hero);
        Assert.Equal([MaterialManager.ShaderVFXBaseMask, MaterialManager.ShaderVFXBase],
            new[] { carried, other }.Select(effect => effect.gameObject!.GetInChildren<Renderer>()!.SharedMaterial!.Shader.Name));
    }

    [Fact]
    public void Models_share_one_light()
    {
        Open("""<Node name="Left"/><Node name="Right"/>""");
        Run("UIModelTool.AddDirectionalLight(at 'Left', 0.5, ...)", new Vector3(0, 90, 0));
        var light = UIModelTool.m_DirecLight!;
        // No rotation is passed this time: the light moves to the new parent and takes the new
        // intensity, but must keep its 90 degrees.
        Run("UIModelTool.AddDirectionalLight(at 'Right', 0.8)");
        Assert.Same(light, UIModelTool.m_DirecLight);
        Assert.Equal((At("Right"), LightKind.Directional, 0.8f, 90f),
            (light.Transform.Parent, light.Kind, light.Intensity, MathF.Round(light.Transform.EulerAngles.y)));

        Run("UIModelTool.DelDirectionalLight()");
        Run("UIModelTool.AddDirectionalLight(at 'Left', 1)");
        Frames(1);
        // The variable still holds the first light, so comparing it with null is true only because
        // the engine treats a destroyed object as equal to null. The new light has to be a
        // different object.
        Assert.True(light == null && UIModelTool.m_DirecLight != null);
    }

    [Fact]
    public void A_layer_is_applied_to_the_renderers_of_a_model()
    {
        Open("""<Node name="Model"><MeshRenderer name="Body"/><Node name="Off" active="0"><MeshRenderer name="Tail"/></Node></Node>""");
        // Inactive parts are included, so the comparison also covers Tail. Names serve as keys and
        // must be unique in the layout, or ToDictionary throws.
        var layers = At("Model").GetAllInChildren<Transform>(true).ToDictionary(part => part.Name, part => part.GameObject.Layer);
        Run("UIModelTool.SetModelLayer(...)", At("Model").GameObject, LayerUtils.UI3D_2);
        // Body is the one expected change: Model has no renderer, and Tail sits below an inactive
        // node.
        layers["Body"] = LayerUtils.UI3D_2;
        Assert.Equal(layers, At("Model").GetAllInChildren<Transform>(true).ToDictionary(part => part.Name, part => part.GameObject.Layer));
    }

    [Fact]
    public void Every_model_of_the_sample_has_a_size_in_panels()
    {
        var models = ModelData.Keys()!.Select(id => ModelData.Get(id)!).Where(row => !string.IsNullOrEmpty(row.Model));
        // Comparing a list of names with an empty one makes a failure print the models concerned.
        // Rows without a model are left out above.
        Assert.Empty(models.Where(row => row.ModelUIScale <= 0).Select(row => row.Model));
    }

    [Theory]
    [InlineData("M", MaterialManager.UISpriteMask, true)]
    [InlineData("h", MaterialManager.UISpriteHorizontal, false)]
    [InlineData("v", MaterialManager.UISpriteVerticall, false)]
    [InlineData("x", null, false)]
    public void An_animated_picture_gets_the_material_for_its_alpha_channel(string kind, string? shader, bool hasMask)
    {
        // The alpha picture exists in all cases, so the missing mask texture for h and v comes
        // from the chosen kind and not from a missing file.
        foreach (var name in (string[])["frames", "frames_alpha"])
            Write($"resources/{name}.png", new Texture2D(2, 2).EncodePng());
        Open("");
        var material = (Material?)Run("return cs.LoadAnimSpriteMaterial('frames', ...)", kind);
        // For the unknown kind x no material is returned, so all three values fall back to null or
        // false.
        Assert.Equal((shader, shader != null, hasMask),
            (material?.Shader.Name, material?.MainTexture != null, material?.GetTexture("_MaskTex") != null));
    }

    [Fact]
    public void Scripts_measure_a_widget_and_its_place_on_the_canvas()
    {
        Open("""<Node name="Box" xy="200 100" wh="80 40"/>""");
        Run("""
            local size = LuaCallCSEx.GetTransformSizeDelta(at "Box")
            say(("%g %g"):format(size.x, size.y))
            say(("%.0f %.0f %.0f %.0f"):format(LuaCallCSEx.GetComponentPositionByCanvase(panel, at "Box")))
            """);
        // The place is given as left, bottom, right and top: 200 - 40, 100 - 20, 200 + 40 and 100
        // + 20.
        Assert.Equal("80 40 160 80 240 120", Heard());
    }
}
