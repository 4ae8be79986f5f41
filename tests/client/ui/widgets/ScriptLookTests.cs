/*
 * Runs Lua snippets against the `cs` script functions for labels, colours, sprites and icons, and
 * compares what the snippets tell with an expected string. The arguments of one `tell` come out
 * joined by colons and separate calls by spaces, so the order of calls in a row is the order of
 * the words expected. Rows that need named texts or rich labels go through CheckWithTexts, which
 * writes the texts, puts the Label helpers in front of the script and hands on to Check. Tables,
 * texts and image files have to be written before the script runs. Two tests look at the resulting
 * mesh or picture from C# instead.
 */
using Xunit;

namespace Mirad.Tests;

/// <summary>Script functions for labels and pictures.</summary>
public sealed class ScriptLookTests : ScriptWidgetTest
{
    /// <summary>
    /// CheckWithTexts puts this in front of a row's script. `read` tells a label's text and whether
    /// it is enabled, and falls back to 'Go/Text', the same label as `label`. The space at the end
    /// keeps `end` apart from the script's first word.
    /// </summary>
    private const string Label =
        "label = part('Go/Text', 'Text'); function read(path) local t = cs.GetText(panel, path or 'Go/Text'); tell(t.Value, t.Enabled) end ";

    /// <summary>
    /// SetText treats '' and nil differently: '' leaves the label enabled, nil disables it, and the
    /// next text enables it again. The two inline functions disable the label on ''. Fractions are
    /// rounded, 0.1 + 0.2 to 0.3 and 12345678.9 to 12345679, while the whole number 123456789 keeps
    /// its nine digits and the string '007' its zeros. An inline item of size 40 becomes a quad of
    /// size 20 and width 2, so its image is 20 * 2 = 40 wide. A title style ending in 4 lifts the
    /// label from 3 to 7, and an empty style brings it back.
    /// </summary>
    [Theory]
    [InlineData("cs.SetText(label, 3); read(); cs.SetText(at 'Go/Text', 0.25); read(); cs.SetText(panel, 'Go/Text', 0.1 + 0.2); read()",
        "3:true 0.25:true 0.3:true")]
    [InlineData("cs.SetText(label, ''); read(); cs.SetText(panel, 'Go/Text', nil); read(); cs.SetTransformText(at 'Go', 'Text', '007'); read()",
        ":true :false 007:true")]
    [InlineData("for _, n in ipairs { 123456789, 9999999.7, 12345678.9, 0.1 + 0.2, -5 } do cs.SetText(label, n) tell(cs.GetText(label).Value) end",
        "123456789 10000000 12345679 0.3 -5")]
    [InlineData("cs.SetTextStringName(label, 'Name'); read(); cs.SetTextStringName(panel, 'Go/Text', 'Unknown'); read()", "Lantern:true :false")]
    [InlineData("tell(cs.GetText(label, '', false), cs.GetText(panel, 'Row/B')); shown('Go/Text', 'Row/B')", "Text:nil false true")]
    [InlineData("cs.SetText(label, 'a'); for kind = 0, 1 do tell(cs.GetText(panel, 'Go/Text', true, kind).Value) end", "a Nothing")]
    [InlineData("for _, text in ipairs { '', 'a' } do cs.SetPCInLineText(panel, 'Go/Text', text); read() end", ":false a:true")]
    [InlineData("cs.SetInLineText(panel, 'Rich', 'a<Item size=40 style=1 cfgid=101>'); read 'Rich'; tell(cs.GetRectWidth(at 'Rich/_InLineImage1'))",
        "a<quad size=20 width=2 height=1 />:true 40")]
    [InlineData("cs.SetPCInLineText(panel, 'Graded', 'a<gradient top=red>b</gradient><gradient top=blue>c</gradient>d'); read 'Graded'",
        "<gradient top=#FFFFFFFF bottom=#000000FF>a</gradient><gradient top=red>b</gradient><gradient top=blue>c</gradient>"
        + "<gradient top=#FFFFFFFF bottom=#000000FF>d</gradient>:true")]
    [InlineData("cs.SetText(label, 'a'); local one = cs.GetTextContentHeight(label); cs.SetText(label, 'a\\nb'); "
        + "tell(cs.GetTextContentHeight(panel, 'Go/Text') > 1.5 * one)", "true")]
    [InlineData("cs.SetTextAlignment(label, 5); say(tostring(label.Anchor))", "MiddleRight")]
    [InlineData("for _, text in ipairs { '', 'a' } do cs.SetText(panel, 'Rich', ''); cs.SetInLineText(panel, 'Rich', text); "
        + "read 'Rich' end", ":false a:true")]
    [InlineData("for _, style in ipairs { '#FFF|#888|4', '' } do cs.SetTitleTextName(cs.GetImage(panel, 'Picture'), 'Name', style); "
        + "tell(cs.GetLocalPosY(at 'Picture/Text')) end", "7 3")]
    public void A_label_gets_its_text(string script, string expected) => CheckWithTexts(script, expected);

