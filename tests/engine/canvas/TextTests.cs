/*
 * Checks how text is laid out: which characters become visible quads, where lines break, what size
 * best fit picks and where an anchor puts a line. Most tests hand a string and settings to the
 * shared generator, then read its vertices or lines, which describe the latest call. They start
 * from one common set of settings and change just the fields they are about. The test of the label
 * works through the canvas instead and lets frames pass between its changes.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class TextTests : InterfaceTest
{
    [Theory]
    [InlineData("plain", 5)]
    [InlineData("a <b>b</b>", 2)]
    [InlineData("<color=#FF0000><size=30>a</size></color>b", 2)]
    [InlineData("1 < 2 <b>", 6)]       // no closing tag, so it is plain text
    [InlineData("<quad <quad>", 5)]     // an incomplete tag is plain text, and the next one is parsed
    [InlineData("<b <b>a</b></b>", 7)]
    [InlineData("a\nb", 2)]
    [InlineData("你好", 2)]
    [InlineData("<quad size=20 width=2 height=1 />x", 1)]
    public void Every_character_owns_four_vertices_and_only_letters_show(string text, int letters)
    {
        Text.Generator.Generate(text, Settings());

        Assert.Equal(4 * (text.Length + 1), Text.Generator.Vertices.Length);
        // A character that isn't drawn keeps its four vertices, but its left and right texture
        // coordinates don't span anything. In "<b <b>a</b></b>" the broken "<b" shows 2 letters,
        // the "a" 1, and the last "</b>", which has nothing left to close, 4: 7 in all.
        Assert.Equal(letters, Text.Generator.Vertices.ToArray().Chunk(4).Count(quad => quad[0].Uv.x < quad[1].Uv.x));
    }

    [Fact]
    public void A_quad_tag_reserves_space_at_its_first_character()
    {
        Text.Generator.Generate("<quad size=20 width=2 height=1 />x", Settings());

        var quad = Text.Generator.Vertices[..4];
        // Corner 0 is the upper left, 1 the upper right and 3 the lower left. Size 20 and width 2
        // give 20 * 2 = 40 across, and height 1 gives 20 down.
        Assert.Equal(40, quad[1].Position.x - quad[0].Position.x, 0.01f);
        Assert.Equal(20, quad[0].Position.y - quad[3].Position.y, 0.01f);
    }

    [Theory]
    [InlineData("一二三四五六", 60, "一二三|四五六")]             // Chinese text may wrap anywhere
    [InlineData("one two three", 80, "one two |three")]
    [InlineData("one\u00A0two three", 80, "one\u00A0two |three")]
    [InlineData("one\u200Btwo\u200Bthree", 80, "one\u200Btwo\u200B|three")]   // as in Thai
    [InlineData("a\u202Fb\u202Fc\u202Fd four", 90, "a\u202Fb\u202Fc\u202Fd |four")]   // as before French ! and ?
    [InlineData("abcdefghijklmnop", 60, null)]                  // a word longer than the line is split
    [InlineData("ab\n\ncd", 0, "ab\n|\n|cd")]
    [InlineData("L’eau d’ici", 110, "L’eau d’ici")]              // the Chinese font has marks as wide as its letters
    [InlineData("一 L’eau", 80, "一 L’eau")]
    [InlineData("<b>一</b>“二”三", 90, "<b>一</b>“二”|三")]
    [InlineData("一“a”二", 80, "一“a”|二")]
    public void Text_wraps_at_words_and_between_Chinese_characters(string text, float width, string? expected)
    {
        foreach (var scale in (ReadOnlySpan<float>)[1, 2])
        {
            // Extents are in units but line widths are in pixels, so a width of 60 at scale 2
            // allows lines of 120. The breaks must be the same at both scales.
            Text.Generator.Generate(text, Settings() with { Extents = new Vector2(width, 400), PixelsPerUnit = scale });

            var lines = Text.Generator.Lines.ToArray();
            if (expected == null) Assert.True(lines.Length > 1);
            else Assert.Equal(expected, string.Join('|', lines.Select(line => text[line.Start..line.End])));
            // A width of 0 has no limit to check, and one pixel is left for rounding.
            Assert.All(lines, line => Assert.True(width == 0 || line.Width <= width * scale + 1));
        }
    }

    [Fact]
    public void An_apostrophe_in_italics_stands_clear_of_the_letter_before()
    {
        Text.Generator.Generate("<i>L’eau</i>", Settings());
        var corners = Text.Generator.Vertices;
        // The tag takes characters 0 to 2, so quad 3 is the L and quad 4 the apostrophe. The left
        // corner of the second may not lie before the right corner of the first.
        Assert.True(corners[4 * 4].Position.x >= corners[4 * 3 + 1].Position.x);
    }

    [Fact]
    public void Best_fit_takes_the_largest_size_that_fits()
    {
        var settings = Settings() with
        {
            BestFit = true,
            MinSize = 5,
            MaxSize = 100,
            Extents = new Vector2(200, 40),
            Horizontal = HorizontalOverflow.Wrap
        };
        Text.Generator.Generate("最合适的大小", settings);

        var line = Assert.Single(Text.Generator.Lines.ToArray());
        // Six letters about as wide as their size fill 200 at a size near 33, so a width below 150
        // would mean that a larger size was passed over.
        Assert.InRange(line.Width, 150, 201);
        Assert.InRange(line.Height, 20, 41);
    }

    [Theory]
    [InlineData("Christopherson")]
    [InlineData("风雪夜归人的刀")]
    public void Best_fit_keeps_a_name_on_one_line_on_every_screen(string name)
    {
        var settings = Settings() with { BestFit = true, MinSize = 14, MaxSize = 22, Extents = new Vector2(120, 36) };
        // A step of 1/16 is exact in binary, so the loop really reaches 3.
        for (var scale = 0.5f; scale <= 3; scale += 0.0625f)
        {
            Text.Generator.Generate(name, settings with { PixelsPerUnit = scale });
            Assert.True(Text.Generator.Lines.Length == 1, $"It breaks at {scale}.");
        }
    }

    [Theory]
    [InlineData(TextAnchor.UpperLeft, -100, 50)]
    [InlineData(TextAnchor.LowerRight, 100, -50)]
    public void Text_is_aligned_to_its_anchor(TextAnchor anchor, float x, float y)
    {
        Text.Generator.Generate("文字", Settings() with { Anchor = anchor, Extents = new Vector2(200, 100), Pivot = new Vector2(0.5f, 0.5f) });

        var line = Text.Generator.Lines[0];
        // The area is centred on its pivot and reaches from -100 to 100 and from -50 to 50. The
        // sign of the expected value picks the edge to compare.
        Assert.Equal(x, x < 0 ? line.Left : line.Left + line.Width, 1f);
        Assert.Equal(y, y > 0 ? line.Top : line.Top - line.Height, 1f);
    }

    [Fact]
    public void A_label_is_measured_again_with_its_first_letters_of_a_new_font()
    {
        var label = Put<Text>("label", default, default);
        label.GameObject.Add<ContentFitter>().Width = true;
        label.Value = "Three short words";
        Step();
        var size = label.RectTransform.SizeDelta;
        // As wide as it was with narrower letters.
        label.RectTransform.SizeDelta = size / 2;
        Step();
        GlyphAtlas.Shared.AddFont("unreadable", [0]);
        Step(2);
        // Neither the new size nor the new font makes the fitter run by itself. The change of
        // colour does, though it leaves the text as wide as before.
        Assert.Equal(size / 2, label.RectTransform.SizeDelta);
        label.Color = Color.Red;
        Step(2);
        Assert.Equal(size, label.RectTransform.SizeDelta);
    }

    private static TextSettings Settings() => new()
    {
        Font = "Simhei", Size = 20, Color = new Color32(255, 255, 255), LineSpacing = 1, Markup = true, PixelsPerUnit = 1,
        Vertical = VerticalOverflow.Overflow,
    };
}
