using System.Text;
using System.Text.RegularExpressions;

namespace Mirad;

/// <summary>
/// A text with stretches that run from one colour at the top of the letters to another at their foot:
/// &lt;gradient top=#FFFFFF bottom=#FFCC00 effect=#000000 distance=1,-1&gt;words&lt;/gradient&gt;
/// </summary>
public partial class ExGradientText : ExText
{
    private static readonly StringBuilder s_textBuilder = new(256);

    private readonly List<GradientConfig> m_gradientConfigs = [];
    private bool gradientApply;
    private bool gradientChecked;
    private string tempValue = "";

    /// <summary>The text without the gradients' marks.</summary>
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

    /// <summary>The names under which scripts know these three.</summary>
    public string text { get => Value; set => Value = value; }
    public float preferredWidth => PreferredWidth;
    public float preferredHeight => PreferredHeight;

    protected override string ShownText => showText;

    /// <summary>The width that another text would need in this label, on one line.</summary>
    public float GetPreferredWidth(string str) => Generator.PreferredWidth(str, SettingsFor(Vector2.Zero)) / PixelsPerUnit;

    /// <summary>How many characters of the text so far will be left once its gradients are taken out.</summary>
    protected static int SplitGradientLength(StringBuilder builder) => GradientMarks().Replace(builder.ToString(), "").Length;

    /// <summary>Takes the gradients out of a text and returns what is left to show.</summary>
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
        // The switch for marks may have been set after the text.
        if ((gradientChecked || base.Value.Length == 0) && tempValue == base.Value) return;
        showText = TryPreaseGradient(base.Value);
        MarkVerticesDirty();
    }

    protected override void FillMesh(CanvasMesh mesh)
    {
        Generator.Generate(showText, SettingsFor(RectTransform.Rect.Size));
        var vertices = Generator.Vertices[..^4];
        var unitsPerPixel = 1 / PixelsPerUnit;
        foreach (ref var vertex in vertices) vertex.Position *= unitsPerPixel;

        Span<CanvasVertex> effect = stackalloc CanvasVertex[4];
        var next = 0;
        for (var i = 0; i < vertices.Length; i += 4)
        {
            var quad = vertices.Slice(i, 4);
            while (gradientApply && next < m_gradientConfigs.Count && i >= m_gradientConfigs[next].endIndex) next++;
            var gradient = gradientApply && next < m_gradientConfigs.Count && i >= m_gradientConfigs[next].startIndex ? m_gradientConfigs[next] : null;
            if (quad[0].Uv.x == quad[1].Uv.x) continue;
            if (gradient != null)
            {
                if (gradient.shadow)
                {
                    quad.CopyTo(effect);
                    foreach (ref var vertex in effect) vertex = new CanvasVertex(vertex.Position + (Vector3)gradient.distance, vertex.Uv, gradient.effectColor);
                    mesh.AddQuad(effect);
                }
                quad[0].Color = quad[1].Color = gradient.fromColor;
                quad[2].Color = quad[3].Color = gradient.toColor;
            }
            mesh.AddQuad(quad);
        }
        OnLettersPlaced(vertices, mesh);
    }

    /// <summary>Gets the four corners of every character, in canvas units from the pivot, and may add to the mesh.</summary>
    protected virtual void OnLettersPlaced(ReadOnlySpan<CanvasVertex> vertices, CanvasMesh mesh) { }

    [GeneratedRegex("<gradient(?<param>.+?)>|</gradient>")]
    private static partial Regex GradientMarks();

    [GeneratedRegex("<gradient(?<param>.+?)>(?<text>.+?)</gradient>", RegexOptions.Singleline)]
    private static partial Regex GradientRegex();
}