    /// <summary>
    /// The text colour is told first and the outline colour second; 0:0:1:1 is the outline where
    /// only the text was set. Hex pairs are divided by 255, so an alpha of 80, which is 128, reads
    /// 0.5. The colour numbers 0 and 10 and style 3 must leave that outline as it was, whereas 9
    /// gives a white text and a grey outline. SetImageColorBy16 colours a Text too, and the four
    /// zeros given to SetImageColor after it leave the green in place.
    /// </summary>
    [Theory]
    [InlineData("cs.SetTextColorBy16(panel, 'Go/Text', '#00FF0080')", "0:1:0:0.5 0:0:1:1")]
    [InlineData("cs.SetTextColorByString(label, '#0F0'); cs.SetTextEffectColor(label, new.GetColor(1, 1, 0))", "0:1:0:1 1:1:0:1")]
    [InlineData("cs.SetTextColor(part('Go', 'Button'), 'Text', new.GetColor(0, 1, 0))", "0:1:0:1 0:0:1:1")]
    [InlineData("cs.SetTextColor(at 'Go', 'Text', new.GetColor(0, 1, 0))", "0:1:0:1 0:0:1:1")]
    [InlineData("cs.SetTextAndOutlineColor(label, 0, 0); cs.SetTextAndOutlineColor(label, 10, 10); cs.SetTextStyleType(label, 3)", "1:0:0:1 0:0:1:1")]
    [InlineData("cs.SetTextAndOutlineColor(panel, 'Go/Text', 9, 9)", "1:1:1:1 0.42:0.42:0.42:1")]
    [InlineData("cs.SetTextStyleType(label, 1)", "0.44:0.2:0.09:1 0:0:1:1")]
    [InlineData("cs.SetImageColorBy16(panel, 'Go/Text', '#00FF00'); cs.SetImageColor(panel, 'Go/Text', 0, 0, 0, 0)", "0:1:0:1 0:0:1:1")]
    public void A_label_and_its_outline_get_their_colours(string script, string expected) =>
        CheckWithTexts(script + "; colour(cs.GetTextColor(label)); colour(cs.GetTextEffectColor(label))", expected);

    /// <summary>
    /// `title` is pasted as two Lua arguments into both calls. The words told are the lift returned
    /// by SetTitleTextName, the text, and then the label's height with the effects found on it.
    /// With '#FFF|#888|4' the lift is 4 and the height 3 + 4 = 7. A third part that is no number,
    /// such as x, lifts by 0 but still brings the TextGradientShadow. A promotion title is put in
    /// brackets, takes its colour and an Outline from a style of two parts, and stays empty with
    /// one of three.
    /// </summary>
    [Theory]
    [InlineData("'TitlePromotion1', ''", "0 [Knight]:true 3:nil:nil")]
    [InlineData("'TitlePromotion1', '#F00|#000'", "0 <color=#FF0000FF>[Knight]</color>:true 3:Text:nil")]
    [InlineData("'TitlePromotion1', '#F00|#000|4'", "0 :true 3:nil:nil")]
    [InlineData("'Name', '#FFF|#888'", "0 Lantern:true 3:nil:nil")]
    [InlineData("'Name', '#FFF|#888|4'", "4 Lantern:true 7:nil:Text")]          // Raised only once.
    [InlineData("'', '#FFF|#888|x'", "0 :true 3:nil:Text")]
    public void A_title_is_written_on_its_badge(string title, string expected) => CheckWithTexts($"""
        cs.SetTitleSprite(panel, "Picture", "none", {title})
        tell(cs.SetTitleTextName(cs.GetImage(panel, "Picture"), {title}))
        read "Picture/Text"
        tell(cs.GetLocalPosY(at "Picture/Text"), part("Picture/Text", "Outline"), part("Picture/Text", "TextGradientShadow"))
        """, expected);

