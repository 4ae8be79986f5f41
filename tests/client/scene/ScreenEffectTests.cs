/*
 * Checks the effects laid over the camera's picture: that the post-processing behaviour is enabled
 * only while an effect runs, and how the fade, the blur and the ripple proceed. The constructor
 * builds a camera and hands it to the one shared VisualEffectManager. The tests switch effects on
 * through On, advance them by frames and look at the behaviour, the material or the callbacks.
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
        var camera = new GameObject("camera").Add<Camera>();
        VisualEffectManager.Instance.Init(camera);
        // Read after Init, since only a Camera was added to the object by hand.
        _picture = camera.Get<PostProcessingBehaviour>()!;
    }

    /// <summary>
    /// IsType fails on null and on a derived type, so a test never goes on with an effect that was
    /// refused, as Frost is below.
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
        Assert.False(_picture.Enabled);
        Assert.False(VisualEffectManager.Instance.IsEffectComponentEnabled((int)CVisualEffectType.Fade));
        Assert.Null(VisualEffectManager.Instance.EnableVisualEffect(CVisualEffectType.Frost, true));
    }

    /// <summary>
    /// Strength goes from 1 to 5. Over 10 frames without sustain it gains 4/5 a frame, so 1.8, then
    /// 5 at frame 5, then back to 1. With sustain it gains 4/10 a frame: 1.4, 3, 5. A single frame
    /// leaves no room to rise, and no turn is reported.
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
            // The elapsed time is 0, so the blur has to advance by calls and not by seconds.
            blur.OnUpdate(0);
            blur.Prepare(source, material, null!);
            if (frame is 1 or 5 or 10) seen.Add(material.GetVector("_Strength").x);
        }
        Assert.Equal(calls, string.Join(' ', heard));
        Assert.Equal(strengths, seen.Select(value => MathF.Round(value, 1)));
    }

    [Fact]
    public void Waves_end_and_tell_so_once()
    {
        var ends = 0;
        On<RippleComponent>(CVisualEffectType.Ripple).Set(0.1f, null, () => ends++);
        Step(10);
        Assert.Equal(0, ends);
        for (var i = 0; i < 200; i++) Step();
        Assert.Equal((1, false), (ends, _picture.Enabled));
    }
}
