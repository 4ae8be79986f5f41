/*
 * Checks the size, batching, clipping and order of what canvases draw. Tests place widgets on the
 * canvas of InterfaceTest, advance some frames with Step, and then read the results from the
 * canvas: its rectangle, its count of rebuilds, or the vertices and batches in its Pictures.
 * DrawnBounds and DrawnOrder boil the pictures down to values that can be compared directly.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class CanvasTests : InterfaceTest
{
    [Theory]
    [InlineData(1280, 720, 0, 1280, 720)]
    [InlineData(1920, 1080, 0, 1280, 720)]
    [InlineData(1024, 768, 0, 1280, 960)]
    [InlineData(2160, 1080, 1, 1440, 720)]
    public void A_canvas_fills_every_screen(int width, int height, float match, float unitsWide, float unitsHigh)
    {
        // Match 0 keeps the width at 1280 units and match 1 keeps the height at 720. A window of
        // 1024 x 768 with match 0 has a scale of 0.8, so its height is 768 / 0.8 = 960 units; 2160
        // x 1080 with match 1 has a scale of 1.5 and is 1440 units wide.
        Canvas.Get<CanvasScaler>()!.Match = match;
        Device.Window.Resize(width, height);
        Step(2);

        var size = Canvas.RectTransform.Rect.Size;
        Assert.Equal(unitsWide, size.x, 0.1f);
        Assert.Equal(unitsHigh, size.y, 0.1f);
        // The camera has an orthographic size of 1 and so sees 2 world units from bottom to top,
        // which the height of the canvas must fill exactly.
        Assert.Equal(2 / unitsHigh, Canvas.Transform.LocalScale.x, 0.00001f);
        Vector2 corner = Camera.WorldToScreen(Canvas.Transform.TransformPoint(new Vector3(unitsWide / 2, unitsHigh / 2, 0)));
        Assert.Equal(width, corner.x, 0.5f);
        Assert.Equal(height, corner.y, 0.5f);
    }

    [Fact]
    public void An_idle_frame_allocates_nothing_and_a_changed_text_rebuilds_only_its_canvas()
    {
        var panels = new List<Canvas>();
        for (var i = 0; i < 30; i++)
        {
            var panel = Put<Canvas>("panel", Vector2.Zero, new Vector2(1280, 720));
            panels.Add(panel);
            for (var row = 0; row < 25; row++)
            {
                var place = new Vector2(i * 20 - 300, row * 20 - 250);
                Put<Image>("image", place, new Vector2(18, 18), panel);
                Put<Text>("text", place, new Vector2(60, 20), panel).Value = $"第{row}行";
            }
        }
        // Lets the first layout and building finish, so that the counts taken next stand for a
        // canvas at rest.
        Step(5);
        var before = panels.ConvertAll(panel => panel.Rebuilds);

        // Frame is called directly so that nothing else in a step is measured. The list of counts
        // is made before the measurement because it allocates memory itself.
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        World.Current.Canvases.Frame();
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;

        Assert.Equal(0, allocated);
        Assert.Equal(before, panels.ConvertAll(panel => panel.Rebuilds));

        panels[3].GetInChildren<Text>()!.Value = "new";
        Step(2);
        // One changed text may cost its own canvas one rebuild, even over two steps, and the other
        // 29 none.
        before[3]++;
        Assert.Equal(before, panels.ConvertAll(panel => panel.Rebuilds));
    }

    [Fact]
    public void Graphics_that_do_not_overlap_are_batched()
    {
        // Images and texts alternate in the hierarchy, but the rows are 40 units apart and 36
        // high, so none overlap. The images, which share this sprite, can therefore be drawn
        // together, and so can the texts: two batches instead of twenty.
        var sprite = new Sprite(new Texture2D(8, 8), new Rect(0, 0, 8, 8), new Vector2(0.5f, 0.5f));
        for (var i = 0; i < 10; i++)
        {
            var row = Put<Image>("row", new Vector2(0, i * 40 - 200), new Vector2(200, 36));
            row.Sprite = sprite;
            Put<Text>("text", Vector2.Zero, new Vector2(200, 36), row).Value = "row " + i;
        }
        Step(2);

        Assert.Equal(2, Canvas.Pictures.Sum(picture => picture.BatchCount));
    }

    [Fact]
    public void A_mask_clips_and_a_group_with_zero_alpha_draws_nothing()
    {
        // The window spans -50 to 50. The first image spans 0 to 100 and keeps its left half,
        // while the second starts at 150 and must add nothing to the bounds.
        var window = Put<RectMask>("window", Vector2.Zero, new Vector2(100, 100));
        Put<Image>("half outside", new Vector2(50, 0), new Vector2(100, 100), window);
        Put<Image>("outside", new Vector2(200, 0), new Vector2(100, 100), window);
        Step();

        Assert.Equal(new Rect(0, -50, 50, 100), DrawnBounds());

        window.GameObject.Add<CanvasGroup>().Alpha = 0;
        Step();
        Assert.Equal(default, DrawnBounds());
    }

    [Fact]
    public void A_nested_canvas_keeps_its_drawing_order_and_works_without_the_outer_one()
    {
        Put<Image>("below", Vector2.Zero, new Vector2(10, 10));
        var inner = Put<Canvas>("inner", Vector2.Zero, new Vector2(10, 10));
        Put<Image>("inside", Vector2.Zero, new Vector2(10, 10), inner);
        Put<Image>("above", Vector2.Zero, new Vector2(10, 10));
        Step();
        // The inner canvas splits the outer one into two pictures, one drawn before it and one
        // after it.
        Assert.Equal(["canvas", "inner", "canvas"], DrawnOrder());

        Canvas.Enabled = false;
        Step();
        Assert.Equal(["inner"], DrawnOrder());
    }

    [Fact]
    public void Anchors_in_a_nested_canvas_follow_the_window_size()
    {
        Canvas.Get<CanvasScaler>()!.Match = 1;
        // With these anchors and a size of zero the panel fills its parent, so its width changes
        // with the window. At a height of 720 with match 1 a unit is a pixel.
        var panel = Put<Canvas>("panel", Vector2.Zero, Vector2.Zero);
        (panel.RectTransform.AnchorMin, panel.RectTransform.AnchorMax) = (Vector2.Zero, Vector2.One);
        var badge = Put<Image>("badge", new Vector2(-50, 0), new Vector2(100, 100), panel).RectTransform;
        badge.AnchorMin = badge.AnchorMax = new Vector2(1, 0.5f);
        foreach (var width in (ReadOnlySpan<int>)[1600, 1280])
        {
            Device.Window.Resize(width, 720);
            Step(2);
            // The badge hangs on the right edge, 50 units inwards and 100 wide. At 1600 it spans
            // 700 to 800, at 1280 it spans 540 to 640.
            Assert.Equal(new Rect(width / 2 - 100, -50, 100, 100), DrawnBounds(panel));
        }
    }

    private Rect DrawnBounds() => DrawnBounds(Canvas);

    private static Rect DrawnBounds(Canvas canvas)
    {
        // Rounds to whole units so that rectangles can be compared exactly. Without vertices it
        // returns the default rectangle, since Min and Max throw on an empty list.
        var points = canvas.Pictures.SelectMany(picture => picture.Vertices.ToArray()).Select(vertex => vertex.Position).ToList();
        if (points.Count == 0) return default;
        return Rect.FromEdges(
            MathF.Round(points.Min(p => p.x)), MathF.Round(points.Min(p => p.y)), MathF.Round(points.Max(p => p.x)),
                MathF.Round(points.Max(p => p.y)));
    }

    /// <summary>
    /// Gives one name for each picture, sorted by Sibling across all canvases, so a canvas drawn in
    /// two pieces appears twice.
    /// </summary>
    private static IEnumerable<string> DrawnOrder() =>
        from canvas in EngineObject.FindAllOfType<Canvas>()
        from picture in canvas.Pictures
        orderby picture.Sibling
        select canvas.Name;
}