    [Fact]
    public void The_colours_of_a_gradient_are_applied_to_the_letters()
    {
        Open("""<Text name="Plain" text="A"><c.TextGradient/></Text><Text name="Shaded" text="A"><c.TextGradientShadow/></Text>""");
        Run("""
            cs.SetTextGradientColor(at "Plain", LuaStructInit.GetColor(1, 0, 0), LuaStructInit.GetColor(0, 0, 1))
            cs.SetTextGradientShadowColor(at "Shaded", "#F00", "#00F")
            """);
        // The first two corners have the red of the first colour, and the last two have none
        // because the second colour is pure blue.
        Assert.Equal([255, 255, 0, 0], MeshOf("Plain").Select(corner => (int)corner.Color.r));
        // One letter has eight corners here: four without any blue come first, then four that go
        // from #F00 to #00F. The assertion therefore also fixes the order in which the two sets
        // are drawn.
        Assert.Equal([0, 0, 0, 0, 0, 0, 255, 255], MeshOf("Shaded").Select(corner => (int)corner.Color.b));
    }

    /// <summary>
    /// The script stands between the locals and the final `tell`, so a row may assign another image
    /// to `picture` and have that one measured. Width 80 means the rectangle was left alone, and
    /// 112 or 48 that it took the size of the sprite. A nil sprite disables the image, and
    /// SetButtonImage sets a new one without enabling it. The path 'Atlas00/lost' finds nothing, so
    /// the lock from the round before must stay.
    /// </summary>
    [Theory]
    [InlineData("cs.SetImageSprite(picture, sprite, true)", "panel:true:112")]
    [InlineData("cs.SetImageSprite(panel, 'Picture', sprite)", "panel:true:80")]
    [InlineData("cs.SetImageSprite(panel, 'Picture', 'Atlas00/lock'); cs.ImageSetNativeSize(picture)", "lock:true:48")]
    [InlineData("cs.SetImageSprite(picture, nil); tell(cs.GetImageSprite(picture)); cs.SetButtonImage(picture, sprite)", "nil panel:false:80")]
    [InlineData("cs.SetImageSpritePath(picture, 'Atlas00/lock', true)", "lock:true:48")]
    [InlineData("cs.SetImageSpriteWithNativeSize(panel, 'Picture', sprite)", "panel:true:112")]
    [InlineData("for _, path in ipairs { 'Atlas00/lock', 'Atlas00/lost' } do cs.SetImageSpriteWithNativeSize(panel, 'Picture', path) end",
        "lock:true:48")]
    [InlineData("picture = cs.GetExRoundnessImage(panel, 'Disc'); cs.SetExRoundnessImage(panel, 'Disc', 'Atlas00/lock')", "lock:true:20")]
    [InlineData("picture = cs.GetImage(cs.AddLivesPrefab(at 'Row', false, 1))", "XLKF_NSW:true:28")]
    [InlineData("picture = cs.GetImage(cs.AddLivesPrefab(at 'Row', true, 0))", "XLKF_MHZ:true:28")]
    public void A_picture_gets_its_sprite(string script, string expected) => Check($"""
        local picture, sprite = cs.GetImage(panel, "Picture"), cs.GetImageSprite(at "Go")
        {script}
        tell(cs.GetImageSprite(picture).Name:match "[^/]*$", picture.Enabled, cs.GetRectWidth(picture))
        """, expected, """<ExRoundnessImage name="Disc" wh="20 20"/>""");

