/*
 * Draws flat rectangles over a label: the selection, an underline below composed text, and the
 * caret. Set stores the character indices and marks the mesh dirty, OnFrame does the same whenever
 * the blink flips, and FillMesh then rebuilds everything. It lays the label's text out again to
 * turn those indices into positions.
 */
namespace Mirad.Engine;

/// <summary>Draws an input field's caret and selection, and underlines text that is still being composed.</summary>
internal sealed class InputMarks : Graphic
{
    private static readonly Color _marked = new(0.35f, 0.55f, 0.95f, 0.45f);

    private Text? _label;
    private int _anchor, _caret, _composed;
    private bool _blinkedOff;
    private float _shownSince;

    public override Texture? Texture => null;

    /// <summary>Creates the marks as a child of the label.</summary>
    public static InputMarks Under(Text label)
    {
        var marks = new GameObject("Marks", typeof(RectTransform)) { Layer = label.GameObject.Layer };
        marks.Transform.SetParent(label.Transform, false);
        var rect = (RectTransform)marks.Transform;
        rect.AnchorMin = Vector2.Zero;
        rect.AnchorMax = Vector2.One;
        rect.SizeDelta = Vector2.Zero;
        // With the same stretched rectangle and pivot, both objects share a local origin, so
        // FillMesh can use the label's layout positions unshifted.
        rect.Pivot = label.RectTransform.Pivot;
        var graphic = marks.Add<InputMarks>();
        graphic.TakesHits = false;
        return graphic;
    }

    public void Set(Text label, bool shown, int anchor, int caret, int composed)
    {
        Enabled = shown;
        // Repeated calls with equal values must stop here, or the blink would restart each time
        // and the caret would never go off.
        if (ReferenceEquals(_label, label) && _anchor == anchor && _caret == caret && _composed == composed) return;
        (_label, _anchor, _caret, _composed) = (label, anchor, caret, composed);
        _shownSince = Clock.UnscaledTime;
        MarkVerticesDirty();
    }

    protected override void OnFrame()
    {
        // Half a second on, half a second off: 0.3 s after a change the caret shows, at 0.7 s it
        // is hidden, at 1.2 s it shows again.
        var off = (Clock.UnscaledTime - _shownSince) % 1 > 0.5f;
        if (off == _blinkedOff) return;
        _blinkedOff = off;
        MarkVerticesDirty();
    }

    protected override void FillMesh(CanvasMesh mesh)
    {
        if (_label == null) return;
        var settings = _label.SettingsFor(_label.RectTransform.Rect.Size);
        var generator = Text.Generator;
        generator.Generate(_label.Value, settings);
        var length = _label.Value.Length;
        // The indices may come in either order and lie past the text: anchor 7 and caret 3 in 5
        // characters select 3 to 5.
        int from = Math.Clamp(Math.Min(_anchor, _caret), 0, length), to = Math.Clamp(Math.Max(_anchor, _caret), 0, length);
        var scale = 1 / settings.PixelsPerUnit;
        var ink = _label.Color;
        if (from < to) AddLines(mesh, generator, from, to, scale, 0, 1, _marked);
        // The caret stands behind the composed text: caret 3 with 2 composed characters underlines
        // 3 to 5 and draws at 5.
        var end = Math.Clamp(_caret + _composed, 0, length);
        if (_composed > 0) AddLines(mesh, generator, Math.Clamp(_caret, 0, length), end, scale, 0, 0.05f, ink);
        // Only the caret blinks, so this comes after the selection and underline.
        if (_blinkedOff) return;
        var line = generator.Lines[generator.LineOf(end)];
        var x = generator.CaretX(end) * scale;
        mesh.AddRect(x, (line.Top - line.Height) * scale, x + 2, line.Top * scale, UvRect.Full, ink);
    }

    private static void AddLines(CanvasMesh mesh, GlyphGenerator generator, int from, int to, float scale, float low, float high, Color color)
    {
        for (var number = generator.LineOf(from); number <= generator.LineOf(to); number++)
        {
            var line = generator.Lines[number];
            var left = from > line.Start ? generator.CaretX(from) : line.Left;
            var right = to < line.End ? generator.CaretX(to) : line.Left + line.Width;
            var bottom = line.Top - line.Height;
            mesh.AddRect(left * scale, (bottom + line.Height * low) * scale, right * scale, (bottom + line.Height * high) * scale, UvRect.Full,
                color);
        }
    }
}
