/*
 * Registers the widget names that templates can use, and the parsers for two kinds of attribute
 * value. AddAll does it in one pass: each widget goes to TemplateElements with its component type,
 * a table of short attribute names and an optional step that prepares the object, and the parsers
 * for TextAnchor and Padding go to TemplateValues. The tables map a short name to a longer one as
 * plain strings, which the compiler doesn't check, so a renamed property has to be changed here by
 * hand.
 */
namespace Mirad.Engine;

/// <summary>The short names of widgets in templates. Pictures and texts don't take touches unless they have hit="1".</summary>
internal static class CanvasElements
{
    private static readonly Dictionary<string, string> _picture = new() { ["type"] = "Kind", ["hit"] = "TakesHits", ["fill"] = "FillAmount" };

    private static readonly Dictionary<string, string> _text = new()
    {
        ["text"] = "Value", ["hit"] = "TakesHits", ["align"] = "Anchor", ["spacing"] = "LineSpacing",
    };

    /// <summary>
    /// One table shared by the six controls, so an entry added here applies to all of them.
    /// </summary>
    private static readonly Dictionary<string, string> _control = new() { ["type"] = "Kind", ["look"] = "Transition" };

    /// <summary>
    /// Keys are case-sensitive: "tl" gives UpperLeft, but "TL" is not found here.
    /// </summary>
    private static readonly Dictionary<string, TextAnchor> _anchors = new()
    {
        ["tl"] = TextAnchor.UpperLeft, ["t"] = TextAnchor.UpperCenter, ["tr"] = TextAnchor.UpperRight,
        ["l"] = TextAnchor.MiddleLeft, ["c"] = TextAnchor.MiddleCenter, ["r"] = TextAnchor.MiddleRight,
        ["bl"] = TextAnchor.LowerLeft, ["b"] = TextAnchor.LowerCenter, ["br"] = TextAnchor.LowerRight,
    };

    public static void AddAll()
    {
        Add<Image>("Image", _picture, item => item.Add<Image>().TakesHits = false);
        Add<RawImage>("Raw", _picture, item => item.Add<RawImage>().TakesHits = false);
        Add<Text>("Text", _text);
        AddControl<Button>("Button");
        AddControl<Toggle>("Toggle");
        AddControl<Slider>("Slider");
        AddControl<Scrollbar>("Scrollbar");
        AddControl<InputField>("Input");
        AddControl<Dropdown>("Dropdown");
        Add<ScrollRect>("Scroll", [], item =>
        {
            // A drag that starts in a gap between the rows has to scroll the list too.
            item.Add<HitReceiver>();
            item.Add<RectMask>();
        });
        Add<RowLayoutGroup>("Rows", new() { ["anchor"] = "ChildAnchor" });
        Add<ColumnLayoutGroup>("Cols", new() { ["anchor"] = "ChildAnchor" });
        Add<GridLayoutGroup>("Grid", new() { ["anchor"] = "ChildAnchor", ["cell"] = "CellSize" });
        // Short names are tried first, then the enum's own names in any case, so "tl" and
        // "upperleft" both give UpperLeft. Other words throw, and the message lists the short
        // names.
        TemplateValues.Add(text => _anchors.TryGetValue(text, out var anchor) ? anchor
            : Enum.TryParse(text, true, out anchor) ? anchor
            : throw new FormatException($"\"{text}\" is none of {string.Join(' ', _anchors.Keys)}."));
        // "5" gives 5 on all four sides; two or three numbers end in the exception.
        TemplateValues.Add(text =>
        {
            var numbers = TemplateValues.Numbers(text, 1, 4);
            return numbers.Length == 4 ? new Padding(numbers[0], numbers[1], numbers[2], numbers[3])
                : numbers.Length == 1 ? new Padding(numbers[0], numbers[0], numbers[0], numbers[0])
                : throw new FormatException($"\"{text}\" should be one number, or four: left right top bottom.");
        });
    }

    private static void Add<T>(string name, Dictionary<string, string> shortNames, Action<GameObject>? prepare = null) where T : Component =>
        TemplateElements.Add(name, new TemplateElement(typeof(T)) { ShortNames = shortNames, Prepare = prepare });

    /// <summary>A control and its picture, whose attributes stand on the same line.</summary>
    private static void AddControl<T>(string name) where T : Selectable =>
        TemplateElements.Add(name, new TemplateElement(typeof(T))
        {
            // Unlike the "Image" element, the picture added here keeps its own default for
            // TakesHits.
            ShortNames = _control, Companion = typeof(Image),
            Prepare = item => item.Add<Image>()
        });
}
