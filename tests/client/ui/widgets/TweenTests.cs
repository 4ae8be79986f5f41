/*
 * Checks the tweens that move, scale, fade or fill an object over time. A test usually calls Begin
 * with a duration and a target, sets style or method on the tween it returns, and then advances
 * the game in quarter seconds or calls Sample to look at one moment without letting time pass. The
 * object is made in the constructor, which xUnit runs for each case, so no tween is left over from
 * another one.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class TweenTests : GameTest
{
    private readonly GameObject _thing;

    public TweenTests() => _thing = new("thing");

    /// <summary>
    /// Five quarters are 1.25 s of a 1 s tween. Once stays at 10, Loop is at 0.25 of its second
    /// round (2.5) and PingPong is on its way back (7.5). After nine quarters PingPong moves
    /// forward again, at 2.5.
    /// </summary>
    [Theory]
    [InlineData(TweenBase.Style.Once, 5, 10f, false)]
    [InlineData(TweenBase.Style.Loop, 5, 2.5f, true)]
    [InlineData(TweenBase.Style.PingPong, 5, 7.5f, true)]
    [InlineData(TweenBase.Style.PingPong, 9, 2.5f, true)]
    public void A_tween_ends_repeats_or_reverses(TweenBase.Style style, int quarters, float x, bool isEnabled)
    {
        var ends = 0;
        var tween = TweenPosition.Begin(_thing, 1f, new(10f, 0f, 0f));
        (tween.style, tween.onFinish) = (style, _ => ends++);
        Step(quarters, 0.25f);
        Assert.Equal(x, _thing.Transform.LocalPosition.x, 0.001f);
        Assert.Equal((isEnabled, isEnabled ? 0 : 1), (tween.Enabled, ends));
    }

    [Fact]
    public void A_tween_waits_for_its_delay_and_without_a_duration_ends_at_once()
    {
        TweenScale.Begin(_thing, 1f, new(3f, 3f, 3f)).delay = 0.5f;
        // These two steps only use up the delay of 0.5 s. The next two cover half of the way from
        // 1 to 3.
        Step(2, 0.25f);
        Assert.Equal(1f, _thing.Transform.LocalScale.x);
        Step(2, 0.25f);
        Assert.Equal(2f, _thing.Transform.LocalScale.x, 0.001f);
        Assert.False(TweenScale.Begin(_thing, 0f, new(5f, 5f, 5f)).Enabled);
        Assert.Equal(5f, _thing.Transform.LocalScale.x);
        // The second Begin has taken over the tween of the first instead of adding another
        // component.
        Assert.Single(_thing.GetAll<TweenScale>());
    }

    [Fact]
    public void A_second_fade_begins_where_the_first_has_ended()
    {
        var group = _thing.Add<CanvasGroup>();
        // The first fade runs from 1 to 0.5 and is at 0.75 halfway. The second must start at 0.5,
        // so its middle is 0.25.
        foreach (var (alpha, halfway) in ((float, float)[])[(0.5f, 0.75f), (0, 0.25f)])
        {
            TweenAlpha.Begin(_thing, 1, alpha);
            Step(2, 0.25f);
            Assert.Equal(halfway, group.Alpha, 0.001f);
            Step(2, 0.25f);
            Assert.Equal(alpha, group.Alpha, 0.001f);
        }
    }

    /// <summary>
    /// At 0.25 the square is 0.0625 and its mirrored form 1 - 0.75² = 0.4375. QuadEaseOutIn does
    /// the mirrored form in its first half: 0.5 * (1 - 0.5²) = 0.375.
    /// </summary>
    [Theory]
    [InlineData(TweenBase.Method.EaseIn, 0.25f)]
    [InlineData(TweenBase.Method.QuadEaseIn, 0.0625f)]
    [InlineData(TweenBase.Method.QuadEaseOut, 0.4375f)]
    [InlineData(TweenBase.Method.CubicEaseInOut, 0.0625f)]
    [InlineData(TweenBase.Method.QuadEaseOutIn, 0.375f)]
    [InlineData(TweenBase.Method.ElasticEaseInOut, 0.01197f)]
    public void Each_easing_method_shapes_a_tween(TweenBase.Method method, float part)
    {
        var tween = TweenPosition.Begin(_thing, 1f, Vector3.One);
        tween.method = method;
        tween.Sample(0.25f, false);
        Assert.Equal(part, _thing.Transform.LocalPosition.y, 0.0001f);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void A_slider_wraps_at_each_whole_number_even_if_it_was_hidden_meanwhile(int framesBefore)
    {
        var slider = _thing.Add<Slider>();
        var reported = 0f;
        var tween = TweenSliderValue.Begin(_thing, 1f, 2.25f);
        tween.onValueUpdate = value => reported = value;
        Step(framesBefore, 0.25f);
        _thing.SetActive(false);
        _thing.SetActive(true);
        Step(5, 0.25f);
        // The slider shows only the fraction of 2.25, but the callback gets the whole value.
        Assert.Equal((0.25f, 2.25f), (slider.Value, reported));
    }

    [Theory]
    [InlineData(false, 0.8f)]
    [InlineData(true, 0.1f)]
    public void A_slider_that_is_reused_while_it_is_hidden_keeps_its_new_value(bool isReused, float rest)
    {
        var slider = _thing.Add<Slider>();
        TweenSliderValue.Begin(_thing, 1f, 0.8f);
        Step(2, 0.25f);
        // Another value written to the slider halfway through marks it as reused, so showing it
        // again must not carry on towards 0.8.
        if (isReused) slider.Value = 0.1f;
        _thing.SetActive(false);
        _thing.SetActive(true);
        Step(5, 0.25f);
        Assert.Equal(rest, slider.Value, 0.001f);
    }

    [Theory]
    [InlineData(null, 7.5f)]
    [InlineData(300f, 307.5f)]
    public void A_bobbing_arrow_stays_at_the_place_where_it_is_shown_again(float? place, float height)
    {
        var tween = _thing.Add<TweenPosition>();
        (tween.type, tween.style) = (1, TweenBase.Style.PingPong);
        _thing.SetActive(false);
        _thing.SetActive(true);
        Step(2, 0.25f);
        _thing.SetActive(false);
        if (place is { } y) _thing.Transform.LocalPosition = new(0, y, 0);
        _thing.SetActive(true);
        Step(1, 0.25f);
        // One step after being shown the arrow is 7.5 above its place. Without a new place that is
        // still the height of 0 it had at first, not the one it had bobbed to when hidden.
        Assert.Equal(height, _thing.Transform.LocalPosition.y, 0.001f);
    }

    /// <summary>
    /// The parts follow from sine curves: EaseIn is 1 - cos(π/8) = 0.0761. Steeper EaseOut takes
    /// sin(π/8) = 0.3827 and gives 1 - 0.6173² = 0.6189. The scale runs from 1 to 2, hence 1 +
    /// part.
    /// </summary>
    [Theory]
    [InlineData(TweenBase.Method.EaseIn, false, 0.25f, 0.0761f)]
    [InlineData(TweenBase.Method.EaseOut, true, 0.25f, 0.6189f)]
    [InlineData(TweenBase.Method.EaseInOut, false, 0.25f, 0.0908f)]
    [InlineData(TweenBase.Method.EaseInOut, true, 0.25f, 0.0165f)]
    [InlineData(TweenBase.Method.BounceIn, false, 0.5f, 0.7656f)]
    [InlineData(TweenBase.Method.BounceIn, false, 0.8f, 0.94f)]
    [InlineData(TweenBase.Method.BounceOut, false, 0.8f, 0.6975f)]
    public void The_basic_easing_methods_shape_the_scale_of_a_widget(TweenBase.Method method, bool steeper, float time, float part)
    {
        var tween = GameUI.UITweenScale.Begin(_thing, 1f, Vector3.One * 2);
        (tween.method, tween.steeperCurves) = (method, steeper);
        tween.Sample(time, false);
        Assert.Equal(1 + part, _thing.Transform.LocalScale.y, 0.0002f);
    }

    [Theory]
    [InlineData(0, 9)]
    [InlineData(1, 3)]          // It keeps to its column.
    public void A_widget_moves_from_its_anchors(int type, float x)
    {
        var place = (RectTransform)new GameObject("widget", typeof(RectTransform)).Transform;
        place.AnchoredPosition = new(3, 4);
        // The type is set before Begin, which has to use this component for the type to count.
        place.GameObject.Add<TweenAnchoredPosition>().type = type;
        Assert.False(TweenAnchoredPosition.Begin(place.GameObject, 0, new(9, 8, 0)).Enabled);
        Assert.Equal(new Vector2(x, 8), place.AnchoredPosition);
    }
}
