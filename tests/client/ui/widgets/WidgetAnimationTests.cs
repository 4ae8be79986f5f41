/*
 * Checks widgets that animate themselves and the shared UIComponentAnim, which animates numbers,
 * bars and positions for others. Each test opens a panel from markup, starts an animation, lets a
 * set number of frames or seconds pass and compares what is shown. Many hide the object midway or
 * start it before it was ever visible, since an animation has to reach its result without the
 * frames it missed. The Frames overload with a function records one value after each frame, so a
 * whole course can be compared as a single string.
 */
using GBUI;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

/// <summary>Animated widgets.</summary>
public sealed class WidgetAnimationTests : WidgetTest
{
    private static UIComponentAnim Anims => UIComponentAnim.Instance;

    /// <summary>
    /// A speed of 0.3 is the share of the way covered per frame, with the last step cut off at the
    /// end: 0, 3, 6, 9, 10. Loop then jumps back to 0. Spring and Return both walk back, but only
    /// Return is over when it arrives.
    /// </summary>
    [Theory]
    [InlineData("Once", false, "0 3 6 9 10 10 10 10 10", eUIAnimState.Over)]
    [InlineData("Once", true, "10 7 4 1 0 0 0 0 0", eUIAnimState.Over)]
    [InlineData("Loop", false, "0 3 6 9 10 0 3 6 9", eUIAnimState.Flying)]
    [InlineData("Spring", false, "0 3 6 9 10 7 4 1 0", eUIAnimState.Flying)]
    [InlineData("Return", false, "0 3 6 9 10 7 4 1 0", eUIAnimState.Over)]
    public void A_value_steps_through_its_mode(string mode, bool inverted, string places, eUIAnimState last)
    {
        Open($"""<Node name="Thing" xy="5 0"><c.UIMove inversionProp="{inverted}" speedProp="0.3" animModeProp="{mode}" end="10 0 0"/></Node>""");
        var move = Part<UIMove>("Thing");
        // The node keeps its own place until Play, although the animation begins at 0. Nonuse
        // below brings that place back.
        Assert.Equal(5, At("Thing").LocalPosition.x);
        move.Play();
        Assert.Equal(places, Frames(9, () => MathF.Round(At("Thing").LocalPosition.x)));
        Assert.Equal(last, move.AnimStateProp);
        move.Nonuse();
        Assert.Equal(5, At("Thing").LocalPosition.x);
    }

    [Fact]
    public void Rotation_and_size_end_at_their_targets()
    {
        Open("""
            <Node name="Thing">
              <c.UIRotate animModeProp="Once" speedProp="0.3" end="0 0 90"/><c.UIScale animModeProp="Once" speedProp="0.3" end="2 3 1"/>
            </Node>
            """);
        Part<UIRotate>("Thing").Play();
        Part<UIScale>("Thing").Play();
        Frames(8);
        Assert.Equal((90, new Vector3(2, 3, 1)), (MathF.Round(At("Thing").LocalEulerAngles.z), At("Thing").LocalScale));
    }

    [Fact]
    public void The_last_colour_is_applied_once()
    {
        Open("""<Node name="Thing"><c.UIColor animModeProp="Once" speedProp="0.5" begin="black" end="red"/></Node>""");
        var reds = new List<float>();
        Part<UIColor>("Thing").ActionProp = colour => reds.Add(colour.r);
        Part<UIColor>("Thing").Play();
        Frames(10);
        // Ten frames pass, but a speed of 0.5 needs just three values. Once the end has been
        // reported the callback must stay silent.
        Assert.Equal([0, 0.5f, 1], reds);
    }

