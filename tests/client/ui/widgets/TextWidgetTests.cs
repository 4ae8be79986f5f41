/*
 * Checks rich text on a simulated canvas: letters with a gradient, pictures inside a line and text
 * typed out step by step. The tests get their component from Add, which puts a 400 x 100 text
 * object under the canvas of the panel world. Colours are read straight from the mesh that
 * Gradient fills, while pictures and typing are read after stepping the world. xUnit makes a new
 * instance for each case, so each has its own world, released by Dispose.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

[Collection("game")]
public sealed class TextWidgetTests : IDisposable
{
    private static readonly Color32 Red = new(255, 0, 0), Blue = new(0, 0, 255), White = new(255, 255, 255), Clear = new(0, 0, 0, 0);

    private readonly PanelWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void A_gradient_colours_its_letters_from_top_to_bottom()
    {
        var text = Add<Gradient>();

        Assert.Equal([(Red, Blue), (Red, Blue), (White, White)], text.Colours("<gradient top=#FF0000 bottom=#0000FF>AB</gradient>C"));
        // Without a bottom colour the foot of the letter is fully transparent instead of taking
        // the top colour.
        Assert.Equal([(Red, Clear)], text.Colours("<gradient top=#FF0000>A</gradient>"));
        // The effect adds a second quad for the same letter, drawn first so that the letter covers
        // it.
        Assert.Equal([(Blue, Blue), (Red, Red)], text.Colours("<gradient effect=#0000FF distance=2,-2 top=#FF0000 bottom=#FF0000>A</gradient>"));
        Assert.Equal([(Red, Red), (White, White), (Blue, Blue)],
            text.Colours("<gradient top=#FF0000 bottom=#FF0000>A</gradient>B<gradient top=#0000FF bottom=#0000FF>C</gradient>"));

        // The alpha of the text applies to the effect too, so both quads must be invisible.
        text.Color = Color.White with { a = 0 };
        foreach (var (top, foot) in text.Colours("<gradient effect=#0000FF top=#FF0000 bottom=#FF0000>A</gradient>"))
            Assert.Equal((0, 0), (top.a, foot.a));
    }

    [Theory]
    [InlineData("<Image x=80 y=40 align=1 path=Atlas00/lock>", 80, 40)]
    [InlineData("<Image x=60 align=1 path=Atlas00/line>", 60, 1.875f)]     // the other side follows: the sprite is 256 x 8
    [InlineData("<Image scale=0.5 align=1 path=Atlas00/lock>", 24, 24)]
    [InlineData("<Image align=1 path=Atlas00/lock>", 48, 48)]
    public void A_picture_in_a_text_has_its_size_and_takes_up_space(string tag, float width, float height)
    {
        var text = Add<TextInLineImage>();
        text.sourcesText = "Gold " + tag + " more";
        _world.Step(3);

        var picture = Assert.Single(text.GetAllInChildren<Image>());
        Assert.Equal(width, picture.RectTransform.SizeDelta.x, 0.01f);
        Assert.Equal(height, picture.RectTransform.SizeDelta.y, 0.01f);
        Assert.InRange(picture.RectTransform.AnchoredPosition.x, -200, 200);

        // An unused picture leaves the children, but the next text with the same tag gets the same
        // object back, whichever way the text is set.
        text.sourcesText = "none";
        Assert.Empty(text.GetAllInChildren<Image>());
        text.sourcesText = "again " + tag;
        Assert.Same(picture, Assert.Single(text.GetAllInChildren<Image>()));
        text.Value = text.Value.Replace("again", "typed");
        Assert.Same(picture, Assert.Single(text.GetAllInChildren<Image>()));
        LuaCallCS.SetText(text, "plain");
        Assert.Empty(text.GetAllInChildren<Image>());
    }

    [Fact]
    public void A_typewriter_shows_coloured_words_at_once()
    {
        var text = Add<Text>();
        var writer = text.GameObject.Add<TypewriterEffect>();
        writer.SetValue("a<color=#FF0000>bc</color>d");
        var shown = new List<string>();
        for (var i = 0; i < 6; i++)
        {
            _world.Step();
            shown.Add(text.Value);
        }

        // Distinct drops the frames without a change, so this tests the order and not the speed.
        // No half-open tag may show up.
        Assert.Equal(["", "a", "a<color=#FF0000>bc</color>", "a<color=#FF0000>bc</color>d"], shown.Distinct());
        Assert.True(writer.IsFinish);
    }

    private T Add<T>() where T : Component, new()
    {
        var thing = new GameObject("text", typeof(RectTransform));
        thing.Transform.SetParent(_world.Start().GetCanvasChain(0)!.chainObject.Transform, false);
        ((RectTransform)thing.Transform).SizeDelta = new Vector2(400, 100);
        return thing.Add<T>();
    }

    private sealed class Gradient : ExGradientText
    {
        /// <summary>The upper and the lower colour of each quad, in drawing order.</summary>
        public List<(Color32 Top, Color32 Foot)> Colours(string text)
        {
            Value = text;
            var mesh = new CanvasMesh();
            FillMesh(mesh);
            // Four vertices in a row make one quad; index 0 lies on its upper edge and index 2 on
            // its lower one.
            return [.. mesh.Vertices.ToArray().Chunk(4).Select(quad => (quad[0].Color, quad[2].Color))];
        }
    }
}
