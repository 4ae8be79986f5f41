/*
 * Checks how chat text turns tokens such as [~0] into clickable links and [&1] into animated
 * emoticons, and how symbol tags are stripped. The link tests go through Label, which writes the
 * tables, opens the panel, runs Script to attach the Lua callbacks, passes the parameters and sets
 * the text last, because tokens look up both tables and parameters. A tapped link ends in the Lua
 * callback, which says its type and values. Heard returns what was said since its previous call,
 * so an assertion covers only the latest taps.
 */
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

public sealed class ChatTextTests : WidgetTest
{
    /// <summary>
    /// The text callback joins param2[0] and param1[0], so a [!0] link carrying y and 5 reads y5.
    /// The click callback counts param1 from zero, unlike a Lua table, and converts hrefType to an
    /// integer so that it prints as 1 and not 1.0.
    /// </summary>
    private const string Script = """
        CW = {
          WPZ = function(grade, name) return "<color=#00FF00>" .. name .. grade .. "</color>" end,
          GetCharacterColor = function() return "#00FF00" end,
        }
        local label = part("Label", "ChatInlineText")
        label:SetEmojiPrefab(at "Label/Face")
        label:SetLinkStringCallBack(function(link) return link.param2[0] .. link.param1[0] end)
        label:SetHrefCallBack(function(link)
          local values = {}
          for i = 0, link.param1.Count - 1 do values[#values + 1] = link.param1[i] end
          say(math.tointeger(link.hrefType), table.concat(values, ","))
        end)
        """;

    private ChatInlineText Label(string text, params long[] values)
    {
        Table("Mapsetting", "ID,Name\n7,BranchAuto1453");
        Table("Item", "ID,Name,Character\n1001,BranchAuto1452,3");
        // 78 has no file.
        Table("ChatEmoji", "ID\n1\n3\n4\n78");
        Open("""
            <ChatInlineText name="Label" wh="300 200" size="24" onlyClickLinkInvoke="1">
              <Image name="Face" a="tl" wh="40 40" active="0"><c.UIEmotion/></Image>
            </ChatInlineText>
            """);
        Run(Script);
        // The number in a token such as [%1] is a zero-based index into these values. They must be
        // in place before the text is set.
        Run($"local label = part('Label', 'ChatInlineText'); label:AddParam1 {{ {string.Join(',', values)} }}; label:AddParam2 {{ 'x', 'y' }}");
        Run("cs.SetInLineText(panel, 'Label', ...)", text);
        Frames(1);
        return Part<ChatInlineText>("Label");
    }

    /// <summary>
    /// In the [#0] row, 12345 and 6789 are displayed divided by 100 as 123 and 67 but reported
    /// unchanged. [%1] skips value 0 and takes the next four; its grade 5 comes from the values,
    /// not from the 3 in the table. 9007199254740993 is 2^53 + 1, which a double cannot hold, so a
    /// detour through floating point would fail the row.
    /// </summary>
    [Theory]
    [InlineData("[#0]", new long[] { 7, 12345, 6789, 2 }, "World<123,67>", "1:7,12345,6789,2")]
    [InlineData("[$1001]", new long[0], "<color=#00FF00>[Map]3</color>", "2:1001")]
    [InlineData("[%1]", new long[] { 0, 9007199254740993, 1001, 5, 9 }, "<color=#00FF00>[Map]5</color>", "3:9007199254740993,1001,5,9")]
    [InlineData("[~0]", new long[] { 1, 2, 3 }, "[Join the team]", "4:1,2,3")]
    [InlineData("[!0]", new long[] { 2, 5, -1 }, "y5", "5:5")]
    [InlineData("[!0]", new long[] { long.MaxValue, 5, -1 }, "y5", "5:5")]   // another player wrote the count
    [InlineData("[$4] [%4] [&77] [#99999999999]", new long[] { 1, 2, 3, 4 }, "[$4] [%4] [&77] [#99999999999]", "")]
    [InlineData("[&78]", new long[0], "[&78]", "")]
    public void A_token_becomes_a_link_that_reports_its_values(string source, long[] values, string shown, string clicked)
    {
        // Tokens that cannot be resolved stay as typed: there is no item 4, index 4 lies past four
        // values, 77 is not in the table, and 99999999999 does not fit an int.
        Assert.Equal(shown, Label(source, values).Value);
        // The label spans 300 by 200 around its centre, so this point is 8 from the left edge and
        // 14 below the top, on the first characters.
        Tap("Label", new(-142, 86));
        Assert.Equal(clicked, Heard());

        // Plain text has to discard the old link area as well, or the same tap would still report
        // it.
        Run("cs.SetText(at 'Label', 'Plain words')");
        Tap("Label", new(-142, 86));
        Assert.Equal("", Heard());
    }

    [Fact]
    public void A_link_over_two_lines_is_underlined_and_hit_on_both_even_behind_a_gradient()
    {
        var label = Label("<gradient top=#FF0000 bottom=#0000FF>Come, all of you</gradient> [~0] now", 1, 2, 3);
        // An underline is a flat bar whose opposite corners share one texture coordinate, whereas
        // a letter covers an area of the texture. A link wrapped over two lines needs two bars.
        var bars = MeshOf("Label").Chunk(4).Where(quad => quad[0].Uv == quad[2].Uv).ToArray();
        Assert.Equal(2, bars.Length);
        foreach (var bar in bars) Tap("Label", (Vector2)(bar[0].Position + bar[1].Position) / 2 + new Vector2(0, 10));
        // This point is on the words before the link, so it must add nothing to the two reports.
        Tap("Label", new(-140, 86));
        Assert.Equal("4:1,2,3 4:1,2,3", Heard());

        // With the flag off, a tap on the empty bottom of the label follows the link too.
        label.OnlyClickLinkInvoke = false;
        Tap("Label", new(0, -80));
        Assert.Equal("4:1,2,3", Heard());
    }

