namespace Mirad;

/// <summary>Every text that players read, by its key.</summary>
public sealed class TextManager : Singleton<TextManager>
{
    /// <summary>Never null: an unknown key gives an empty text.</summary>
    public string GetStringByName(string? key) => Unbuilt.Report<string>();

    /// <summary>The letters that the font is warmed with.</summary>
    public string GetUsedText() => Unbuilt.Report<string>();
}
