/*
 * Runs a ClipPlayer on a figure and compares clip times and the resulting position with numbers
 * worked out by hand. Add gives the figure a one-second clip that moves x in a straight line, so
 * that x tells how far a clip has come and, in a blend, what weight it has. Step then moves time
 * on, by 0.1 seconds a frame unless told otherwise. A clip started with Play shows its start time
 * for one frame before it advances.
 */
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class ClipPlayerTests : GameTest
{
    private readonly ClipPlayer _player;

    public ClipPlayerTests() => _player = new GameObject("figure").Add<ClipPlayer>();

    /// <summary>
    /// The empty path addresses the player's own object. With from equal to to, the pose is
    /// constant, and a blend shows nothing but the weights.
    /// </summary>
    private ClipState Add(string name, float from = 0f, float to = 1f, WrapMode wrap = WrapMode.Default)
    {
        var clip = new Clip { Name = name, Wrap = wrap };
        clip.AddCurve("", "x", Curve.Linear((0f, from), (1f, to)));
        _player.AddClip(clip);
        return _player[name]!;
    }

    [Theory]
    [InlineData(WrapMode.Default, 0f, false, 1f)]
    [InlineData(WrapMode.Once, 0f, false, 1f)]
    [InlineData(WrapMode.Loop, 1.25f, true, 0.25f)]
    [InlineData(WrapMode.ClampForever, 1.25f, true, 1f)]
    [InlineData(WrapMode.PingPong, 1.25f, true, 0.75f)]
    public void The_wrap_mode_decides_how_a_clip_ends(WrapMode wrap, float time, bool playing, float x)
    {
        var state = Add("walk", wrap: wrap);
        Assert.True(_player.Play("walk"));
        Step();
        Assert.Equal(0f, state.Time);
        // 1.25 seconds, a quarter past the end: a loop is at 0.25 again, a ping-pong on its way
        // back at 0.75. Default and Once reset the time to 0 but leave the figure at 1.
        Step(5, 0.25f);
        Assert.Equal((time, playing), (state.Time, _player.IsPlaying("walk")));
        Assert.Equal(x, _player.Transform.LocalPosition.x, 0.001f);
    }

    [Fact]
    public void A_negative_speed_plays_a_clip_backwards()
    {
        var state = Add("open");
        (state.Speed, state.Time) = (-1f, state.Length);
        _player.Play("open");
        // The first frame shows the end, the second goes back to 0.75. Four more would reach
        // -0.25, so the clip ends, with its time at 0 and the pose of its start.
        Step(2, 0.25f);
        Assert.Equal(0.75f, _player.Transform.LocalPosition.x, 0.001f);
        Step(4, 0.25f);
        Assert.Equal((0f, false), (state.Time, _player.IsPlayingAny));
        Assert.Equal(0f, _player.Transform.LocalPosition.x);
    }

    [Theory, InlineData(0), InlineData(1)]
    public void A_cross_fade_blends_two_poses_and_stops_the_old_clip(int picturesWithoutTime)
    {
        var low = Add("low", 0f, 0f, WrapMode.Loop);
        var high = Add("high", 8f, 8f, WrapMode.Loop);
        _player.Play("low");
        Step();
        _player.CrossFade("high", 1f);
        // A frame of no length must not move the fade. The next two bring it to a half: 0.5 x 0 +
        // 0.5 x 8 = 4.
        Step(picturesWithoutTime, 0f);
        Step(2, 0.25f);
        Assert.Equal(4f, _player.Transform.LocalPosition.x, 0.001f);
        Step(4, 0.25f);
        Assert.Equal(8f, _player.Transform.LocalPosition.x, 0.001f);
        Assert.Equal((false, 0f, true), (low.Enabled, low.Time, high.Enabled));
    }

    [Theory]
    [InlineData(3, 1.25f, 4.5f, 0f)]
    [InlineData(1, 0.75f, 4.375f, 0.85f)]
    public void A_clip_that_ends_while_it_fades_out_holds_its_last_frame(int frames, float time, float x, float timeOnceStartedAgain)
    {
        var blow = Add("blow");
        Add("run", 8f, 8f, WrapMode.Loop);
        _player.Play("blow");
        Step();
        Step(frames, 0.25f);
        _player.CrossFade("run", 1f);
        // In the first row blow goes from 0.75 to 1.25, past its end, but still counts with its
        // last value: 0.5 x 1 + 0.5 x 8 = 4.5. In the second it only gets to 0.75: 0.375 + 4 =
        // 4.375.
        Step(2, 0.25f);
        Assert.Equal((time, x), (blow.Time, _player.Transform.LocalPosition.x));

        // A clip that has run past its end starts anew at 0; one that hasn't goes on from where it
        // is, 0.75 + 0.1 = 0.85.
        _player.CrossFade("blow", 1f);
        Step();
        Assert.Equal(timeOnceStartedAgain, blow.Time, 0.001f);
        Assert.True(blow.Enabled);
    }

    [Theory]
    [InlineData("opener frame", 3.2f)]
    [InlineData("opener late frame", 3f)]  // after the frame's animations
    public void What_appears_in_a_frame_is_drawn_in_its_first_pose(string moment, float next)
    {
        Add("door", 2f, 4f);
        _player.DefaultClip = _player.GetClip("door");
        _player.GameObject.SetActive(false);
        new GameObject("opener").Add<Recorder>();
        Recorder.Reactions[moment] = _ =>
        {
            Recorder.Reactions.Clear();
            _player.GameObject.SetActive(true);
            _player["door"]!.Time = 0.5f;
        };
        Step();
        Assert.Equal(3f, _player.Transform.LocalPosition.x, 0.001f);
        // Switched on before the animations, the clip has had its first frame and now advances by
        // 0.1 s x 2 = 0.2. Switched on after them, it has its first frame only now.
        Step();
        Assert.Equal(next, _player.Transform.LocalPosition.x, 0.001f);
    }

    [Fact]
    public void Sample_applies_a_pose_at_once_and_playback_follows_the_clock_scale()
    {
        var state = Add("walk", wrap: WrapMode.Loop);
        _player.Play("walk");
        state.Time = 0.5f;
        _player.Sample();
        Assert.Equal(0.5f, _player.Transform.LocalPosition.x, 0.001f);
        Clock.Scale = 0f;
        Step(3);
        Assert.Equal(0.5f, state.Time);
    }

    [Fact]
    public void A_figure_of_which_nothing_was_seen_moves_once_it_gets_a_part_that_is()
    {
        HeadlessDevice.Use();
        var camera = new GameObject("camera").Add<Camera>();
        Add("walk", wrap: WrapMode.Loop);
        _player.Culling = CullingType.OnlyWhenSeen;
        AddPart(camera.Transform.Forward * -5);
        _player.Play("walk");
        Step(3, 0.25f);
        Assert.Equal(0f, _player.Transform.LocalPosition.x);
        AddPart(camera.Transform.Forward * 5);
        Step(2, 0.25f);
        Assert.NotEqual(0f, _player.Transform.LocalPosition.x);

        void AddPart(Vector3 place)
        {
            var part = new GameObject("part");
            part.Transform.SetParent(_player.Transform);
            part.Transform.Position = place;
            part.Add<MeshFilter>().SharedMesh = StockMeshes.Cube;
            part.Add<MeshRenderer>();
        }
    }

    [Fact]
    public void An_unknown_clip_is_ignored_and_the_default_clip_starts_automatically()
    {
        Assert.False(_player.Play("fly") || _player.Play());
        Assert.Null(_player["fly"]);
        var template = EngineObject.Clone(_player);
        template.GameObject.SetActive(false);
        // The clip is added to _player, not to the template, which can play it by name all the
        // same because it is its default.
        template.DefaultClip = Add("idle").Clip;
        template.GameObject.SetActive(true);
        Assert.True(template.IsPlaying("idle"));
        var copy = EngineObject.Clone(template);
        Assert.True(copy.IsPlaying("idle") && copy["idle"] != template["idle"]);
    }

    [Theory]
    [InlineData("x", 3f)]
    [InlineData("Near", 3f)]
    [InlineData("Viewport.Width", 0f)]
    [InlineData("Background.r", 3f)]
    [InlineData("active", 1f)]
    [InlineData("nothing", 0f)]
    public void Curves_animate_transforms_and_members(string field, float expected)
    {
        var thing = new GameObject("camera");
        thing.Transform.SetParent(_player.Transform);
        var camera = thing.Add<Camera>();
        (camera.Near, camera.Background) = (0f, Color.Clear);
        var clip = new Clip { Name = "c" };
        clip.AddCurve("camera", field, Curve.Constant(3f));
        _player.AddClip(clip);
        _player.Play("c");
        Step();
        // Fields without an arm here give 0, so their rows only need the frame to run through. The
        // object starts active, and the value 3 leaves it so.
        Assert.Equal(expected, field switch
        {
            "x" => thing.Transform.LocalPosition.x,
            "Near" => camera.Near,
            "Background.r" => camera.Background.r,
            "active" => thing.ActiveSelf ? 1f : 0f,
            _ => 0f,
        });
    }
}