    [Fact]
    public void A_number_counts_up_and_its_style_is_restored_even_when_replaced()
    {
        Open("""<ExText name="Score" color="blue"/>""");
        var score = Part<Text>("Score");
        // With equal start and end there is nothing to count, so Add refuses.
        Assert.False(Anims.Add(score, 2, 2, 1));
        Anims.Add(score, 0, 100, 2);
        Seconds(0.5f);
        Assert.Equal("25", score.Value);
        Seconds(1.75f);
        // 2.25 s after the start the count is finished, but the green colour and the larger scale
        // are still there.
        Assert.Equal(("100", Color.Green, 1.4f), (score.Value, score.Color, score.Transform.LocalScale.x));

        // This replaces the first animation while its style is still on. The blue and the scale of
        // 1 expected at the end are those from before both, not the green and 1.4 found here.
        // Counting down from 10 to 3 shows red.
        Anims.AddWithSign(score, 10, 3, 1);
        Seconds(1.25f);
        Assert.Equal(("+3", Color.Red), (score.Value, score.Color));
        Seconds(0.5f);
        Assert.Equal((Color.Blue, 1), (score.Color, score.Transform.LocalScale.x));
    }

    [Theory]
    [InlineData(null, "100")]
    [InlineData("7", "7")]
    public void A_number_hidden_while_counting_shows_its_result_unless_it_was_replaced(string? other, string shown)
    {
        Open("""<ExText name="Score"/><ExText name="Report"/>""");
        var (score, report) = (Part<Text>("Score"), Part<Text>("Report"));
        Anims.Add(score, 0, 100, 2);
        // The old text is empty, so the number counts from 0 and reaches 25 after a quarter of the
        // 2 s, inside its colour tag.
        Anims.AddNumAnimInStr(report, "", "<color=#ffffff>100</color>", 2);
        Seconds(0.5f);
        Assert.Equal("<color=#ffffff>25</color>", report.Value);
        Panel.SetActive(false);
        // The text is written while the panel is hidden. The animation must notice this and not
        // put its own result over it.
        if (other != null) score.Value = report.Value = other;
        Seconds(0.1f);
        Panel.SetActive(true);
        Seconds(1);
        Assert.Equal((shown, other ?? "<color=#ffffff>100</color>"), (score.Value, report.Value));
    }

    [Fact]
    public void Only_the_coloured_numbers_of_a_text_are_animated()
    {
        Open("""<Text name="Line"/>""");
        // The doubled braces leave a literal {0} in the text, which has to come through unchanged
        // although it looks like a placeholder. The old text also has a coloured 7 without a
        // partner in the new one, and it is dropped.
        const string line = "{{0}} <color=#00FF00>{0}%</color> <color=#FF0000>{1}</color>";
        Anims.AddNumAnimInStr(Part<Text>("Line"), string.Format(line, 5, 10) + "<color=#FF0000>7</color>", string.Format(line, 0, 20), 1);
        Seconds(0.5f);
        // Halfway, 5 to 0 is at 2.5 and 10 to 20 is at 15.
        Assert.Equal(string.Format(line, 2.5, 15), TextAt("Line"));
        Seconds(1);
        Assert.Equal(string.Format(line, 0, 20), TextAt("Line"));
    }

    [Fact]
    public void Bars_fill_and_one_that_is_hidden_meanwhile_is_full_when_it_comes_back()
    {
        Open("""<Slider name="Bar"/><Text name="Count"/><Image name="Ring"/>""");
        Anims.AddSliderAnimWithText(0, 1, Part<Slider>("Bar"), 0, 50, 100, Part<Text>("Count"));
        Anims.AddImageSlider(Part<Image>("Ring"), 1, 0, 2);
        Anims.AddPositionAnimation(At("Count"), Vector3.Zero, new(100, 0, 0), 3, 0.5f);
        Seconds(0.5f);
        // After half a second the count has done half of 50, and the ring a quarter of its way
        // from 1 to 0 in 2 s.
        Assert.Equal(("25/100", 0.75f, 100), (TextAt("Count"), Part<Image>("Ring").FillAmount, At("Count").AnchoredPosition.x));
        At("Bar").GameObject.SetActive(false);
        Frames(1);
        Assert.Equal(1, Part<Slider>("Bar").Value);
    }

