/*
 * Puts dots, numbers, flags, cell badges and covers on a bare widget through LuaCallCS, and checks
 * that a mark is made when first needed and used again afterwards. Each test starts its own
 * PanelWorld, which supplies the templates, and then reads the children of the widget. The
 * collection keeps these tests from running beside others of the same collection.
 */
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

/// <summary>Marks that scripts put on widgets.</summary>
[Collection("game")]
public sealed class BadgeTests
{
    private const string Dot = """<Image wh="20 20"><Text name="Text" wh="20 20"/></Image>""";

    private static readonly (string, string)[] Templates = [("RedPoint", Dot), ("rednumber", Dot), ("MultyFlag", Dot), ("ItemTL", Dot),
        ("ItemTLOut", Dot)];

    /// <summary>
    /// The size of 80 by 60 matters for badges that are measured against their cell.
    /// </summary>
    private static RectTransform Widget()
    {
        var widget = (RectTransform)new GameObject("Widget", typeof(RectTransform)).Transform;
        widget.SizeDelta = new(80, 60);
        return widget;
    }

    [Fact]
    public void A_red_dot_is_created_once_and_hidden_off_screen()
    {
        using var world = new PanelWorld(Templates);
        world.Start();
        var widget = Widget();
        // Hiding a dot that was never shown creates nothing and gives null.
        Assert.Null(LuaCallCS.SetRedPoint(widget, false));
        var dot = LuaCallCS.SetRedPoint(widget, true, -4, -6)!;
        var place = (RectTransform)dot.Transform;
        Assert.Equal((new Vector2(1, 1), new Vector2(-4, -6)), (place.Pivot, place.AnchoredPosition));
        Assert.Same(dot, LuaCallCS.SetRedPoint(widget, false));
        // A hidden dot stays active and is moved far away instead, so ActiveSelf does not tell
        // whether it can be seen.
        Assert.True(dot.ActiveSelf && place.AnchoredPosition.x > 100000);
        Assert.Same(dot, LuaCallCS.SetRedPoint(widget, true));
        // Showing, hiding and showing again leaves a single child.
        Assert.Equal(1, widget.ChildCount);
    }

    [Fact]
    public void A_number_and_a_flag_show_their_texts()
    {
        using var world = new PanelWorld(Templates);
        world.Start();
        world.Write("GenerateData/Text.bin", TextTable.FromCsv([("texts.csv", "key,EN_US\nYingqin_text56,Out")]).Single().Bytes);
        TextManager.Create();
        var widget = Widget();
        var number = LuaCallCS.SetRedPointWithNum(widget, "7", true)!;
        Assert.Equal("7", number.Transform.Find("Text")!.GameObject.Get<Text>()!.Value);
        // Unlike the plain dot, a hidden number is switched off, and so is a hidden flag.
        Assert.False(LuaCallCS.SetRedPointWithNum(widget, "", false)!.ActiveSelf);

        var flag = LuaCallCS.SetMultyFlag(widget, true, "x3")!;
        Assert.Equal("x3", flag.Transform.Find("Text")!.GameObject.Get<Text>()!.Value);
        Assert.Same(flag, LuaCallCS.SetMultyFlag(widget, false, ""));
        Assert.False(flag.ActiveSelf);
    }

    [Fact]
    public void A_cell_has_one_of_two_badges()
    {
        using var world = new PanelWorld(Templates);
        world.Start();
        world.Write("GenerateData/Text.bin", TextTable.FromCsv([("texts.csv", "key,EN_US\nYingqin_text56,Out")]).Single().Bytes);
        TextManager.Create();
        var cell = Widget();
        // The sign chooses the badge: -1 stands for ItemTL, 1 for ItemTLOut, and 0 for neither.
        // Changing from one to the other has to hide the first.
        LuaCallCS.SetItemTL(cell, -1, 2, 3);
        LuaCallCS.SetItemTL(cell, 1);
        Assert.False(cell.Find("ItemTL")!.GameObject.ActiveSelf);
        // The cell's 80 by 60, less 8 in each direction.
        Assert.Equal(new Vector2(72, 52), ((RectTransform)cell.Find("ItemTLOut")!).Rect.Size);
        LuaCallCS.SetItemTL(cell, 0);
        Assert.False(cell.Find("ItemTLOut")!.GameObject.ActiveSelf);
    }

    [Fact]
    public void A_cover_is_created_when_first_shown()
    {
        using var world = new PanelWorld();
        world.Start();
        var widget = Widget();
        // Hiding comes first here, to show that it does not create a cover just to switch it off.
        LuaCallCS.SetCover(widget, false, 0.5f);
        Assert.Equal(0, widget.ChildCount);
        LuaCallCS.SetCover(widget, true, 0.5f);
        // The number handed over becomes the alpha of the cover.
        Assert.Equal(0.5f, widget.Find("Cover")!.GameObject.Get<Image>()!.Color.a);
        LuaCallCS.SetCover(widget, false, 1);
        Assert.False(widget.Find("Cover")!.GameObject.ActiveSelf);
    }
}
