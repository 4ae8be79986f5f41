/*
 * Parses one language's row, whose two modes tell MultiLanTextSize whether to add each number to
 * the label's value or replace it: "EN_US Add -2 Set 1.2" turns size 20 into 18 and sets the line
 * spacing to 1.2.
 */
namespace Mirad;

/// <summary>The size adjustments for one language.</summary>
public record struct LanSize(LanguageType lan, LanSize.LanSizeType sizeType, int fontSize, LanSize.LanSizeType lineType, float lineSpace)
{
    public enum LanSizeType { Add, Set }

    /// <summary>The format in templates: "EN_US Add -2 Set 1.2".</summary>
    public static LanSize Parse(string text)
    {
        // A doubled space yields an empty sixth piece and throws.
        if (text.Split(' ') is not [var lan, var sizeType, var fontSize, var lineType, var lineSpace])
            throw new FormatException($"\"{text}\" should be a language, Add or Set and a size, Add or Set and a line spacing.");
        return new LanSize(TemplateValues.Read<LanguageType>(lan), TemplateValues.Read<LanSizeType>(sizeType), TemplateValues.Read<int>(fontSize),
            TemplateValues.Read<LanSizeType>(lineType), TemplateValues.Read<float>(lineSpace));
    }
}