    /// <summary>
    /// Alpha is clamped to 0 to 1, so 1.5 reads 1 and -0.2 reads 0. Skill 99 is not in the table
    /// and falls back to the picture 1001. SetItemIcon narrows the UvRect for the small icon, and
    /// SetSkillIcon has to widen it to 1 again, or the skill would show only in part. An unknown
    /// item leaves a hidden icon hidden, while item 101 shows it. The row with a bar fetches the
    /// icon anew in its second step instead of relying on the local.
    /// </summary>
    [Theory]
    [InlineData("for _, alpha in ipairs { 1.5, -0.2 } do cs.SetImageAlpha(picture, alpha); colour(picture.Color) end", "1:1:1:1 1:1:1:0")]
    [InlineData("cs.SetImageColor(panel, 'Picture', 0, 1, 0, 0.5); colour(picture.Color); cs.SetImageColor(picture, '', new.GetColor(1, 0, 0)); "
        + "colour(picture.Color)", "0:1:0:0.5 1:0:0:1")]
    [InlineData("cs.SetImageType(picture, 3); cs.SetImageFileAmount(picture, 0.4); tell(tostring(picture.Kind), picture.FillAmount)", "Filled:0.4")]
    [InlineData("cs.SetGrey(panel, 'Picture'); tell(grey 'Picture', grey 'Go'); cs.SetImageNormal(picture); tell(grey 'Picture')",
        "true:false false")]
    [InlineData("tell(cs.GetImage(panel, 'Picture', false) == picture); shown 'Picture'", "true false")]
    [InlineData("cs.SetSkillIcon(1, 7, icon); seen(); cs.SetSkillIcon(3, 7, panel, 'Icon'); seen()", "leap leap")]
    [InlineData("cs.SetSkillIcon(1, 99, icon); seen(); cs.SetRawImageTexture(icon, nil); cs.SetSkillIcon(2, 99, icon); seen()", "1001 1001")]
    [InlineData("cs.SetItemIcon(icon, 7); tell(icon.UvRect.Width < 1); cs.SetSkillIcon(1, 7, icon); seen(); tell(icon.UvRect.Width)", "true leap 1")]
    [InlineData("cs.SetRawImageTexture(panel, 'Icon', 'Textures/png/skill/leap'); cs.RawImageSetNativeSize(icon); "
        + "tell(cs.GetRectWidth(icon) == icon.Picture.Width);"
        + "cs.SetExRoundnessRawImageTexture(panel, 'Disc', icon.Picture); tell(cs.GetExRoundnessRawImage(panel, 'Disc').Picture == icon.Picture)",
        "true true")]
    [InlineData("cs.SetExRoundnessRawImageTexture(panel, 'Disc', 'Textures/png/skill/leap'); icon = cs.GetRawImage(panel, 'Disc'); seen()", "leap")]
    [InlineData("cs.SetItemIcon(panel, 'Icon', 101) | tell(cs.GetRawImage(panel, 'Icon').Picture ~= nil)", "true")]
    [InlineData("for _, item in ipairs { 99, 101 } do cs.SetActive(icon, false); "
        + "part('Scripted', 'LuaUIBaseExecutor'):SetTextureToArray(panel, 'Icon', item); shown 'Icon' end", "false true")]
    [InlineData("local ring = cs.CreateRotateCircle(at 'Row'); tell(ring, ring.Transform.Parent.Parent)", "Circle:Row")]
    public void Pictures_are_coloured_and_show_icons(string script, string expected)
    {
        Table("SkillBase", "ID,Icon\n7,leap");
        Table("Item", "ID,IconPath\n7,small\n101,sword");
        Write("resources/Textures/png/itemicon/small.png", new Engine.Texture2D(40, 40).EncodePng());
        // `seen` tells only the file name, so any valid picture will do under the name 1001.
        Write("resources/Textures/png/skill/1001.png", BuiltSample.Files.Files["resources/Textures/png/skill/slash.png"]);
        Check("""
            local picture, icon = cs.GetImage(panel, "Picture"), cs.GetRawImage(panel, "Icon")
            local function seen() tell(icon.Picture.Name:match "[^/]*$") end
            """ + "\n" + script, expected, """<ExRoundnessRawImage name="Disc"/><Node name="Scripted"><c.LuaUIBaseExecutor/></Node>""");
    }

    [Fact]
    public void An_item_icon_outside_of_any_panel_is_refused()
    {
        // The copy gets nil as its parent and so has no panel above it. The refusal is logged and
        // not thrown: the script goes on and tells a picture that is still nil.
        Check("local icon = cs.GetRawImage(cs.Clone(at 'Icon', 'Loose', nil)); cs.SetItemIcon(icon, 1); tell(icon.Picture)", "nil");
        ExpectError("加载ICON的UIScene 为空cfgid:1,rawimage name:Loose");
    }

    private void CheckWithTexts(string script, string expected)
    {
        // Each name serves certain rows: Name the lookups by name, TitlePromotion1 the badges, and
        // BranchAuto2360 the text that GetText gives for kind 1.
        Texts("Name,Lantern", "TitlePromotion1,Knight", "BranchAuto2360,Nothing");
        Check(Label + script, expected,
            """<TextInLineImage name="Rich"/><PC_GradientImageText name="Graded"><c.PC_TextGradientShadow/></PC_GradientImageText>""");
    }

    [Fact]
    public void A_destroyed_picture_is_loaded_again()
    {
        const string show = "cs.SetRawImageTexture(panel, 'Icon', 'Textures/png/skill/leap')";
        OpenWidgets();
        Run(show);
        // The second run asks for the same path while its texture is already destroyed, so handing
        // out the earlier object again would fail the test.
        Engine.EngineObject.DestroyNow(Part<Engine.RawImage>("Icon").Picture);
        Run(show);
        Assert.NotNull(Part<Engine.RawImage>("Icon").Texture);
    }
}
