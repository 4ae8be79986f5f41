/*
 * Tests the logic in time of the effects on the whole picture, without looking at drawn pixels.
 * The constructor sets up the manager on a camera, and On switches an effect on and returns its
 * component. A test then moves time with Step or OnUpdate and reads the values that Prepared gets
 * the effect to write into a material. The remaining tests watch when the behaviour on the camera
 * is enabled and when it drops its command buffers.
 */
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using VisualEffect;
using VisualEffect.PostProcessing;
using Xunit;

namespace Mirad.Tests;

public sealed class ScreenEffectTests : ClientTest
{
    private readonly PostProcessingBehaviour _picture;

    public ScreenEffectTests()
    {
        HeadlessDevice.Use();
        Common.Root.Initialize();
        // The profile has to be written before Init. Its gray speed of 2 is what the test of the
        // profile's settings relies on.
        Write("resources/Effects/PostProcessingSetting.tree.xml", "<Node><c.GrayModel settings.graySpeed=\"2\"/></Node>");
        var camera = new GameObject("camera").Add<Camera>();
        VisualEffectManager.Instance.Init(camera);
        // Init puts this behaviour on the camera, so it can be fetched only afterwards.
        _picture = camera.Get<PostProcessingBehaviour>()!;
    }

    /// <summary>
    /// Fails also when the manager returns null, as it does for Frost.
    /// </summary>
    private static T On<T>(CVisualEffectType type) where T : PostProcessingComponentBase =>
        Assert.IsType<T>(VisualEffectManager.Instance.EnableVisualEffect(type, true));

    [Fact]
    public void The_picture_is_worked_over_only_while_an_effect_is_on()
    {
        Step();
        Assert.False(_picture.Enabled);
        On<FadeComponent>(CVisualEffectType.Fade).SetFade(1, 0, Color.Black, 0.05f, 0.05f);
        Step();
        Assert.True(_picture.Enabled);
        Step(20);
        // Twenty frames outlast the fade. It then switches itself off, and as no other effect is
        // on, the behaviour goes off with it.
        Assert.False(_picture.Enabled);
        Assert.False(VisualEffectManager.Instance.IsEffectComponentEnabled((int)CVisualEffectType.Fade));
        Assert.Null(VisualEffectManager.Instance.EnableVisualEffect(CVisualEffectType.Frost, true));
    }

    [Theory]
    [InlineData(1, 0)]
    [InlineData(0, 1)]   // without a time to fade in, the colour is there at once
    public void A_fade_begins_with_its_first_strength(float fadeTime, float strength)
    {
        var fade = On<FadeComponent>(CVisualEffectType.Fade);
        fade.SetFade(0, 1, Color.Black, fadeTime, 1);
        // The strength of the fade travels as the fourth part of the colour.
        Assert.Equal(strength, Prepared(fade).GetVector("_FadeColor").w);
    }

    /// <summary>
    /// Over ten frames the strength goes from 1 to 5. Without sustain it takes five frames up and
    /// five down, 0.8 each, so the first shows 1.8 and the tenth 1 again. With sustain it rises by
    /// 0.4 a frame all the way: 1.4, 3, 5. A single frame leaves no time to rise or to turn.
    /// </summary>
    [Theory]
    [InlineData(10, false, new[] { 1.8f, 5, 1 }, "turn over")]
    [InlineData(10, true, new[] { 1.4f, 3, 5 }, "turn over")]
    [InlineData(1, false, new[] { 1f, 1, 1 }, "over")]
    public void A_blur_towards_the_middle_rises_and_falls(int frames, bool sustain, float[] strengths, string calls)
    {
        var blur = On<RadiaBlurComponent>(CVisualEffectType.RadiaBlur);
        var heard = new List<string>();
        blur.SetRadiaBlurParams(1, 5, frames, sustain, () => heard.Add("over"), null, () => heard.Add("turn"));
        var material = new Material(Shader.Find("Carvane/PostProcessing/Compose")!);
        var source = new RenderTexture(4, 4);
        var seen = new List<float>();
        for (var frame = 1; frame <= 10; frame++)
        {
            blur.OnUpdate(0);
            // Prepare comes after the update of the same frame, so the value that is read belongs
            // to that frame.
            blur.Prepare(source, material, null!);
            if (frame is 1 or 5 or 10) seen.Add(material.GetVector("_Strength").x);
        }
        Assert.Equal(calls, string.Join(' ', heard));
        Assert.Equal(strengths, seen.Select(value => MathF.Round(value, 1)));

        blur.SetRadiaBlurParams(0, 1, 10, true);
        blur.OnUpdate(0);
        // One update has brought the strength to 0.1, and the next would make it 0.2. A strength
        // set by hand has to hold against that.
        blur.SetRadiaBlurStrength(0.1f);
        blur.OnUpdate(0);
        Assert.Equal(0.1f, blur.strength.x);
    }

    [Fact]
    public void An_effect_begins_with_the_settings_of_the_profile()
    {
        var gray = On<GrayComponent>(CVisualEffectType.GrayScale);
        Step(2);
        // Two frames of 0.1 s at the speed of 2 make 0.4.
        Assert.Equal(0.4f, Prepared(gray).GetFloat("_GrayTime"), 0.001f);
    }

