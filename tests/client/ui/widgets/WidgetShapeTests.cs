/*
 * Opens panels from short markup, changes them by script or through their components, and checks
 * the vertices, rectangles, texts or camera that result. Open comes before At, Part, Run and
 * MeshOf, which work on its panel. MeshOf adds a mesh modifier to the widget, runs a frame and
 * returns the vertices it saw, in mesh order with four to a letter. Tests that depend on the
 * window's size set it before they open the panel.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

/// <summary>Pictures and texts that create or change their meshes.</summary>
public sealed class WidgetShapeTests : WidgetTest
{
    /// <summary>The position of the sprite's lower left corner.</summary>
    [Theory]
    [InlineData("Half_Vertical", "simple", "-50,-20 -50,20")]
    [InlineData("Half_Horizontal", "sliced", "-50,-20 50,-20")]
    [InlineData("Quarter", "simple", "-50,-20 50,-20 -50,20 50,20")]
    [InlineData("Quarter", "sliced", "-50,-20")]
    [InlineData("Flip_Horizontal", "sliced", "50,-20")]
    [InlineData("Flip_Vertical", "simple", "-50,20")]
    [InlineData("Flip_Vertical", "filled", "-50,-20")]
    public void A_sprite_is_mirrored_into_the_rest_of_its_rectangle(string extend, string kind, string corners)
    {
        Open($"""<ExImage name="Picture" wh="100 40" sprite="Atlas00/bar_gold" kind="{kind}" extendType="{extend}"/>""");
        // The sprite's lower left corner is recognised by its texture coordinates. Each vertex
        // that has them is one copy of that corner, so a picture mirrored both ways as "simple"
        // has four, at x = ±50 and y = ±20 of its 100 by 40 rectangle.
        var uv = Part<Image>("Picture").Sprite!.Uv;
        var corner = new Vector2(uv.x, uv.y);
        // Positions are joined in mesh order, so the expected text fixes the order of the vertices
        // as well.
        Assert.Equal(corners, string.Join(' ', MeshOf("Picture").Where(v => v.Uv == corner).Select(v => $"{v.Position.x},{v.Position.y}")));
    }

    [Theory]
    [InlineData("Image", "", 48)]
    [InlineData("ExImage", "extendType=\"Quarter\"", 96)]   // twice as wide and high as its sprite
    public void A_stretched_picture_takes_its_natural_size(string kind, string setting, float size)
    {
        Open($"""<{kind} name="Picture" a="fill" sprite="Atlas00/lock" {setting}/>""");
        Part<Image>("Picture").SetNativeSize();
        // The final rectangle is compared, since for a picture anchored to fill its parent the
        // size delta alone would not tell its size.
        Assert.Equal(new Vector2(size, size), At("Picture").Rect.Size);
    }

    [Fact]
    public void A_round_picture_has_a_square_rectangle()
    {
        Open("""<ExRoundnessRawImage name="Head" wh="100 60" m_segements="4"/>""");
        // There is nothing to draw until a texture is set.
        Assert.Empty(MeshOf("Head"));
        Run("cs.SetExRoundnessRawImageTexture(panel, 'Head', 'Textures/png/itemicon/gold')");
        // Each entry is x, y, u and v, the last two in hundredths: first the centre, then the four
        // segments' points from the top by way of the left. The radius is 50 in height too,
        // although the widget is only 60 high. Rounding removes the small errors of the calculated
        // circle.
        Assert.Equal(["0 0 50 50", "0 50 50 100", "-50 0 0 50", "0 -50 50 0", "50 0 100 50"],
            MeshOf("Head").Select(v => string.Join(' ',
                new[] { v.Position.x, v.Position.y, v.Uv.x * 100, v.Uv.y * 100 }.Select(n => (int)MathF.Round(n)))));
    }

    [Fact]
    public void A_gradient_shows_new_colours_although_its_text_stays()
    {
        Open("""<Text name="Title" text="A"><c.TextGradientShadow/></Text>""");
        // Draws the text once with its old colours, so that the script has to change a mesh that
        // already exists.
        MeshOf("Title");
        Run("cs.SetTextGradientShadowColor(at 'Title', '#FF0000', '#0000FF')");
        var mesh = MeshOf("Title");
        Color32 shade = new(0, 0, 0, 127), red = Color.Red, blue = Color.Blue;
        // Vertices 0 to 3 are the shadow of the letter and 4 to 7 the letter itself, with the
        // first colour at vertex 4 and the second at 6 and 7. The shadow lies one unit to the
        // right and one down.
        Assert.Equal([shade.r, red.r, blue.r], [mesh[0].Color.r, mesh[4].Color.r, mesh[6].Color.r]);
        Assert.Equal((blue, new Vector3(1, -1, 0)), (mesh[7].Color, mesh[0].Position - mesh[4].Position));
    }

    [Theory]
    [InlineData("a<gradient top=#111>b</gradient><gradient top=#222>c</gradient>d",
        "(a)<gradient top=#111>b</gradient><gradient top=#222>c</gradient>(d)")]
    [InlineData("", "")]
    public void Texts_without_a_gradient_get_the_default_one(string text, string marked)
    {
        Open("""<PC_GradientImageText name="Title"><c.PC_TextGradientShadow topColor="red"/></PC_GradientImageText>""");
        // The text is passed as an argument, so its tags need no quoting inside the script.
        Run("cs.SetPCInLineText(panel, 'Title', ...)", text);
        // Parentheses in the expected text stand for the default gradient, which takes its top
        // from topColor. Only "a" and "d" lie outside a gradient and are wrapped; an empty text
        // gets no tags.
        Assert.Equal(marked.Replace("(", "<gradient top=#FF0000FF bottom=#000000FF>").Replace(")", "</gradient>"), TextAt("Title"));
    }

    [Fact]
    public void Each_line_is_underlined_from_its_first_letter_to_its_last()
    {
        Open("""<Text name="Lines" wh="300 100" text="long line\nup"><c.TextUnderline lineColor="red"/></Text>""");
        // Letters and bars share one mesh. A quad with a red first vertex is a bar, as only the
        // underline is red.
        var quads = MeshOf("Lines").Chunk(4).ToLookup(quad => quad[0].Color == (Color32)Color.Red);
        var (bars, letters) = (quads[true].ToArray(), quads[false].ToArray());
        // The last two quads are "u" and "p", so the third from the end is the "e" that closes the
        // first line. Each bar must end at the same x as the last letter of its line.
        Assert.Equal([letters[^3][1].Position.x, letters[^1][1].Position.x], bars.Select(bar => bar[1].Position.x));
        Assert.Equal(letters[^1][2].Position.y, bars[1][0].Position.y);
    }

    [Fact]
    public void A_scrolling_text_repeats_without_rebuilding_the_canvas()
    {
        Open("""
            <Text name="News" wh="300 30" text="News" align="c"><c.CycleRect/></Text>
            <Text name="Other" text="Other news"><c.CycleRect/></Text>
            """);
        var news = Part<Text>("News");
        var mesh = MeshOf("News");
        // The text starts at the left edge of its 300 wide rectangle, although it is centred.
        Assert.Equal(-150, mesh[0].Position.x, 4f);
        // Vertex 16 begins the second copy, after four letters of four vertices, and follows the
        // first at the text's width plus a gap of 50.
        Assert.Equal(news.PreferredWidth + 50, mesh[16].Position.x - mesh[0].Position.x, 0.01f);
        // The copies reach past the right edge by more than one text, so that no gap appears while
        // they move.
        Assert.True(mesh[^1].Position.x > 150 + news.PreferredWidth);
        Assert.Equal(news.PreferredWidth, news.Material!.GetFloat("_RectWidth"));
        Seconds(1);
        // The spy stores a new array whenever the mesh is modified. The same array after 32 frames
        // proves that the canvas was not rebuilt.
        Assert.Same(mesh, MeshOf("News"));
    }

    [Fact]
    public void A_new_style_replaces_the_effects_of_the_one_before()
    {
        Open("""<Text name="Words" text="A"><c.UITextFontSetting/></Text>""");
        var style = Part<UITextFontSetting>("Words");
        // The styles are applied in turn to the same text, and the complete list of effects is
        // compared, so a leftover would show. MeshOf must not be used here, because its spy is a
        // MeshModifier too and would be listed.
        foreach (var (index, effects) in new[] { (9, "TextGradientShadow"), (2, "Shadow"), (0, "") })
        {
            style.m_fontSettingIndex = index;
            style.ImpletmentTextFontsetting();
            Assert.Equal(effects, string.Join(' ', style.GameObject.GetAll<MeshModifier>().Select(effect => effect.GetType().Name)));
        }
    }

    [Fact]
    public void A_backdrop_fills_a_wide_screen_and_its_children_keep_their_aspect_ratio()
    {
        Device.Window.Resize(1600, 720);
        Frames(1);
        Open("""<Node name="Back"><c.BgScaleXAdapter/><Node name="Logo"><c.BgScaleXAdapterRevert/></Node></Node>""");
        var camera = new GameObject("Camera").Add<Camera>();
        // The angle is set before the adapter is added, which then has to narrow it and later
        // restore it.
        camera.FieldOfView = 40;
        camera.GameObject.Add<LoginBgCameraAdapter>();
        // 1600 by 720 is 1.25 times as wide as 1280 by 720, where the scale is 1. The child has
        // the inverse scale, 0.8, so that the product stays 1.
        Assert.Equal(1.25f, At("Back").LocalScale.x, 0.01f);
        Assert.Equal(1, At("Back").LocalScale.x * At("Back/Logo").LocalScale.x, 0.001f);
        Assert.Equal(35, camera.FieldOfView, 0.1f);

        Device.Window.Resize(1280, 720);
        UIManager.Instance.Update(0);
        Frames(1);
        Assert.Equal((1, 1), (At("Back").LocalScale.x, At("Back/Logo").LocalScale.x));
        Assert.Equal(40, camera.FieldOfView, 0.1f);
    }

    [Fact]
    public void A_cleared_picture_is_not_drawn_but_still_receives_touches()
    {
        Open("""<Image name="Glass" hit="1"><c.ExVertexClear/></Image>""");
        Run("cs.AddOnUpListener(at 'Glass', function() say 'up' end)");
        Tap("Glass");
        // The spy is added after the widget's own modifier and sees what that one leaves: no
        // vertices.
        Assert.Equal((0, "up"), (MeshOf("Glass").Length, Heard()));
    }

    [Fact]
    public void A_text_uses_the_font_size_of_the_language()
    {
        var own = GameLocalVersion.Instance.CurLanguage;
        // Each entry names a language, then a change of the size and one of the line spacing. The
        // first entry for the current language counts: 20 + 2 = 22 and a spacing of 1.2, not the
        // 50 and 5 of the later one.
        Open($"""<Text name="Words" size="20"><c.MultiLanTextSize lanSizes="TH_TH Set 9 Add 0;{own} Add 2 Set 1.2;{own} Set 50 Set 5"/></Text>""");
        Assert.Equal((22, 1.2f), (Part<Text>("Words").Size, Part<Text>("Words").LineSpacing));
        // A clone must not add the 2 again, which would make 24.
        Assert.Equal(22, EngineObject.Clone(At("Words").GameObject, Panel.Transform).Get<Text>()!.Size);
    }
}