    [Fact]
    public void Bars_and_objects_hidden_while_they_move_are_at_their_goal_when_shown_again()
    {
        Open("""<Node name="Box"><Image name="Fill"/><Node name="Thing"/><Slider name="Bar"/><Text name="Count"/></Node>""");
        Anims.AddImageSlider(Part<Image>("Box/Fill"), 0, 1, 1);
        Anims.AddPositionAnimation(At("Box/Thing"), Vector3.Zero, new(100, 0, 0), 2, 1);
        Anims.AddSliderAnimWithText(0, 1, Part<Slider>("Box/Bar"), 0, 50, 100, Part<Text>("Box/Count"));
        Seconds(0.25f);
        // All three are hidden through their parent, well before they are done. No frame passes
        // between showing the box and the comparison, so the goals must already be in place.
        At("Box").GameObject.SetActive(false);
        Frames(2);
        At("Box").GameObject.SetActive(true);
        Assert.Equal((1, 100, "50/100"), (Part<Image>("Box/Fill").FillAmount, At("Box/Thing").LocalPosition.x, TextAt("Box/Count")));
    }

    [Fact]
    public void Widgets_can_be_started_and_stopped_before_they_are_first_shown()
    {
        Open("""
            <Node name="Box" active="0">
              <Node name="Reel"><c.NumberLoopAni m_childItem="@Box/Reel/Cell" m_durationTime="1"/><Text name="Cell" wh="40 40"/></Node>
              <Text name="Words"><c.TypewriterEffect/></Text><Image name="Flame"><c.FrameAnimPlayer/></Image>
            </Node>
            """);
        // The box has been inactive since the panel was opened, so these calls reach widgets that
        // have never been shown. Their effect must outlast the first activation: the words are
        // complete, the stopped flame stays invisible and the reel still spins to 7.
        Part<NumberLoopAni>("Box/Reel").Play(7);
        Part<TypewriterEffect>("Box/Words").SetValue("Hello");
        Part<TypewriterEffect>("Box/Words").JumpToEnd();
        Part<FrameAnimPlayer>("Box/Flame").Init("Emoji/heart", 3);
        Part<FrameAnimPlayer>("Box/Flame").Stop();
        At("Box").GameObject.SetActive(true);
        Frames(2);
        Assert.Equal(("Hello", false), (TextAt("Box/Words"), Part<Image>("Box/Flame").Enabled));
        Seconds(1);
        Assert.Equal("7", TextAt("Box/Reel/Item0"));
    }

    [Theory]
    [InlineData(0, 9, 7)]
    [InlineData(0, 9, 4)]
    [InlineData(3, 6, 3)]
    public void A_reel_always_shows_a_number_and_stops_at_the_result(int min, int max, int result)
    {
        Open($"""
            <Node name="Reel"><c.NumberLoopAni m_childItem="@Reel/Cell" m_minNumber="{min}" m_maxNumber="{max}" m_durationTime="2"/>
              <Text name="Cell" wh="40 40"/>
            </Node>
            """);
        Part<NumberLoopAni>("Reel").Play(result);
        for (var i = 0; i < 70; i++)
        {
            Frames(1);
            // The cells are 40 high, so the reel may shift by two cells at most. Beyond that a gap
            // without a number would come into view.
            Assert.InRange(At("Reel").AnchoredPosition.y, -80, 0.1f);
        }
        // A number above the maximum is ignored, and the reel keeps its last result.
        Part<NumberLoopAni>("Reel").Play(max + 1);
        Frames(5);
        // The cell after the result holds the next number. This works for the cases above because
        // none of them stops at its maximum.
        Assert.Equal(($"{result}", $"{result + 1}", 0), (TextAt("Reel/Item0"), TextAt("Reel/Item1"), At("Reel").AnchoredPosition.y));
    }

