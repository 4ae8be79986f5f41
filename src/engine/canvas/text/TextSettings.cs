namespace Mirad.Engine;

/// <summary>Where a text stands in its rectangle.</summary>
public enum TextAnchor
{
    UpperLeft, UpperCenter, UpperRight,
    MiddleLeft, MiddleCenter, MiddleRight,
    LowerLeft, LowerCenter, LowerRight,
}

public enum HorizontalOverflow { Wrap, Overflow }

public enum VerticalOverflow { Truncate, Overflow }

/// <summary>All that decides where the letters of a text come to stand.</summary>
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

    /// <summary>Shrinks the letters, down to <see cref="MinSize"/>, until the text fits. Starts at <see cref="MaxSize"/>.</summary>
    public bool BestFit;
    public int MinSize;
    public int MaxSize;

    /// <summary>The rectangle in canvas units. An extent of 0 sets no limit.</summary>
    public Vector2 Extents;
    public Vector2 Pivot;

    /// <summary>Screen pixels for each canvas unit: letters are drawn at the size they have on the screen.</summary>
    public float PixelsPerUnit;
}