    [Fact]
    public void Colours_reach_their_change_in_its_time_and_are_as_usual_after_it_is_switched_off()
    {
        var ends = 0;
        var screen = On<ScreenComponent>(CVisualEffectType.Screen);
        screen.Set(saturation: 0, contrast: 2, brightness: 3, changeTime: 0.45f, () => ends++);
        Step(5);
        // After 0.5 s the change of 0.45 s has reached its values, while the call at its end has
        // not come yet.
        Assert.Equal((0, 2, 3, 0), (Prepared(screen).GetFloat("_Saturation"), Prepared(screen).GetFloat("_Contrast"), Prepared(screen)
            .GetFloat("_Brightness"), ends));
        Step(3);
        VisualEffectManager.Instance.StopAllEffect(-1);
        // Stopping brings the saturation back to its usual 1, and by then the end has been
        // reported exactly once.
        Assert.Equal((1, 1), (Prepared(screen).GetFloat("_Saturation"), ends));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_wound_flashes_once_and_dying_throbs_on(bool loops)
    {
        Write("resources/Textures/tga/dying.png", new Texture2D(2, 2).EncodePng());
        PackagedResources.Refresh();
        var dying = Dying.Get(_picture.Get<Camera>())!;
        dying.m_dyingMaterial = new(Shader.Find("Carvane/PostProcessing/Dying")!);
        dying.StartEffectLoop(loops);
        dying.EnableVisualEffect(true);
        // The second argument is the length of the frame. A single flash is at its full strength
        // after 0.025 s, while the throbbing is halfway up after 0.25 s.
        Step(1, loops ? 0.25f : 0.025f);
        Assert.Equal(loops ? 0.5f : 1, dying.m_dyingMaterial.GetFloat("_Intensity"), 0.01f);
        Step(30);
        // A flash that is over switches the effect off by itself; the loop goes on until someone
        // stops it.
        Assert.Equal(loops, dying.Enabled);
    }

    /// <summary>
    /// Each call takes a fresh material, so no value can be left over from an earlier one. The
    /// camera is null, so this suits effects whose Prepare does without it.
    /// </summary>
    private static Material Prepared<T>(PostProcessingComponentRenderTexture<T> effect) where T : PostProcessingModel
    {
        var material = new Material(Shader.Find("Carvane/PostProcessing/Compose")!);
        effect.Prepare(new RenderTexture(4, 4), material, null!);
        return material;
    }

    [Fact]
    public void Screen_waves_end_and_report_it_once()
    {
        var ends = 0;
        On<RippleComponent>(CVisualEffectType.Ripple).Set(0.1f, null, () => ends++);
        Step(10);
        Assert.Equal(0, ends);
        for (var i = 0; i < 200; i++) Step();
        // The 200 further frames go well beyond the end of the waves, so a report that came again
        // in each frame would be counted here.
        Assert.Equal((1, false), (ends, _picture.Enabled));
    }

    [Fact]
    public void An_effect_that_is_switched_in_its_settings_is_noticed_before_the_next_picture()
    {
        var camera = _picture.Get<Camera>()!;
        var screen = On<ScreenComponent>(CVisualEffectType.Screen);
        screen.Set(0, 0, 0, 0, null);
        // The settings are switched behind the manager's back, one effect off and another on.
        // PrepareComponents has to notice both: the brightness returns to 1, and the motion blur
        // asks the camera for depth.
        screen.model.enabled = false;
        _picture.GetPostProcessingComponent<MotionBlurComponent>()!.model.enabled = true;
        _picture.PrepareComponents();
        Assert.Equal((1, 1), (screen.model.settings.brightness, camera.DepthTextureMode));

        VisualEffectManager.Instance.StopAllEffect(-1);
        Step();
        // With no effect left that needs it, the camera has to stop making depth.
        Assert.Equal(0, camera.DepthTextureMode);
    }

    [Fact]
    public void An_effect_that_draws_by_itself_has_one_list_of_commands_until_the_picture_is_left_alone()
    {
        var model = _picture.profile!.gray;
        var stamp = new Stamp();
        stamp.Init(new(), model);
        _picture.TryExecuteCommandBuffer(stamp);
        // While its model is off, the effect's commands aren't even filled in.
        Assert.Empty(stamp.Filled);

        model.enabled = true;
        _picture.TryExecuteCommandBuffer(stamp);
        _picture.TryExecuteCommandBuffer(stamp);
        // Two calls fill the same buffer, so the set holds one.
        Assert.Single(stamp.Filled);
        stamp.Moment = CameraEvent.AfterEverything;
        _picture.TryExecuteCommandBuffer(stamp);
        _picture.Enabled = false;
        _picture.TryExecuteCommandBuffer(stamp);
        // The new moment in the frame makes a second buffer. Disabling the behaviour drops the
        // buffers, so the call after it makes a third.
        Assert.Equal(3, stamp.Filled.Count);
    }

    private sealed class Stamp : PostProcessingComponentCommandBuffer<GrayModel>
    {
        public CameraEvent Moment { get; set; }
        /// <summary>
        /// A set, so it counts different buffers and not how often they are filled.
        /// </summary>
        public HashSet<CommandBuffer> Filled { get; } = [];

        public override CameraEvent GetCameraEvent() => Moment;
        public override string GetName() => "stamp";
        public override void PopulateCommandBuffer(CommandBuffer cb) => Filled.Add(cb);
    }
}