    /// <summary>
    /// In the first case each sprite stays for two frames, with one more frame before the series
    /// repeats. In the second each stays for one frame, after which the image is disabled, seen as
    /// a dash.
    /// </summary>
    [Theory]
    [InlineData("2, 1, false", "1 1 2 2 2 1 1")]
    [InlineData("1, 0, true", "1 2 - - - - -")]
    public void Numbered_sprites_play_in_frames_even_after_a_slow_load(string settings, string seen)
    {
        Open("""<Image name="Flame"><c.FrameAnimPlayer/></Image>""");
        Run($"part('Flame', 'FrameAnimPlayer'):Init('Emoji/heart', math.huge, {settings})");
        Assert.Equal(seen, Frames(7, () => Part<Image>("Flame") is { Enabled: true } flame ? flame.Sprite!.Name[^1] : '-'));
    }

    [Fact]
    public void An_atlas_animation_plays_once_for_each_start()
    {
        Open("""<ImagePlayer name="Flame"/>""");
        var (flame, atlas) = (Part<ImagePlayer>("Flame"), SpriteLoader.DicSpriteInfos![Sample.Art.InterfaceArt.Picture]);
        for (var i = 0; i < 2; i++)
        {
            flame.LoadAnim(Sample.Art.InterfaceArt.Picture, 40, true);
            // LoadAnim shows the first sprite itself, before a frame has passed, so the record
            // begins with the second. That leaves one sprite less than the atlas has and two
            // dashes, which makes Count + 1 frames.
            var rest = string.Join(' ', atlas.Skip(1).Select(info => info.spriteName));
            Assert.Equal(rest + " - -", Frames(atlas.Count + 1, () => flame.Enabled ? flame.Sprite!.Name : "-"));
        }
    }

    [Fact]
    public void A_faded_out_object_is_deactivated_and_fades_in_to_its_own_alpha()
    {
        Open("""<Image name="Box" color="#FFFFFF80"><c.ShowOrHide/><Text/></Image>""");
        Part<ShowOrHide>("Box").Show(false, 1);
        Seconds(0.5f);
        // The text starts with an alpha of 1 and is at half of it after half a second, so children
        // fade along with the box.
        Assert.Equal(0.5f, Part<Text>("Box/Text").Color.a);
        Seconds(0.6f);
        Assert.False(Shows("Box"));
        Part<ShowOrHide>("Box").Show(true, 1);
        Seconds(1.1f);
        // The colour has an alpha of 80 in hex, 128 / 255 or about 0.5. Fading in must return to
        // this and not to 1.
        Assert.Equal(0.5f, Part<Image>("Box").Color.a, 0.01f);
    }

    /// <summary>
    /// Both frames come out 200 wide, one by its size and the other by its insets. The label is 260
    /// wide and may therefore slide 60 to the left.
    /// </summary>
    [Theory]
    [InlineData("wh='200 30'")]
    [InlineData("a='fill' in='500 0 580 0'")]
    public void Objects_slide_within_their_bounds(string frame)
    {
        Open($"""
            <Node name="Frame" {frame}><Text name="Long" wh="260 30"><c.TweenL2R/></Text></Node>
            <Node name="Needle"/><Node name="Tab" xy="5 0"><c.MoveItem moveLegth="-20"/></Node><Text name="Note"><c.UIFloatText/></Text>
            """);
        Run("cs.AddLoopSliderRollByLua(at 'Needle', -30, 30, 60).IsBegin = true; part('Tab', 'MoveItem'):TurnOn()");
        var seen = Enumerable.Range(0, 96).Select(_ =>
        {
            Frames(1);
            return (Label: At("Frame/Long").AnchoredPosition.x, Needle: At("Needle").AnchoredPosition.x);
        }).ToArray();
        Assert.Equal((-60, 0), (seen.Min(at => at.Label), seen.Max(at => at.Label)));
        // The label may move no more than 3 between two frames, so it has to slide back and cannot
        // jump to its start.
        Assert.All(seen.Zip(seen.Skip(1)), pair => Assert.InRange(MathF.Abs(pair.First.Label - pair.Second.Label), 0, 3));
        // The needle is seen only once per frame and may turn between two of them, hence the
        // tolerance of 2.
        Assert.Equal(-30, seen.Min(at => at.Needle), 2f);
        Assert.Equal(30, seen.Max(at => at.Needle), 2f);
        // The tab started at 5 and has moved by its length of -20.
        Assert.Equal(-15, At("Tab").LocalPosition.x);
        Assert.Null(Panel.Transform.Find("Note"));

        // The label has to be off its start here, or the check after shrinking would prove
        // nothing. At a width of 100 it fits into the frame and goes back to 0.
        Assert.NotEqual(0, At("Frame/Long").AnchoredPosition.x);
        At("Frame/Long").SizeDelta = new(100, 30);
        Frames(1);
        Assert.Equal(0, At("Frame/Long").AnchoredPosition.x);
    }

