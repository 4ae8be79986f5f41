/*
 * Sets the size, font and colours of the text on the same object from three indices into static
 * tables. ImpletmentTextFontsetting first removes the effect components of an earlier style, then
 * writes size and font, and hands the chosen table entry to Apply. Apply adds the one effect
 * component that the entry's two flags ask for, or only a plain colour. The indices are read only
 * during that call, so a later change needs another call.
 */
namespace Mirad;

/// <summary>Applies one of the game's sizes, fonts and colour styles to a text.</summary>
public sealed class UITextFontSetting : Behaviour
{
    public const int FontSizeIndexTitle = 0;
    public const int FontSizeIndexBig = 1;
    public const int FontSizeIndexSmall = 2;

    public static readonly int[] FontsSize = [20, 22, 36];
    public static readonly string[] FontsType = ["黑体", "方正大标宋好"]; // The names of two fonts.
    /// <summary>
    /// Indexed by m_fontTypeIndex; these strings, not those in FontsType, are assigned to the text.
    /// </summary>
    public static readonly string[] TTF = ["Simhei", "fzdbs"];

    public static readonly FontSetting[] fontSettings =
    [
        Plain("按钮：R-236,G-214,B-156", 236, 214, 156), // 按钮 is a button, 阴影 a shadow, 渐变 a gradient, 字体 a font.
        Plain("按钮：R-135,G-134,B-134", 135, 134, 134),
        Shaded("阴影按钮：R-236,G-214,B-156", 236, 214, 156),
        Plain("按钮：R-255,G-192,B-81", 255, 192, 81),
        Plain("按钮：R-236,G-214,B-156", 236, 214, 156),
        Shaded("阴影按钮：R-255,G-215,B-180", 255, 215, 180),
        Shaded("阴影按钮：R-184,G-148,B-85", 184, 148, 85),
        Shaded("阴影字体：R-240,G-230,B-209", 240, 230, 209),
        Shaded("阴影字体：R-240,G-230,B-209", 240, 230, 209),
        new("阴影渐变字体：R-255,G-255,B-0", true, true, new Color32(255, 255, 0), new Color32(255, 255, 0), new Color32(255, 110, 2)),
        new("阴影渐变字体：R-253,G-250,B-203", true, true, new Color32(253, 250, 203), new Color32(253, 250, 203), new Color32(207, 169, 67)),
    ];

    private static readonly Color ShadowColor = new(0, 0, 0, 0.5f);
    private static readonly Vector2 ShadowDistance = new(0, -2);

    public int m_fontSizeIndex;
    public int m_fontTypeIndex;
    public int m_fontSettingIndex;

    /// <summary>Applies the settings. Nothing calls this automatically, so until then the text looks as in its template.</summary>
    public void ImpletmentTextFontsetting()
    {
        if (Get<Text>() is not { } text) return;
        // The old effects go first, because Apply only adds components: a change from a gradient
        // to a plain style would otherwise keep the gradient. This also happens when the style
        // index is out of range, and then no effect is added.
        EngineObject.DestroyNow(Get<TextGradient>());
        EngineObject.DestroyNow(Get<Shadow>());
        EngineObject.DestroyNow(Get<TextGradientShadow>());
        // The cast turns a negative index into a huge number, so one comparison checks both ends.
        // An index of -1 becomes 4294967295 and leaves the size as it is; font and style follow
        // the same rule.
        if ((uint)m_fontSizeIndex < FontsSize.Length) text.Size = FontsSize[m_fontSizeIndex];
        if ((uint)m_fontTypeIndex < TTF.Length) text.Font = TTF[m_fontTypeIndex];
        if ((uint)m_fontSettingIndex < fontSettings.Length) Apply(text, fontSettings[m_fontSettingIndex]);
    }

    private void Apply(Text text, in FontSetting style)
    {
        // Must be tested before the gradient alone, which would also match an entry with both
        // flags.
        if (style is { isGradient: true, isShadow: true })
        {
            var both = GetOrAdd<TextGradientShadow>();
            (both.topColor, both.bottomColor, both.effectColor, both.effectDistance) = (style.gradientTop, style.gradientbottom, ShadowColor,
                ShadowDistance);
        }
        else if (style.isGradient)
        {
            var gradient = GetOrAdd<TextGradient>();
            (gradient.topColor, gradient.bottomColor) = (style.gradientTop, style.gradientbottom);
        }
        else
        {
            // Only styles without a gradient set the text's own colour; the gradient branches
            // leave it unchanged.
            text.Color = style.color;
            if (!style.isShadow) return;
            var shadow = GetOrAdd<Shadow>();
            (shadow.Color, shadow.Distance) = (ShadowColor, ShadowDistance);
        }
    }

    private static FontSetting Plain(string description, byte r, byte g, byte b) =>
        new(description, false, false, new Color32(r, g, b), Color.White, Color.White);

    private static FontSetting Shaded(string description, byte r, byte g, byte b) => Plain(description, r, g, b) with { isShadow = true };

    public readonly record struct FontSetting(string description, bool isGradient, bool isShadow, Color color, Color gradientTop,
        Color gradientbottom);
}
