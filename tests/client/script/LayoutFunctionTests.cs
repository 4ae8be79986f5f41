/*
 * Checks the layout functions of LuaCallCS by calling them from C#, without a script. The
 * constructor builds a view of 200 by 100 with a padded column as its scrolled content. xUnit
 * makes a new instance for each test, so sizes and positions changed in one don't reach the next.
 * Tests that need rows add them with New.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

/// <summary>Script functions for the layout of panels and lists.</summary>
public sealed class LayoutFunctionTests : GameTest
{
    private readonly RectTransform _view;
    private readonly RectTransform _content;

    public LayoutFunctionTests()
    {
        _view = New("View", null, 200, 100);
        _content = New("Content", _view, 200, 0);
        _content.GameObject.Add<RowLayoutGroup>().Padding = new(0, 0, 10, 6);
        var scroll = _view.GameObject.Add<ScrollRect>();
        scroll.Content = _content;
    }

    [Fact]
    public void Scrolling_to_a_row_stops_at_the_end_of_the_list()
    {
        var rows = Enumerable.Range(0, 6).Select(i => New($"{i}", _content, 200, 50)).ToList();
        // The height is 10 + 6 * 50 + 6 = 316, so a view of 100 can scroll by 216 at most.
        _content.SizeDelta = new(200, 316);
        Step();
        LuaCallCS.ScorllToTop(rows[2]);
        // Two rows of 50 lie above row 2, hence 100. Row 5 would need 250 but stops at 216.
        Assert.Equal(100, _content.AnchoredPosition.y);
        LuaCallCS.ScorllToTop(rows[5]);
        Assert.Equal(216, _content.AnchoredPosition.y);
        LuaCallCS.ScorllToTop(rows[0]);
        Assert.Equal(0, _content.AnchoredPosition.y);
    }

    [Fact]
    public void Hidden_rows_and_badges_don_t_count_for_a_group_s_height()
    {
        New("a", _content, 200, 50);
        New("b", _content, 200, 50);
        New("c", _content, 200, 50).GameObject.SetActive(false);
        New("badge", _content, 20, 20).GameObject.Add<LayoutElement>().Ignore = true;
        // Two counted rows and the padding give 50 + 50 + 10 + 6 = 116.
        Assert.Equal(116, LuaCallCS.CalculateVLGHeigh(_content));
    }

    [Fact]
    public void SetSizeDelta_ignores_zero_and_SetSizeDeltaFull_applies_it()
    {
        LuaCallCS.SetSizeDelta(_view, 0, 120);
        Assert.Equal(new Vector2(200, 120), _view.SizeDelta);
        LuaCallCS.SetSizeDeltaFull(_view, 0, 120);
        Assert.Equal(new Vector2(0, 120), _view.SizeDelta);
    }

    [Fact]
    public void An_object_moves_to_its_target_and_stops_when_hidden()
    {
        var steps = LuaCallCS.SetTransPosition(_view, new(10, 0), 2);
        // The enumerator is advanced by hand; three steps bring the object halfway to 10.
        for (var i = 0; i < 3; i++) Assert.True(steps.MoveNext());
        Assert.Equal(5, _view.AnchoredPosition.x);
        // Hiding ends the movement where it is, without a jump to the target.
        _view.GameObject.SetActive(false);
        Assert.False(steps.MoveNext());
        Assert.Equal(5, _view.AnchoredPosition.x);
    }

    private static RectTransform New(string name, Transform? parent, float width, float height)
    {
        var place = (RectTransform)new GameObject(name, typeof(RectTransform)).Transform;
        place.SetParent(parent, false);
        place.SizeDelta = new(width, height);
        return place;
    }
}