    [Fact]
    public void A_link_is_not_followed_when_the_finger_scrolls_its_list()
    {
        // Since a tap anywhere on the label now follows the link, the silence after the swipe can
        // only come from the scrolling.
        Label("[~0]", 1, 2, 3).OnlyClickLinkInvoke = false;
        At("Label").Parent!.GetOrAdd<ScrollRect>();
        Swipe("Label", 0, 40);
        Assert.Equal("", Heard());
        Tap("Label");
        Assert.Equal("4:1,2,3", Heard());
    }

    [Theory]
    [InlineData("<gradient top=#FF0000>x [~0]")]
    [InlineData("x</gradient> <gradient top=#FF0000><gradient top=#FF0000>x</gradient> [~0]")]
    public void A_link_behind_a_broken_tag_is_underlined(string text)
    {
        Label(text, 1, 2, 3).Horizontal = HorizontalOverflow.Overflow;
        var mesh = MeshOf("Label");
        // The underline is the last quad of the mesh, and its third corner must lie near the right
        // end of the text. Overflow keeps the text on one line, so the link ends there.
        Assert.Equal(mesh.Max(corner => corner.Position.x) - 2, mesh[^2].Position.x, 1.5f);
    }

    [Fact]
    public void Emoticons_are_placed_in_the_text_animated_and_reused()
    {
        var label = Label("[&1] and [&3]");
        var faces = label.GetAllInChildren<UIEmotion>();
        // The inactive template Label/Face also has a UIEmotion, but only the two placed faces are
        // expected.
        Assert.Equal([1, 3], faces.Select(face => face.emotionID));
        Assert.Equal(new Vector2(-130, 75), (Vector2)faces[0].Transform.LocalPosition);
        Assert.InRange(faces[1].rectTransform.AnchoredPosition.x, -60, 0);
        Assert.Equal(24 - 40, label.GetFirstLineY());

        var before = faces.Select(face => face.Get<Image>()!.Sprite).ToArray();
        Seconds(0.3f);
        // After 0.3 seconds emoticon 1 still has its picture while emoticon 3 has moved on to
        // another.
        Assert.Same(before[0], faces[0].Get<Image>()!.Sprite);
        Assert.NotSame(before[1], faces[1].Get<Image>()!.Sprite);

        // The clone brings along copies of the placed faces, which must vanish once its own text
        // has no emoticon.
        var copy = EngineObject.Clone(label.GameObject, label.Transform.Parent).Get<ChatInlineText>()!;
        copy.SetEmojiPrefab(At("Label/Face"));
        copy.sourcesText = "plain text";
        Assert.Empty(copy.GetAllInChildren<UIEmotion>());

        label.sourcesText = "[&4]";
        Assert.Contains(Assert.Single(label.GetAllInChildren<UIEmotion>()), faces);
    }

    [Fact]
    public void A_damaged_emoticon_keeps_its_complete_frames_and_a_missing_one_has_none()
    {
        var whole = EmoticonFile.FromCsv("e.csv", "id,pictures\n901,Emoji/smile:0.5 Emoji/sad:1").Single().Bytes;
        // Cutting two bytes damages the second frame, so only the first one, smile, may be read.
        Write("EmotionInfo/901.bin", whole[..^2]);
        Open("""<Image name="Face"/><Image name="None"/>""");
        Run("cs.AddUIEmotion(at('Face').GameObject, 901); cs.AddUIEmotion(at('None').GameObject, 902)");
        Seconds(2);
        Assert.Equal(["Emoji/smile"], UIEmotion.ReadUIEmo(901).imgs);
        Assert.Same(SpriteLoader.CreateSprite("Emoji/smile", false), Part<Image>("Face").Sprite);
        Errors.RemoveAll(error => error.Contains("Emotion id: 901"));

        var type = whole[..sizeof(int)];
        // A valid first int followed by -1 must give an empty list instead of an exception.
        Write("EmotionInfo/903.bin", [.. type, .. BitConverter.GetBytes(-1)]);
        Assert.Empty(UIEmotion.ReadUIEmo(903).imgs);
    }

    [Fact]
    public void An_emoticon_replaces_the_moving_one_before()
    {
        Open("""<Image name="Face"/>""");
        Run("for _, id in ipairs { 3, 4 } do cs.AddUIEmotion(at('Face').GameObject, id) end");
        Seconds(0.5f);
        // If the animation of 3 kept running beside that of 4, it would overwrite this picture.
        Assert.Equal("Emoji/sad", Part<Image>("Face").Sprite!.Name);
    }

    /// <summary>
    /// A closing tag goes with its opening one, [xsym] goes although only sym and s are registered,
    /// and an unclosed known tag takes the rest of the text with it. After the unknown [other=1],
    /// even [sym] stays. The empty symbol must match nothing, or [other=1] would go too.
    /// </summary>
    [Theory]
    [InlineData("a[sym=1]b[/sym]c", "abc")]
    [InlineData("a[xsym][s=2]b", "ab")]
    [InlineData("a[sym=1 and the rest", "a")]
    [InlineData("[other=1][sym][", "[other=1][sym][")]
    public void Known_tags_are_stripped(string text, string left)
    {
        Open("");
        Assert.Equal(left, Run("local p = ChatParseSymbol.New(); p:AddSymbol 'sym'; p:AddSymbol ''; p:AddSymbol 's'; return p:StripSymbols(...)",
            text));
    }
}
