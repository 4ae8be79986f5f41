/*
 * Builds a still title screen and paints its picture in code, without an image file. Show creates
 * the camera and the canvas, then hangs the hills and a line of text on it through Child. Paint
 * colours the texture pixel by pixel, asking Ridge for each skyline. The Backdrop component sits
 * on the canvas object, so its OnFrame polls for Escape.
 */
using Mirad.Engine;
using Mirad.Maths;

namespace Mirad;

/// <summary>Hills in the morning haze with the game's name over them.</summary>
sealed class Backdrop : Behaviour
{
    public static void Show()
    {
        var camera = new GameObject("backdrop camera").Add<Camera>();
        (camera.Orthographic, camera.OrthographicSize, camera.ClearFlags) = (true, 1, ClearFlags.Color);

        var canvas = new GameObject("backdrop", typeof(RectTransform), typeof(Canvas), typeof(CanvasScaler), typeof(Backdrop)).Transform;
        var picture = Child<RawImage>(canvas, "hills", Vector2.Zero, Vector2.One);
        picture.Picture = Paint(960, 540);

        var line = Child<Text>(canvas, "line", new Vector2(0, 0.6f), new Vector2(1, 0.85f));
        (line.Value, line.Size, line.Anchor) = ("Mirad  欢迎来到这个世界", 52, TextAnchor.MiddleCenter);
        line.Color = new Color(0.16f, 0.2f, 0.32f);
    }

    protected override void OnFrame()
    {
        if (Input.KeyDown(KeyCode.Escape)) App.Quit();
    }

    /// <summary>
    /// Anchors are fractions of the parent. With a SizeDelta of zero the child fills just the area
    /// between them, so it follows the window's size.
    /// </summary>
    static T Child<T>(Transform parent, string name, Vector2 from, Vector2 to) where T : Component, new()
    {
        var child = new GameObject(name, typeof(RectTransform));
        child.Transform.SetParent(parent, false);
        var place = (RectTransform)child.Transform;
        (place.AnchorMin, place.AnchorMax, place.SizeDelta) = (from, to, Vector2.Zero);
        return child.Add<T>();
    }

    static Texture2D Paint(int width, int height)
    {
        Color high = new(0.55f, 0.7f, 0.88f), low = new(1, 0.88f, 0.74f), far = new(0.74f, 0.74f, 0.82f), near = new(0.2f, 0.33f, 0.36f);
        var picture = new Texture2D(width, height) { Name = "hills" };
        for (var x = 0; x < width; x++)
            for (var y = 0; y < height; y++)
            {
                float u = (float)x / width, v = (float)y / height;
                var color = Color.Lerp(low, high, v * v * 1.1f);
                // 1.78 is about 960 / 540 and keeps the sun round; another aspect ratio needs
                // another factor.
                var sun = Vector2.Distance(new Vector2(u * 1.78f, v), new Vector2(1.22f, 0.56f));
                color = Color.Lerp(new Color(1, 0.97f, 0.88f), color, Math.Clamp((sun - 0.05f) * 4, 0, 1));
                for (var ridge = 0; ridge < 5; ridge++)
                {
                    // Ridges run from far to near, so nearer ones cover the others. below is
                    // positive under the skyline.
                    float below = Ridge(u, ridge) - v, depth = ridge / 4f;
                    // Mist gathers at the foot of each ridge.
                    var slope = Color.Lerp(Color.Lerp(far, near, depth * depth), low, Math.Clamp(below * 3.2f, 0, 1) * (1 - depth) * 0.8f);
                    // below * height is a distance in pixels, so the edge blends over one pixel:
                    // half covered on the skyline, untouched half a pixel above it.
                    color = Color.Lerp(color, slope, Math.Clamp(below * height + 0.5f, 0, 1));
                }
                picture.SetPixel(x, y, color);
            }
        picture.Changed();
        return picture;
    }

    /// <summary>
    /// Nearer ridges lie lower and are flatter: the base falls from 0.5 to 0.08, the roughness from
    /// 0.09 to 0.05.
    /// </summary>
    static float Ridge(float u, int ridge)
    {
        float height = 0.5f - ridge * 0.105f, rough = 0.09f - ridge * 0.01f;
        for (var octave = 1; octave <= 5; octave++)
            height += MathF.Sin(u * octave * octave * 2.7f + ridge * 4.1f + octave) * rough / octave;
        return height;
    }
}
