/*
 * Measures frames of a user interface in three cases: nothing changes, one label changes, and a
 * long list scrolls. All builds the panels for the first two, then hides them and builds the list,
 * so the order of the cases matters and each must be measured before the next is requested. The
 * peer, Move, transforms about as many vertices as the screen or list has.
 */
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;

namespace Mirad.Benchmarks;

/// <summary>A screen full of panels; the peer does the minimum that any implementation needs.</summary>
internal static class InterfaceSpeed
{
    private const int Panels = 30;
    private const int Rows = 25;
    private const int ListRows = 1000;

    public static IEnumerable<(string Name, Action Ours, Action Peer)> All()
    {
        HeadlessDevice.Use();
        using var game = new Game(new GameOptions { DataFolder = Directory.CreateTempSubdirectory("interface").FullName });
        var canvas = AddCanvas();
        var texts = new List<Text>();
        for (var panel = 0; panel < Panels; panel++)
        {
            // Each panel covers the same 1280 x 720 area; the offset is in its contents. Panel 0
            // has its column at x = -600, panel 29 at 560.
            var parent = Put<Canvas>(canvas, new Vector2(0, 0), new Vector2(1280, 720));
            for (var row = 0; row < Rows; row++)
            {
                Put<Image>(parent, new Vector2(panel * 40 - 600, row * 28 - 340), new Vector2(38, 26));
                var text = Put<Text>(parent, new Vector2(panel * 40 - 600, row * 28 - 340), new Vector2(38, 26));
                text.Value = "第" + row;
                texts.Add(text);
            }
        }
        // Lets the new objects go through their first frames before anything is measured.
        game.Step();
        game.Step();

        // An image is one quad, a label here two or three.
        var corners = new CanvasVertex[Panels * Rows * 14];
        // 14 vertices per row are 4 for the image and 10 for a label of two and a half quads on
        // average, 10,500 in all.
        var copy = new CanvasVertex[corners.Length];
        yield return ("idle screen, 30 panels with 1,500 graphics", () => game.Step(), () => Move(corners, copy));

        var count = 0;
        yield return ("one label of that screen counts up", () =>
        {
            // Label 40 is row 15 of panel 1. Two texts in turn make sure that the value differs
            // from the last one on each call.
            texts[40].Value = (++count % 2 == 0) ? "甲" : "乙";
            game.Step();
        }, () => Move(corners, copy));

        // Hides the panels, so that the last case has only the list on screen.
        canvas.GameObject.SetActive(false);
        var list = AddList();
        game.Step();
        game.Step();
        // Reckons ten quads for each row, the image and its text: 40,000 vertices.
        var all = new CanvasVertex[ListRows * 10 * 4];
        var moved = new CanvasVertex[all.Length];
        yield return ("a list of 1,000 rows scrolls", () =>
        {
            // Goes on from the count of the case before and starts again at 0 after 19,999, so the
            // list moves on each call.
            list.AnchoredPosition = new Vector2(0, ++count % 20000);
            game.Step();
        }, () => Move(all, moved));
    }

    /// <summary>The minimum for any UI: transforming its vertices to the screen.</summary>
    private static void Move(CanvasVertex[] from, CanvasVertex[] to)
    {
        var matrix = Matrix4x4.Trs(new Vector3(1, 2, 3), Quaternion.Identity, Vector3.One);
        for (var i = 0; i < from.Length; i++)
        {
            to[i] = from[i];
            to[i].Position = matrix.MultiplyPoint(from[i].Position);
        }
    }

    private static Canvas AddCanvas()
    {
        var camera = new GameObject("camera").Add<Camera>();
        camera.Orthographic = true;
        var canvas = new GameObject("canvas").Add<Canvas>();
        canvas.Camera = camera;
        return canvas;
    }

    /// <summary>
    /// The window with the mask stays in place; the content inside it is returned, as that is what
    /// scrolls. Its height of 20 is only a start, since the fitter is set to control the height.
    /// </summary>
    private static RectTransform AddList()
    {
        var window = Put<RectMask>(AddCanvas(), Vector2.Zero, new Vector2(500, 600));
        var content = Put<RowLayoutGroup>(window, Vector2.Zero, new Vector2(500, 20));
        content.GameObject.Add<ContentFitter>().Height = true;
        for (var i = 0; i < ListRows; i++)
            Put<Text>(Put<Image>(content, Vector2.Zero, new Vector2(480, 40)), Vector2.Zero, new Vector2(460, 36)).Value = $"{i}. Frost blade";
        return (RectTransform)content.Transform;
    }

    private static T Put<T>(Component parent, Vector2 place, Vector2 size) where T : Component, new()
    {
        // The RectTransform has to be there from the start, because the casts below rely on it. T
        // is added last, when parent, place and size are set.
        var thing = new GameObject(typeof(T).Name, typeof(RectTransform));
        thing.Transform.SetParent(parent.Transform, false);
        ((RectTransform)thing.Transform).AnchoredPosition = place;
        ((RectTransform)thing.Transform).SizeDelta = size;
        return thing.Add<T>();
    }
}