    /// <summary>
    /// Steeper EaseIn squares the plain curve: 1 - cos(π/4) = 0.2929 becomes 0.0858. Plain EaseOut
    /// is sin(π/4) = 0.7071.
    /// </summary>
    [Theory]
    [InlineData(TweenBase.Method.EaseInOut, false, 0.25f, 0.0908f)]
    [InlineData(TweenBase.Method.EaseInOut, true, 0.25f, 0.0165f)]
    [InlineData(TweenBase.Method.EaseIn, true, 0.5f, 0.0858f)]
    [InlineData(TweenBase.Method.EaseOut, false, 0.5f, 0.7071f)]
    [InlineData(TweenBase.Method.BounceIn, false, 0.5f, 0.7656f)]
    [InlineData(TweenBase.Method.BounceOut, false, 0.8f, 0.6975f)]
    public void The_scale_of_the_careers_is_eased(TweenBase.Method method, bool steeper, float time, float part)
    {
        var tween = GameUI.UITweenScale.Begin(new GameObject("icon"), 1, Vector3.One * 2);
        (tween.method, tween.steeperCurves) = (method, steeper);
        tween.Sample(time, false);
        Assert.Equal(1 + part, tween.scale.x, 0.001f);
    }

    [Fact]
    public void A_callback_may_replay_its_tween_without_a_duration()
    {
        Open("""<Node name="Thing"/>""");
        // Each callback starts the same tween again from inside its own end. The fourth one only
        // reports, so the last target is the 3 set by the third.
        Run("""
            local v, steps = LuaStructInit.GetVector3, 0
            local function step()
              steps = steps + 1
              say(steps)
              if steps < 4 then cs.PlayTween(at "Thing", "TweenPosition", v(0, 0, 0), v(steps, 0, 0), 0, step, true) end
            end
            step()
            """);
        Frames(4);
        Assert.Equal(("1 2 3 4", 3f), (Heard(), At("Thing").LocalPosition.x));
    }

    [Fact]
    public void Replaying_a_tween_calls_only_the_last_callback()
    {
        Open("""<Node name="Thing"/><Node name="Waits" xy="7 0"/>""");
        // In this list the dots yield just the first argument, because another value follows them.
        const string play = """
            local name, v = ..., LuaStructInit.GetVector3
            return cs.PlayTween(at "Thing", name, v(0, 0, 0), v(0, 0, 270), 1, function() say(name) end, true)
            """;
        Assert.Null(Run(play, "TweenAlpha"));
        // This callback belongs to a tween that is never played, so it must neither be called nor
        // move the node from its 7.
        Run("cs.AddOnFinishCallback(at 'Waits', 'TweenPosition', function() say 'unplayed' end)");
        for (var i = 0; i < 2; i++)
        {
            Run(play, "TweenRotation");
            Frames(15);
            // The turn to 270 degrees takes the short way, which is -90, and is at -45 halfway.
            Assert.Equal(-45, Numbers.DeltaAngle(0, At("Thing").LocalEulerAngles.z), 0.1f);
            Seconds(1);
            // The second pass would hear the name twice if the callback of the first were still
            // attached.
            Assert.Equal("TweenRotation", Heard());
        }
        Assert.Equal(7, At("Waits").AnchoredPosition.x);
    }

