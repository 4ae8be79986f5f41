using System.Text;
using System.Text.RegularExpressions;

namespace Mirad;

/// <summary>
/// A text with ranges that have a vertical gradient:
/// &lt;gradient top=#FFFFFF bottom=#FFCC00 effect=#000000 distance=1,-1&gt;words&lt;/gradient&gt;
/// </summary>
public partial class ExGradientText : ExText
{
    private static readonly StringBuilder s_textBuilder = new(256);

    private readonly List<GradientConfig> m_gradientConfigs = [];
    private bool gradientApply;
    private bool gradientChecked;
    private string tempValue = "";

    // The current range while the mesh is built, and its vertices.
    private int gradientIndex;
    private GradientConfig? curConfig;
    private int sheckIndex1, sheckIndex2;

    /// <summary>The text without the gradient tags.</summary>
    protected string showText = "";

    public override string Value
    {
        get => base.Value;
        set
        {
            if (string.IsNullOrEmpty(value))
            {
                if (base.Value.Length == 0) return;
                showText = "";
                base.Value = "";
            }
            else if (value != base.Value)
            {
                showText = TryPreaseGradient(value);
                base.Value = value;
            }
        }
    }

    /// <summary>The scripts' names for these three members.</summary>
    public string text { get => Value; set => Value = value; }
    public float preferredWidth => PreferredWidth;
    public float preferredHeight => PreferredHeight;

    protected override string ShownText => showText;

    /// <summary>The width of another text in this label, on one line.</summary>
    public float GetPreferredWidth(string str) => Generator.PreferredWidth(str, SettingsFor(Vector2.Zero)) / PixelsPerUnit;

    /// <summary>The position of a character after the gradient tags were removed. Tags without a partner remain in the text.</summary>
    protected int SplitGradientLength(string text, int index)
    {
        if (!Markup) return index;
        var removed = 0;
        foreach (Match match in GradientRegex().Matches(text))
        {
            var words = match.Groups["text"];
            if (match.Index < index) removed += words.Index - match.Index;
            if (words.Index + words.Length < index) removed += match.Length - (words.Index + words.Length - match.Index);
        }
        return index - removed;
    }

    /// <summary>Parses and removes the gradient tags of a text.</summary>
    public string TryPreaseGradient(string str)
    {
        gradientApply = false;
        gradientChecked = true;
        tempValue = str;
        if (!Markup || !GradientRegex().IsMatch(str)) return str;
        m_gradientConfigs.Clear();
        s_textBuilder.Clear();
        var position = 0;
        foreach (Match match in GradientRegex().Matches(str))
        {
            var words = match.Groups["text"];
            s_textBuilder.Append(str, position, match.Index - position);
            m_gradientConfigs.Add(GradientConfig.Prease(match.Groups["param"].Value, s_textBuilder.Length, words.Length));
            s_textBuilder.Append(words.ValueSpan);
            position = match.Index + match.Length;
        }
        s_textBuilder.Append(str, position, str.Length - position);
        gradientApply = true;
        return s_textBuilder.ToString();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        TryCheckGradient();
    }

    private bool CheckGradient() => tempValue != base.Value;

    private void TryCheckGradient()
    {
        if (!CheckGradient() && (gradientChecked || base.Value.Length == 0)) return;
        showText = TryPreaseGradient(base.Value);
        MarkVerticesDirty();
    }

    protected override void FillMesh(CanvasMesh mesh)
    {
        Generator.Generate(showText, SettingsFor(RectTransform.Rect.Size));
        var vertices = Generator.Vertices[..^4];
        var unitsPerPixel = 1 / PixelsPerUnit;
        gradientIndex = 0;
        BeginGradient(0);
        for (var first = 0; first < vertices.Length; first += 4)
        {
            var quad = vertices.Slice(first, 4);
            var gradient = IsGradient(first) ? curConfig : null;
            for (var i = 0; i < 4; i++)
            {
                quad[i].Position *= unitsPerPixel;
                if (gradient != null) quad[i].Color = GetGradientColor(first + i);
            }
            // Spaces, tags and the space for pictures have no glyphs.
            if (quad[0].Uv.x == quad[1].Uv.x) continue;
            if (gradient is { shadow: true }) AddShadow(mesh, quad, gradient);
            mesh.AddQuad(quad);
        }
        OnLettersPlaced(vertices, mesh);
    }

    private bool HasGradientLeft => gradientApply && gradientIndex < m_gradientConfigs.Count;

    /// <summary>Advances by this number of ranges.</summary>
    private void BeginGradient(int offset)
    {
        gradientIndex += offset;
        if (!HasGradientLeft) return;
        curConfig = m_gradientConfigs[gradientIndex];
        (sheckIndex1, sheckIndex2) = (curConfig.startIndex, curConfig.endIndex);
    }

    private bool IsGradient(int index) => HasGradientLeft && index >= sheckIndex1 && index < sheckIndex2;

    /// <summary>The colour of a vertex. After the last one of a range, switches to the next range.</summary>
    private Color GetGradientColor(int index)
    {
        var colour = index % 4 < 2 ? curConfig!.fromColor : curConfig!.toColor;
        if (index + 1 == sheckIndex2) BeginGradient(1);
        return Faded(colour);
    }

    // A faded label fades its coloured words too.
    private Color Faded(Color colour) => colour with { a = colour.a * Color.a };

    private void AddShadow(CanvasMesh mesh, ReadOnlySpan<CanvasVertex> quad, GradientConfig gradient)
    {
        Span<CanvasVertex> shadow = stackalloc CanvasVertex[4];
        for (var i = 0; i < 4; i++)
            shadow[i] = new CanvasVertex(quad[i].Position + (Vector3)gradient.distance, quad[i].Uv, Faded(gradient.effectColor));
        mesh.AddQuad(shadow);
    }

    /// <summary>Called with the four corners of every character, in canvas units from the pivot. May add to the mesh.</summary>
    protected virtual void OnLettersPlaced(ReadOnlySpan<CanvasVertex> vertices, CanvasMesh mesh) { }

    [GeneratedRegex("<gradient(?<param>.+?)>(?<text>.+?)</gradient>", RegexOptions.Singleline)]
    private static partial Regex GradientRegex();
}
