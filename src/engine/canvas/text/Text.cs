namespace Mirad.Engine;

/// <summary>Shows text, optionally with markup for colour, size, bold and italic.</summary>
public class Text : Graphic, ILayoutItem
{
    private string _text = "";
    private string _font = "Simhei";
    private int _size = 24;
    private FontStyle _style;
    private TextAnchor _anchor;
    private float _lineSpacing = 1;
    private bool _markup = true;
    private HorizontalOverflow _horizontal;
    private VerticalOverflow _vertical = VerticalOverflow.Overflow;
    private bool _bestFit;
    private int _minSize = 10;
    private int _maxSize = 40;
    private int _fonts = GlyphAtlas.Shared.Fonts;

    public Text() => TakesHits = false;

    /// <summary>Shared by all texts.</summary>
    public static GlyphGenerator Generator { get; } = new(GlyphAtlas.Shared);

    /// <summary>The text as it was set, including markup. Never null.</summary>
    public virtual string Value
    {
        get => _text;
        set => SetLayout(ref _text, value ?? "");
    }

    public string Font
    {
        get => _font;
        set => SetLayout(ref _font, value ?? throw new ArgumentNullException(nameof(value), $"\"{Name}\" needs a font."));
    }

    /// <summary>Font size in canvas units.</summary>
    public int Size
    {
        get => _size;
        set => SetLayout(ref _size, value);
    }

    public FontStyle Style
    {
        get => _style;
        set => SetLayout(ref _style, value);
    }

    public TextAnchor Anchor
    {
        get => _anchor;
        set => SetLayout(ref _anchor, value);
    }

    /// <summary>1 is the font's own line height.</summary>
    public float LineSpacing
    {
        get => _lineSpacing;
        set => SetLayout(ref _lineSpacing, value);
    }

    /// <summary>When off, markup is shown as plain text.</summary>
    public bool Markup
    {
        get => _markup;
        set => SetLayout(ref _markup, value);
    }

    public HorizontalOverflow Horizontal
    {
        get => _horizontal;
        set => SetLayout(ref _horizontal, value);
    }

    public VerticalOverflow Vertical
    {
        get => _vertical;
        set => SetLayout(ref _vertical, value);
    }

    /// <summary>Uses the largest size between <see cref="MinSize"/> and <see cref="MaxSize"/> that fits the rectangle.</summary>
    public bool BestFit
    {
        get => _bestFit;
        set => SetLayout(ref _bestFit, value);
    }

    public int MinSize
    {
        get => _minSize;
        set => SetLayout(ref _minSize, value);
    }

    public int MaxSize
    {
        get => _maxSize;
        set => SetLayout(ref _maxSize, value);
    }

    public override Texture? Texture => GlyphAtlas.Shared.Picture;

    /// <summary>Screen pixels per unit; glyphs are rasterised at this scale.</summary>
    public float PixelsPerUnit => Canvas is { } canvas ? canvas.ScaleFactor : 1;

    /// <summary>Width of the longest line without wrapping.</summary>
    public virtual float PreferredWidth => Generator.PreferredWidth(ShownText, SettingsFor(Vector2.Zero)) / PixelsPerUnit;

    /// <summary>Height of all lines at the rectangle's current width.</summary>
    public virtual float PreferredHeight =>
        Generator.PreferredHeight(ShownText, SettingsFor(new Vector2(RectTransform.Rect.Width, 0))) / PixelsPerUnit;

    /// <summary>The text for the generator. Labels with markup of their own return the text without it.</summary>
    protected virtual string ShownText => _text;

    public static Vector2 PivotOf(TextAnchor anchor) => new((int)anchor % 3 * 0.5f, 1 - (int)anchor / 3 * 0.5f);

    /// <summary>For a rectangle of this size; an extent of 0 means no limit.</summary>
    public TextSettings SettingsFor(Vector2 extents) => new()
    {
        Font = _font,
        Size = _size,
        Style = _style,
        Color = Color,
        Anchor = _anchor,
        LineSpacing = _lineSpacing,
        Markup = _markup,
        Horizontal = _horizontal,
        Vertical = _vertical,
        BestFit = _bestFit && extents != Vector2.Zero,
        MinSize = _minSize,
        MaxSize = _maxSize,
        Extents = extents,
        Pivot = RectTransform.Pivot,
        PixelsPerUnit = PixelsPerUnit,
    };

    protected override void FillMesh(CanvasMesh mesh)
    {
        Generator.Generate(ShownText, SettingsFor(RectTransform.Rect.Size));
        var scale = 1 / PixelsPerUnit;
        var vertices = Generator.Vertices;
        for (var i = 0; i < vertices.Length - 4; i += 4)
        {
            // Blanks and markup have no size and would only fill the buffer.
            if (vertices[i].Position.x == vertices[i + 1].Position.x) continue;
            for (var corner = i; corner < i + 4; corner++) vertices[corner].Position *= scale;
            mesh.AddQuad(vertices.Slice(i, 4));
        }
    }

    internal override void RebuildMesh()
    {
        base.RebuildMesh();
        if (_fonts == GlyphAtlas.Shared.Fonts) return;
        // The letters of a font that was added since may need more room.
        _fonts = GlyphAtlas.Shared.Fonts;
        MarkLayoutDirty();
    }

    float ILayoutItem.MinWidth => 0;

    float ILayoutItem.MinHeight => 0;

    /// <summary>Sets a field; if it changed, requests a new mesh and a new layout, as the size may differ.</summary>
    protected void SetLayout<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        MarkVerticesDirty();
        MarkLayoutDirty();
    }
}
