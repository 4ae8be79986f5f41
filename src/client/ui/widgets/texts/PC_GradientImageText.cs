using System.Text.RegularExpressions;

namespace Mirad;

/// <summary>A text in which all parts without their own gradient have a default one.</summary>
public sealed partial class PC_GradientImageText : ExGradientText
{
    private const string suffix = "</gradient>";

    /// <summary>When off, a new text of the same length as the current one is assumed to contain its colours already.</summary>
    public bool colorChange = true;

    private string prefixStr = "";
    private bool colorIsInit;

    [NotData]
    public string PC_sourcesText { get => Value; set => Value = SetDefaultColor(value ?? ""); }

    /// <summary>Without a <see cref="PC_TextGradientShadow"/> there are no default colours, and the text isn't changed.</summary>
    public string SetDefaultColor(string str)
    {
        if (!colorChange && str.Length == Value.Length) return str;
        InitColor();
        if (!colorIsInit) return str;
        // Split also returns the text matched by the pattern's group, at the odd indices.
        return string.Concat(spliteStr().Split(str).Select((piece, i) => i % 2 == 1 || piece.Length == 0 ? piece : prefixStr + piece + suffix));
    }

    private void InitColor()
    {
        if (colorIsInit || Get<PC_TextGradientShadow>() is not { } textShadow) return;
        colorIsInit = true;
        prefixStr = $"<gradient top=#{LuaCallCS.Digits(textShadow.topColor)} bottom=#{LuaCallCS.Digits(textShadow.bottomColor)}>";
    }

    [GeneratedRegex("(<gradient.*?</gradient>)")]
    private static partial Regex spliteStr();
}