    [Fact]
    public void A_node_fills_and_a_line_connects_the_edges()
    {
        Open("""
            <Image name="A" xy="-100 0" wh="40 40"><c.FateItem/></Image><Image name="B" xy="100 0" wh="80 80"><c.FateItem/></Image>
            <Image name="Line" active="0"><c.FateLine _item1="@A" _item2="@B"/></Image>
            """);
        // The line is calculated while it is still inactive, and showing it must keep the result.
        Part<FateLine>("Line").Caculate();
        At("Line").GameObject.SetActive(true);
        Run("""
            local a = part('A', 'FateItem'); a:Init(nil, part('A', 'Image')); a:SetProgress(0, true)
            a:SetProgressWithAnim(0.5, function() say 'full' end)
            """);
        Frames(17);
        Assert.Equal((0.25f, ""), (Part<Image>("A").FillAmount, Heard()));
        Seconds(0.6f);
        Assert.Equal((0.5f, "full"), (Part<Image>("A").FillAmount, Heard()));
        // A is 40 wide and ends at -80, B is 80 wide and begins at 60. The line between these
        // edges is 140 long with its middle at -10. It is turned by 90 degrees and stretched along
        // y.
        Assert.Equal(-10, At("Line").LocalPosition.x, 0.01f);
        Assert.Equal(90, At("Line").LocalEulerAngles.z, 0.01f);
        Assert.Equal(140 * At("A").WorldScale.x, At("Line").LocalScale.y, 0.001f);
    }

    /// <summary>
    /// Each value is read after its frame has passed, so the first one is what the first frame
    /// shows. Join asks for the values one by one, which keeps frames and readings in step.
    /// </summary>
    private string Frames(int frames, Func<object> look) => string.Join(' ', Enumerable.Range(0, frames).Select(_ =>
    {
        Frames(1);
        return look();
    }));

    [Fact]
    public void A_paused_alpha_animation_rewinds_from_its_current_value()
    {
        Open("""<Node name="Thing"><c.UIAlpha animModeProp="Once" speedProp="0.25" end="8"/></Node>""");
        // The -1 is a value the animation does not report, so a callback that is never called
        // would show up.
        var (fade, alpha) = (Part<UIAlpha>("Thing"), -1f);
        fade.ActionProp = value => alpha = value;
        fade.Play();
        Assert.Equal("0 2 4", Frames(3, () => alpha));
        fade.Pause();
        // A speed of 0.25 towards 8 makes 2 per frame. One more step to 6 is seen after Pause,
        // then the value stands still, and Rewind walks back from there.
        Assert.Equal("6 6", Frames(2, () => alpha));
        fade.Rewind();
        Assert.Equal("6 4 2 0 0", Frames(5, () => alpha));
        fade.Nonuse();
        Assert.Equal((1, eUIAnimState.Over), (alpha, fade.AnimStateProp));
    }

    [Fact]
    public void A_typewriter_accepts_its_text_before_it_is_first_shown()
    {
        Open("""<Text name="Line" active="0"><c.TypewriterEffect/></Text>""");
        var writer = Part<TypewriterEffect>("Line");
        writer.SetValue("abc");
        At("Line").GameObject.SetActive(true);
        // The first frame shows an empty text, which is why the expected string begins with a
        // space. Each further frame adds a letter.
        Assert.Equal(" a ab", Frames(3, () => TextAt("Line")));
        writer.JumpToEnd();
        Assert.Equal(("abc", true), (TextAt("Line"), writer.IsFinish));
    }
}
