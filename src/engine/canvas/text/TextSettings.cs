namespace Mirad.Engine;

/// <summary>How a text is aligned in its rectangle.</summary>
public enum TextAnchor
{
    UpperLeft, UpperCenter, UpperRight,
    MiddleLeft, MiddleCenter, MiddleRight,
    LowerLeft, LowerCenter, LowerRight,
}

public enum HorizontalOverflow { Wrap, Overflow }

public enum VerticalOverflow { Truncate, Overflow }

/// <summary>All settings that affect the layout of a text.</summary>
public struct TextSettings
{
    public string Font;
    public int Size;
    public FontStyle Style;
    public Color32 Color;
    public TextAnchor Anchor;
    public float LineSpacing;
    public bool Markup;
    public HorizontalOverflow Horizontal;
    public VerticalOverflow Vertical;

    /// <summary>Uses the largest size from <see cref="MaxSize"/> down to <see cref="MinSize"/> at which the text fits.</summary>
    public bool BestFit;
    public int MinSize;
    public int MaxSize;

    /// <summary>The rectangle in canvas units. An extent of 0 means no limit.</summary>
    public Vector2 Extents;
    public Vector2 Pivot;

    /// <summary>Screen pixels per canvas unit: glyphs are rasterised at their size on the screen.</summary>
    public float PixelsPerUnit;
}
