namespace Mirad;

/// <summary>
/// The label of a chat message, with clickable links and inline emoticons. Its owner sets two lists
/// of values, and then a text with tokens such as [#0], which refer to those lists.
/// </summary>
public sealed partial class ChatInlineText : ExGradientText, IPointerClick
{
    /// <summary>Emoticons are placed on the baseline, and lowered by this to look centred.</summary>
    private const float EmojiOffset = 5;

    private const float UnderlineGap = 1, UnderlineInset = 2, UnderlineShare = 0.07f;

    private readonly List<EmojiRect> activeEmojiList = [];
    private readonly Stack<EmojiRect> emojiPool = [];
    private readonly List<HrefRect> activeHrefList = [];
    private readonly Stack<HrefRect> hrefPool = [];
    private string m_sourcesText = "";
    private float firstLineCoordY;
    private Transform? uiemojiPrefab;
    private LuaFunction? hrefCallback, getLinkStringCallback;
    private bool _hasCollectedEmoji;

    /// <summary>If false, a click anywhere on the label activates its first link.</summary>
    public bool OnlyClickLinkInvoke;

    /// <summary>A flag for the owner, which has set the label up.</summary>
    [NotData] public bool inited;

    public ChatInlineText() => TakesHits = true;

    [NotData]
    public string sourcesText
    {
        get => m_sourcesText;
        set
        {
            Clear();
            m_sourcesText = value ?? "";
            Value = ReplaceTas(m_sourcesText);
            // Setting the same text again creates new links, whose boxes are computed with the mesh.
            MarkVerticesDirty();
        }
    }

    /// <summary>The function gets the <see cref="HrefRect"/> that was clicked.</summary>
    public void SetHrefCallBack(LuaFunction? func) => hrefCallback = func;

    /// <summary>The function gets a <see cref="HrefRect"/> of the scripts' own type and returns its text.</summary>
    public void SetLinkStringCallBack(LuaFunction? luaf) => getLinkStringCallback = luaf;

    /// <summary>Sets the template for emoticons.</summary>
    public void SetEmojiPrefab(Transform? template) => uiemojiPrefab = template;

    /// <summary>The height by which an emoticon exceeds the letters of the first line, as a negative number.</summary>
    public float GetFirstLineY() => firstLineCoordY;

    public void CallHrefCallBack(HrefRect link) => hrefCallback?.Tell(link);

    public string CallLinkStringCallBack(HrefRect link) => getLinkStringCallback?.Ask("", link) ?? "";

    public void Clear()
    {
        ClearEmoji();
        ClearHref();
        firstLineCoordY = 0;
    }

    public void ClearEmoji()
    {
        if (!_hasCollectedEmoji)
        {
            // A cloned label has copies of the original's emoticons. A hidden one may be the template.
            _hasCollectedEmoji = true;
            foreach (var child in Transform)
                if (child.GameObject.ActiveSelf && child.Get<UIEmotion>() is { } copied) activeEmojiList.Add(new EmojiRect(copied));
        }
        foreach (var emoji in activeEmojiList)
        {
            emoji.emoji.GameObject.SetActive(false);
            emojiPool.Push(emoji);
        }
        activeEmojiList.Clear();
    }

    public void ClearHref()
    {
        foreach (var link in activeHrefList)
        {
            link.Clear();
            hrefPool.Push(link);
        }
        activeHrefList.Clear();
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (Canvas is not { } canvas) return;
        var point = canvas.ScreenToLocal(e.Position, RectTransform);
        if (activeHrefList.Find(link => !OnlyClickLinkInvoke || link.boxes.Exists(box => box.Contains(point))) is not { } clicked)
            return;
        clicked.text = Transform;
        CallHrefCallBack(clicked);
    }

    protected override void OnLettersPlaced(ReadOnlySpan<CanvasVertex> vertices, CanvasMesh mesh)
    {
        CalcEmojiQuadInfo(vertices);
        CalcHrefBoundsInfo(vertices, mesh);
    }

    private void CalcEmojiQuadInfo(ReadOnlySpan<CanvasVertex> vertices)
    {
        foreach (var emoji in activeEmojiList)
        {
            if (emoji.offset + 4 > vertices.Length) continue;
            emoji.SetPosition((vertices[emoji.offset].Position + vertices[emoji.offset + 2].Position) / 2 + Vector3.Down * EmojiOffset);
        }
    }

    private void CalcHrefBoundsInfo(ReadOnlySpan<CanvasVertex> vertices, CanvasMesh mesh)
    {
        foreach (var link in activeHrefList)
        {
            link.boxes.Clear();
            Lines.Boxes(vertices, link.startIndex / 4, (link.endIndex + HrefRect.BottomCorners) / 4, link.boxes);
            foreach (var box in link.boxes) Underline(mesh, box, link.hrefLineColor);
        }
    }

    private void Underline(CanvasMesh mesh, Rect box, Color colour)
    {
        var top = box.YMin - UnderlineGap;
        var thickness = Math.Max(1, MathF.Round(Size * UnderlineShare * PixelsPerUnit)) / PixelsPerUnit;
        mesh.AddRect(box.XMin + UnderlineInset, top - thickness, box.XMax - UnderlineInset, top, Lines.Solid, colour);
    }

    private HrefRect GetHref(LinkKind hrefType, int startIx = 0, int endIx = 0)
    {
        var link = hrefPool.TryPop(out var idle) ? idle : new HrefRect();
        (link.hrefType, link.startIndex, link.endIndex, link.hrefLineColor) = ((int)hrefType, startIx, endIx, Color);
        return link;
    }

    private EmojiRect GetEmojiRect(Transform template)
    {
        if (!emojiPool.TryPop(out var emoji))
        {
            emoji = new EmojiRect(LuaCallCS.CreateGameObject(RectTransform, template)!.GetOrAdd<UIEmotion>());
            var place = emoji.emoji.rectTransform;
            // Letters are positioned relative to the label's pivot, so emoticons are too.
            (place.AnchorMin, place.AnchorMax, place.Pivot) = (RectTransform.Pivot, RectTransform.Pivot, Vector2.One / 2);
        }
        emoji.emoji.GameObject.SetActive(true);
        return emoji;
    }

    /// <summary>A link, which is passed to scripts.</summary>
    public sealed class HrefRect
    {
        /// <summary>A link's range ends before the two lower corners of its last letter.</summary>
        internal const int BottomCorners = 2;

        /// <summary>The label; set when the link was clicked.</summary>
        public Transform? text;

        /// <summary>1 position, 2 item type, 3 item instance, 4 team, 5 defined by scripts.</summary>
        public int hrefType;

        /// <summary>In vertices, four per character.</summary>
        public int startIndex, endIndex;

        /// <summary>For scripts to use.</summary>
        public string? name;

        public Color hrefLineColor;

        /// <summary>One per line of text.</summary>
        public readonly List<Rect> boxes = [];

        public readonly List<long> param1 = [];
        public readonly List<string> param2 = [];

        public void Clear()
        {
            boxes.Clear();
            param1.Clear();
            param2.Clear();
        }
    }

    private sealed class EmojiRect(UIEmotion face)
    {
        public readonly UIEmotion emoji = face;

        /// <summary>The first vertex of the space reserved in the text.</summary>
        public int offset;

        public void SetEmoji(int id) => emoji.emotionID = id;
        public int GetEmoji() => emoji.emotionID;

        public Vector2 GetSizeDelta() => emoji.rectTransform.SizeDelta;

        public void SetPosition(Vector2 position) => emoji.rectTransform.AnchoredPosition = position;
    }
}
