using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Common;

namespace Mirad;

/// <summary>
/// A text with pictures in it: &lt;Item size=40 style=1 cfgid=1000&gt; shows an item's icon,
/// &lt;Image x=40 y=40 align=1 path=Atlas00/lock&gt; a sprite. Each reserves space in the text.
/// </summary>
public sealed partial class TextInLineImage : ExGradientText
{
    private const string ItemNmae1 = "_InLineImage1";
    private const string ItemNmae2 = "_InLineImage2";

    /// <summary>The size for missing sprites.</summary>
    private static readonly Vector2 UnknownSize = new(40, 40);

    /// <summary>The position of pictures until the text was laid out.</summary>
    private static readonly Vector3 OutOfSight = new(10000, 0, 0);

    private readonly List<RawImage> m_imagePool = [];
    private readonly List<Image> m_sImagePool = [];
    private readonly Dictionary<int, SpriteTagInfo> m_vexPoses = [];
    private string m_sourcesText = "";
    private UIScene? m_uIScene;
    private bool m_refreshInlineImage;

    /// <summary>If true, positions the pictures relative to fixed anchors instead of the text's own.</summary>
    public bool m_useAnchors;
    public Vector2 m_Anchors_Min;
    public Vector2 m_Anchors_Max;

    /// <summary>The fraction of a picture's height that is reserved in the line.</summary>
    public float m_imageQuadScale = 0.5f;

    /// <summary>The text with its picture tags.</summary>
    [NotData]
    public string sourcesText
    {
        get => m_sourcesText;
        set
        {
            if (string.IsNullOrEmpty(value) && Value.Length == 0) return;
            ClearImages();
            m_sourcesText = value ?? "";
            Value = ReplaceTas(m_sourcesText);
            // Setting the same text again creates new pictures, which are placed when the mesh is built.
            MarkVerticesDirty();
        }
    }

    /// <summary>Sets the anchor by its number, from 0 (upper left) to 8 (lower right).</summary>
    public void SetAlignment(int al) => Anchor = (TextAnchor)al;

    /// <summary>Moves the pictures after the layout, which must not change while it is computed.</summary>
    protected override void OnLateFrame()
    {
        if (!m_refreshInlineImage) return;
        m_refreshInlineImage = false;
        foreach (var tag in m_vexPoses.Values) tag.SetPosition();
    }

    protected override void OnLettersPlaced(ReadOnlySpan<CanvasVertex> vertices, CanvasMesh mesh)
    {
        foreach (var (first, tag) in m_vexPoses)
        {
            m_refreshInlineImage = true;
            tag.SetPositionBuff(first + 4 > vertices.Length ? Vector3.Zero : PlaceOf(tag, vertices[first].Position, vertices[first + 2].Position));
        }
    }

    private Vector3 PlaceOf(SpriteTagInfo tag, Vector3 upperLeft, Vector3 lowerRight)
    {
        const float pixelsBelowLine = 2;
        var height = tag._Style == SpriteTagInfo.WithLetters ? Size : tag.GetSizeDelta().y;
        return new Vector3((upperLeft.x + lowerRight.x) / 2, lowerRight.y + height / 2 - pixelsBelowLine / PixelsPerUnit, 0);
    }

