/*
 * Checks that badges are created on demand and then reused, and that item cells go back to a pool
 * without traces of their last user. The badge cases are pure scripts run by Check, which compares
 * what they tell with the expected text; tell joins its arguments with colons, and separate calls
 * are parted by spaces. The cell tests call OpenWidgets and then InitUIObjectsPool before a script
 * takes its first cell. Most of them release a cell, take one again and look at what is left on
 * it.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

/// <summary>Item cells and the badges that scripts add to widgets.</summary>
public sealed class ScriptBadgeTests : ScriptWidgetTest
{
    /// <summary>
    /// Hiding a badge that does not exist creates nothing, hence the leading nil values. Later
    /// calls act on the same child: the dot reads x 100001 while hidden and 5 once shown again at
    /// 5. SetDoubleIcon, SetMMultyFlag and SetMultyFlag share the child doubleIcon, so the last one
    /// hides what the first made. SetItemTL shows ItemTL for -1, ItemTLOut for 1 and neither for 0.
    /// The bar in the last case is not Lua; it parts two scripts run one after the other, and the
    /// dot must keep its x of 3 despite the row layout.
    /// </summary>
    [Theory]
    [InlineData("""
        tell(cs.SetRedPoint(at 'Go', false)); local dot = cs.SetRedPoint(at 'Go', true, 3, 4); tell(dot == cs.SetRedPoint(at 'Go', false))
        tell(cs.GetAnchoredPositionX(dot)); cs.SetRedPoint(at 'Go', true, 5); tell(cs.GetAnchoredPositionX(dot))
        """, "nil true 100001 5")]
    [InlineData("""
        cs.SetRedPointWithNum(at 'Go', '3', true); cs.SetRedPointWithNum(at 'Go', '4', false); shown 'Go/rednumber'
        tell(part('Go/rednumber/Text', 'Text').Value)
        """, "false 4")]
    [InlineData("""
        tell(cs.SetDoubleIcon(at 'Go', true, 1)); cs.SetDoubleIcon(at 'Go', true, 2); tell(part('Go/doubleIcon/Text', 'Text').Value)
        cs.SetMMultyFlag(at 'Go', true, 'x', 2); tell(cs.GetImageSprite(at 'Go/doubleIcon/Img').Name:sub(-3))
        cs.SetMultyFlag(at 'Go', false, ''); shown 'Go/doubleIcon'
        """, "nil ×2 003 false")]
    [InlineData("tell(cs.SetAssembleFlag(at 'Go') == cs.SetAssembleFlag(at 'Go')); tell(cs.GetAnchoredPositionX(at 'Go/AssembleFlag'))", "true -3")]
    [InlineData("""
        for _, state in ipairs { -1, 1, -1, 0 } do
          cs.SetItemTL(at 'Go', state); tell(cs.IsActiveSelf(at 'Go/ItemTL'), cs.IsActiveSelf(at 'Go/ItemTLOut'))
        end
        """, "true:false false:true true:false false:false")]
    [InlineData("""
        cs.SetVipBgDisplay(panel, at 'Go', 0); tell(at 'Go/VipLvPre')
        for _, short in ipairs { false, true } do cs.SetVipBgDisplay(panel, at 'Go', 3, short); tell(part('Go/VipLvPre/Text', 'Text').Value) end
        tell(cs.GetRectWidth(at 'Go/VipLvPre')); cs.SetVipBgDisplay(panel, at 'Go', 0); shown 'Go/VipLvPre'
        """, "nil VIP3 V3 120 false")]
    [InlineData("""
        cs.SetCover(at 'Go', false, 1); tell(at 'Go/Cover'); cs.SetCover(at 'Go', true, 0.5); colour(part('Go/Cover', 'Image').Color)
        cs.SetCover(at 'Go', false, 1); shown 'Go/Cover'
        """, "nil 0:0:0:0.5 false")]
    [InlineData("cs.AddComponent(at 'Row', 'RowLayoutGroup'); cs.SetRedPoint(at 'Row', true, 3) | tell(cs.GetAnchoredPositionX(at 'Row/redpoint'))",
        "3")]
    public void A_badge_is_created_once_and_then_toggled(string scripts, string expected) => Check(scripts, expected);

    /// <summary>
    /// Cells with and without a name must not mix, even when released through the wrong function:
    /// after such a release GetItemWithName still yields a cell with Name, and the last of 51 plain
    /// cells has none. A destroyed cell that is released must not be handed out again. The loop
    /// over both kinds changes badges, greyness, visibility, colours and alignment, and expects the
    /// same cell back in its initial state. The last case does so for size, icon and sprite: 120,
    /// sword and lock become 88, nil and slot.
    /// </summary>
    [Theory]
    [InlineData("cs.GetItem(at 'Picture'); cs.ReleaseAllItemChild(at 'Picture'); tell(at('Picture').ChildCount)", "0")]
    [InlineData("cs.GetItemWithName(at 'Picture'); cs.ReleaseAllItemWithNameChild(at 'Picture'); tell(at('Picture').ChildCount)", "0")]
    [InlineData("""
        local cell = cs.GetItemPrefabInfo(at 'Row'); cs.SetText(cell.count, 7); cs.SetItemTL(cell.itemObj, -1); cs.ClearItem(cell.itemObj)
        tell(#cell.count.Value, cs.IsActiveSelf(cell.itemTrans:Find 'ItemTL'))
        """, "0:false")]
    [InlineData("""
        local cell = cs.GetItemPrefabInfo(at 'Row'); cell:SetLock(true); local mark = cell:LoadItemNode('Node_Suit', 'RedPoint', 1)
        tell(mark.SiblingIndex, mark == cell:LoadItemNode('Node_Suit', 'RedPoint', 2), cs.IsActiveSelf(cell.lockImage))
        cs.ReleaseItem(cell.itemObj); tell(cell.isUsing, cs.IsActiveSelf(mark), cs.IsActiveSelf(cell.lockImage))
        """, "1:true:true false:false:false")]
    [InlineData("cs.GetItem(at 'Row/A'); cs.ReleaseAllItemWithNameChild(at 'Row/A'); tell(cs.GetItemWithName(at 'Row/B').Transform:Find 'Name'); "
        + "cs.ReleaseAllItemChild(at 'Row/B'); for i = 1, 51 do last = cs.GetItem(at 'Row/C') end; tell(last.Transform:Find 'Name')", "Name nil")]
    [InlineData("local cell = cs.GetItem(at 'Row'); cs.DestroyObj(cell); cs.ReleaseItem(cell); tell(cell == cs.GetItem(at 'Row'))", "false")]
    [InlineData("""
        for _, kind in ipairs { '', 'WithName' } do
          local take, release = cs['GetItem' .. kind], cs['ReleaseAllItem' .. kind .. 'Child']
          local cell = take(at 'Row/C')
          cs.SetRedPointWithNum(cell, '5', true); cs.SetCover(cell, true, 0.5); cs.SetGrey(cell, 'Image1'); cs.SetChildActive(cell, 'Level', false)
          local level = cs.GetText(cell, 'Level'); cs.SetTextEffectColor(level, new.GetColor(1, 0, 0)); cs.SetTextAlignment(level, 5)
          cs.SetTextColorBy16(cell, 'Count', '#F00'); release(at 'Row/C')
          tell(cell == take(at 'Row/A'), cs.IsActiveSelf(cell.Transform:Find 'rednumber'), cs.IsActiveSelf(cell.Transform:Find 'Cover'),
            cs.GetImage(cell, 'Image1').Material, cs.IsActiveSelf(cell.Transform:Find 'Level')); colour(cs.GetTextColor(cell.Transform:Find 'Count'))
          tell(cs.GetTextEffectColor(level).r, tostring(level.Anchor))
        end
        """, "true:false:false:nil:true 1:1:1:1 0.04:UpperLeft true:false:false:nil:true 1:1:1:1 0.04:UpperLeft")]
    [InlineData("""
        local cell = cs.GetItem(at 'Row'); local function look()
          tell(cs.GetSizeDeltaX(cell), cs.GetRawImage(cell, 'Image2').Picture, cs.GetImageSprite(cell.Transform:Find 'Image1').Name:match '[^/]*$')
        end
        cs.SetSizeDelta(cell, 120, 120); cs.SetItemIcon(cell, 'Image2', 101); cs.SetImageSprite(cell, 'Image1', 'Atlas00/lock'); look()
        cs.ReleaseItem(cell); cs.GetItem(at 'Row/C'); look()
        """, "120:sword:lock 88:nil:slot")]
    public void A_released_cell_is_reset(string script, string expected)
    {
        OpenWidgets();
        UIManager.Instance.InitUIObjectsPool();
        Run(script);
        Assert.Equal(expected, Heard());
    }

    [Theory]
    [InlineData("", "sword")]
    [InlineData("show 'gem'", "")]
    public void A_tap_does_not_hit_the_item_that_has_taken_the_cell_meanwhile(string during, string tapped)
    {
        OpenWidgets();
        UIManager.Instance.InitUIObjectsPool();
        // Calling show again releases the cell and binds a listener for another item, as a bag
        // does when it is refilled.
        Run("""
            function show(item)
              cs.ReleaseAllItemChild(at 'Row/C')
              cs.AddButtonListener(cs.GetItem(at 'Row/C'), 'Image1', function() say(item) end)
            end
            show 'sword'
            """);
        Seconds(0.5f);
        Press(OnScreen("Row/C"));
        // The cell changes its item between press and release. The lift must then report neither
        // the old item nor the new one, so nothing is heard.
        Run(during);
        Lift();
        Assert.Equal(tapped, Heard());
    }

    [Theory]
    [InlineData("Item")]
    [InlineData("ItemWithName")]
    public void Fast_taps_on_an_item_all_count_although_the_bag_is_filled_again(string kind)
    {
        OpenWidgets();
        UIManager.Instance.InitUIObjectsPool();
        // With two dollar signs only double braces are filled in, which leaves the single braces
        // to the Lua tables. Both slots are emptied before either is filled, so a cell may change
        // its slot, and the tap must still name Row/C. The final true lifts the cooldown between
        // clicks, which taps 0.1 seconds apart would otherwise run into.
        Run($$"""
            function fill()
              for _, slot in ipairs { 'Row/B', 'Row/C' } do cs.ReleaseAll{{kind}}Child(at(slot)) end
              for _, slot in ipairs { 'Row/B', 'Row/C' } do cs.AddListener(cs.Get{{kind}}(at(slot)), function() say(slot) fill() end, true) end
            end
            fill()
            """);
        Seconds(0.5f);
        for (var tap = 0; tap < 4; tap++)
        {
            // The listener itself calls fill, so from the second tap on the cell and its listener
            // are new ones.
            Tap("Row/C");
            Seconds(0.1f);
        }
        Assert.Equal("Row/C Row/C Row/C Row/C", Heard());
    }

    [Theory]
    [InlineData("cs.AddButtonListener(cell, old)")]
    [InlineData("cs.AddListener(cell, old)")]
    [InlineData("cs.GetImage(cell, 'Image3').Enabled = true; cs.AddOnDownListener(cell.Transform:Find 'Image3', old)")]
    [InlineData("cs.AddButtonListener(cell, old); cs.SetUIAsCanvas(cell, 300)")]
    public void The_next_user_of_a_cell_gets_no_listeners_with_it(string listen)
    {
        OpenWidgets();
        UIManager.Instance.InitUIObjectsPool();
        // Image3 is made to take hits for the case that listens on this child instead of the cell.
        Run($"cell = cs.GetItem(at 'Row/C'); local function old() say 'old' end; cs.GetImage(cell, 'Image3').TakesHits = true; {listen}");
        Seconds(0.5f);
        Tap("Row/C");
        // The word next is said only if the pool returns the same cell; with another one the test
        // would prove nothing about leftovers. A canvas that stayed on the cell would add the word
        // canvas.
        Run("cs.ReleaseItem(cell); say(cs.GetItem(at 'Row/C') == cell and 'next', cs.GetComponent(cell, '', 'Canvas') and 'canvas')");
        Seconds(0.5f);
        Tap("Row/C");
        // A listener that survived the release would add a second old after next.
        Assert.Equal("old next", Heard());
    }

    [Fact]
    public void A_sprite_sheet_plays_until_it_is_removed()
    {
        Write("resources/UI/Sprites/animTexture/shine.png", new Texture2D(4, 4).EncodePng());
        // The row is keyed by the sheet's name and must exist before the script asks for the
        // picture.
        Table("globalSetupText", "Index,Param2\nshine,2 2 4 10");
        OpenWidgets();
        Run("cs.SetFrameImage(panel, panel, 'Icon', 'shine/shine')");
        Seconds(0.2f);
        var sheet = Part<RawImage>("Icon");
        // The whole sheet of 4 pixels stays the picture, and the frame shader is left to show a
        // part of it.
        Assert.Equal((4, "UI/UISprite-Frame"), (sheet.Picture!.Width, sheet.Material!.Shader.Name));
        // The second call names no sheet, and the widget has to disappear rather than keep its
        // last frame.
        Run("cs.SetFrameImage(panel, panel, 'Icon', '')");
        Assert.False(Shows("Icon"));
    }
}