    public void ClearImages()
    {
        m_vexPoses.Clear();
        m_imagePool.Clear();
        m_sImagePool.Clear();
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.Child(i).GameObject;
            if (child.Name == ItemNmae1 && child.Get<RawImage>() is { } icon) m_imagePool.Add(icon);
            else if (child.Name == ItemNmae2 && child.Get<Image>() is { } image) m_sImagePool.Add(image);
            else continue;
            child.SetActive(false);
        }
    }

    private string ReplaceTas(string value)
    {
        var builder = new StringBuilder();
        var tags = new List<SpriteTagInfo>();
        var position = 0;
        foreach (Match match in Regex_Item().Matches(value))
        {
            builder.Append(value, position, match.Index - position);
            position = match.Index + match.Length;
            var start = builder.Length;
            tags.Add(match.Groups["cfgid"].Success ? AddIcon(match, builder) : AddSprite(match, builder));
            tags[^1]._Offset = start;
        }
        var text = builder.Append(value, position, value.Length - position).ToString();
        foreach (var tag in tags)
        {
            tag._Offset = 4 * SplitGradientLength(text, tag._Offset);
            m_vexPoses.TryAdd(tag._Offset, tag);
        }
        return text;
    }

    private SpriteTagInfo AddIcon(Match match, StringBuilder builder)
    {
        var size = Number(match, "size");
        var image = GetIconImage();
        image.RectTransform.SizeDelta = new Vector2(size, size);
        // A list row is created first and added to its panel later, so the panel is looked up here.
        if (m_uIScene == null) m_uIScene = LuaCallCS.GetComponentUiScene(this);
        LuaCallCS.SetRawImageIconByRawImage(image, KivoUtils.ParseInt(match.Groups["cfgid"].Value), m_uIScene);
        AddQuad(builder, size * m_imageQuadScale, 1 / m_imageQuadScale, 1);
        return new SpriteTagInfo { _Image = image, _Style = (int)Number(match, "style") };
    }

    private SpriteTagInfo AddSprite(Match match, StringBuilder builder)
    {
        var path = match.Groups["path"].Value.Split('|');
        var image = GetSpriteImage();
        image.Sprite = SpriteLoader.CreateSprite(path[0], false);
        image.Enabled = image.Sprite != null;
        image.Material = LuaCallCS.LoadSpriteMaterial(path[0], path[^1]);
        var native = image.Sprite == null ? UnknownSize : image.NativeSize;
        var size = SizeOf(match, native);
        image.RectTransform.SizeDelta = size;
        if (size.x > size.y) AddQuad(builder, size.y * m_imageQuadScale, size.x / size.y / m_imageQuadScale, 1);
        else AddQuad(builder, size.x * m_imageQuadScale, 1 / m_imageQuadScale, size.y / size.x);
        return new SpriteTagInfo { _SImage = image, _Style = (int)Number(match, "align") };
    }

    /// <summary>A missing side is computed from the other one. Without both, the sprite keeps its native size.</summary>
    private static Vector2 SizeOf(Match match, Vector2 native)
    {
        float x = Number(match, "x"), y = Number(match, "y"), scale = Number(match, "scale");
        if (x > 0 && y > 0) return new Vector2(x, y);
        if (x > 0) return new Vector2(x, x / native.x * native.y);
        if (y > 0) return new Vector2(y / native.y * native.x, y);
        return native * (scale > 0 ? scale : 1);
    }

    private static void AddQuad(StringBuilder builder, float size, float width, float height) =>
        builder.Append(CultureInfo.InvariantCulture, $"<quad size={size} width={width} height={height} />");

    private static float Number(Match match, string group) =>
        float.TryParse(match.Groups[group].ValueSpan, CultureInfo.InvariantCulture, out var number) ? number : 0;

    private RawImage GetIconImage() => Take(m_imagePool, ItemNmae1);

    private Image GetSpriteImage() => Take(m_sImagePool, ItemNmae2);

    private T Take<T>(List<T> pool, string name) where T : Graphic, new()
    {
        T image;
        if (pool.Count > 0)
        {
            image = pool[0];
            pool.RemoveAt(0);
            image.GameObject.SetActive(true);
        }
        else
        {
            var made = new GameObject(name, typeof(RectTransform)) { Layer = GameObject.Layer };
            made.Transform.SetParent(Transform, false);
            image = made.Add<T>();
            image.TakesHits = false;
            // Letters are positioned relative to the pivot, so pictures are too.
            (image.RectTransform.AnchorMin, image.RectTransform.AnchorMax) =
                m_useAnchors ? (m_Anchors_Min, m_Anchors_Max) : (RectTransform.Pivot, RectTransform.Pivot);
        }
        image.Transform.Position = OutOfSight;
        return image;
    }

    [GeneratedRegex(@"<Item\s+size=(?<size>\d+)\s+style=(?<style>\d+)\s+cfgid=(?<cfgid>\d+)>"
        + @"|<Image\s+(?:x=(?<x>\d+))?\s*(?:y=(?<y>\d+))?\s*"
        + @"(?:scale=(?<scale>[1-9]\d*\.\d*|0\.\d*[1-9]\d*))?\s*align=(?<align>\d+)\s*path=(?<path>[^>]+)>")]
    private static partial Regex Regex_Item();
}
