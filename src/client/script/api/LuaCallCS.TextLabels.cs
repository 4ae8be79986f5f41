/*
 * Finds a Text component on an object or at a child path and sets its words, colours, gradient and
 * alignment, and dresses title badges with a sprite and a raised name. Most methods look the
 * component up, then do nothing, or return a default such as white or 0, if it is missing. Plain
 * words end in Write, which drops the inline images and links of the old words; rich labels get
 * their source text set instead. Badges go from SetTitleSprite through SetTitleSpritePath to
 * SetTitleTextName, whose last step is Raise. The panel (UIScene) keeps each raised label's
 * original height, so it must be recorded before the label first moves.
 */
using System.Globalization;
using Common;

namespace Mirad;

/// <summary>Text labels: their texts and colours, and the badges of titles.</summary>
public static partial class LuaCallCS
{
    /// <summary>The label of an object or its child. Sets its active state.</summary>
    public static Text? GetText(EngineObject? obj, string? childPath = "", bool active = true, int defaultStrIndex = -1)
    {
        // A Text passed without a child path is the label itself, so no look-up is needed.
        if (obj != null && obj is Text own && string.IsNullOrEmpty(childPath))
        {
            SwitchSelf(own.GameObject, active);
            return own;
        }
        var target = Target(obj, childPath);
        if (target == null) return null;
        // The active state is switched before the label is looked up, so it changes even when the
        // object has no Text and null is returned.
        SwitchSelf(target.GameObject, active);
        var text = target.GameObject.Get<Text>();
        if (text != null && defaultStrIndex >= 1) text.Value = String0("BranchAuto2360");
        return text;
    }

    public static void SetText(EngineObject? obj, string? str)
    {
        // A Text passed directly only gets new words and stays enabled when they are empty. Any
        // other object goes through ApplyText, which disables the label for an empty text.
        if (obj != null && obj is Text text) Write(text, str ?? "");
        else SetText(obj, "", str);
    }

    public static void SetText(EngineObject? obj, double str) => SetText(obj, DisplayFormat.Of(str));
    public static void SetText(EngineObject? obj, string? childPath, double str) => SetText(obj, childPath, DisplayFormat.Of(str));
    public static void SetText(EngineObject? obj, string? childPath, string? str) => SetTransformText(GetTranformType(obj), childPath, str);

    /// <summary>An empty text also hides the label.</summary>
    public static void SetTransformText(Transform? trans, string? childPath, string? str) => ApplyText(TargetComponent<Text>(trans, childPath), str);

    /// <summary>
    /// Enabled follows the words both ways: "" disables the component, and the next non-empty text
    /// enables it again. The game object's active state isn't touched.
    /// </summary>
    private static void ApplyText(Text? text, string? str)
    {
        if (text == null) return;
        text.Enabled = !string.IsNullOrEmpty(str);
        Write(text, str ?? "");
    }

    private static void Write(Text text, string words)
    {
        // The pictures and links belong to the words before.
        if (words != text.Value)
        {
            // Clearing comes before the new value is assigned, and only when the words differ.
            // Writing the same words again therefore keeps their pictures and links.
            if (text is TextInLineImage rich) rich.ClearImages();
            if (text is ChatInlineText chat) chat.Clear();
        }
        text.Value = words;
    }

    /// <summary>The same with a key of the text table.</summary>
    public static void SetTextStringName(EngineObject? obj, string? name) => SetText(obj, GetStringByName(name));
    public static void SetTextStringName(EngineObject? obj, string? childPath, string? name) => SetText(obj, childPath, GetStringByName(name));

    // SetText may have hidden it.
    private static T? RichLabel<T>(EngineObject? obj, string? childPath, string? str) where T : Text
    {
        var label = TargetComponent<T>(obj, childPath);
        // Only a non-empty text enables the label; an empty one leaves Enabled as it is, unlike
        // ApplyText.
        if (label != null && !string.IsNullOrEmpty(str)) label.Enabled = true;
        return label;
    }

    /// <summary>Also for labels with inline images or links.</summary>
    public static void SetInLineText(EngineObject? obj, string? childPath, string? str)
    {
        // The label's type decides where the text goes: sourcesText for the two rich types, tried
        // in this order, and plain SetText for the rest. An empty text hides only a label that
        // reaches SetText; a rich one is just emptied.
        if (RichLabel<TextInLineImage>(obj, childPath, str) is { } rich) rich.sourcesText = str ?? "";
        else if (RichLabel<ChatInlineText>(obj, childPath, str) is { } chat) chat.sourcesText = str ?? "";
        else SetText(obj, childPath, str);
    }

    /// <summary>Also for labels with a default gradient.</summary>
    public static void SetPCInLineText(EngineObject? obj, string? childPath, string? str)
    {
        // This type has to be tried first, because its text goes to PC_sourcesText, which
        // SetInLineText doesn't write.
        if (RichLabel<PC_GradientImageText>(obj, childPath, str) is { } graded) graded.PC_sourcesText = str ?? "";
        else SetInLineText(obj, childPath, str);
    }

    /// <summary>The preferred height of the whole text.</summary>
    public static float GetTextContentHeight(EngineObject? obj, string? childPath = "")
    {
        var text = TargetComponent<Text>(obj, childPath);
        return text == null ? 0 : text.PreferredHeight;
    }

    /// <param name="value">0 to 8, row by row from the upper left.</param>
    public static void SetTextAlignment(Text? text, int value)
    {
        // The number is cast without a range check, so callers must keep to 0 to 8. For example, 5
        // is the second row's third place, the middle right.
        if (text != null) text.Anchor = (TextAnchor)value;
    }

    public static void SetChatInlineTextAlignment(ChatInlineText? text, int value) => SetTextAlignment(text, value);

    /// <summary>
    /// A string that can't be parsed paints the label white, because StringToColor falls back to
    /// white rather than reporting a failure.
    /// </summary>
    public static void SetTextColorBy16(EngineObject? obj, string? childPath, string colorString) =>
        ApplyColor(TargetComponent<Text>(obj, childPath), StringToColor(colorString));

    public static void SetTextColorByString(EngineObject? obj, string color) => SetTextColorBy16(obj, "", color);

    public static Color GetTextColor(EngineObject? obj)
    {
        var text = TargetComponent<Text>(obj);
        // White also stands for "no label", so a caller can't tell the two apart by the result.
        return text == null ? Color.White : text.Color;
    }

    public static void SetTextColor(EngineObject? obj, Color color) => ApplyColor(TargetComponent<Text>(obj), color);
    public static void SetTextColor(Transform? transform, string? childPath, Color color) =>
        ApplyColor(TargetComponent<Text>(transform, childPath), color);
    public static void SetTextColor(Button? button, string? childPath, Color color) => ApplyColor(TargetComponent<Text>(button, childPath), color);

    private static void ApplyColor(Graphic? graphic, Color color)
    {
        if (graphic != null) graphic.Color = color;
    }

    public static Color GetTextEffectColor(Text? text)
    {
        // The effect is a Shadow on the label's own object. It is only looked up here, not added,
        // so a label without one gives white.
        var effect = text == null ? null : text.GameObject.Get<Shadow>();
        return effect == null ? Color.White : effect.Color;
    }

    public static void SetTextEffectColor(Text? text, Color color)
    {
        var effect = text == null ? null : text.GameObject.Get<Shadow>();
        if (effect != null) effect.Color = color;
    }

    /// <summary>Colours as indices of the palettes; 0 keeps the current colour.</summary>
    public static void SetTextAndOutlineColor(Text? text, int outlineColorIndex, int colorIndex)
    {
        // Each index is checked on its own, so one colour can change while the other stays. With a
        // palette of 5 entries, 1 to 4 apply; 0, negative numbers and 5 are ignored, and entry 0
        // is never read.
        if (outlineColorIndex >= 1 && outlineColorIndex < LuaCallCSConfig.OutlineColor.Length)
            SetTextEffectColor(text, LuaCallCSConfig.OutlineColor[outlineColorIndex]);
        if (colorIndex >= 1 && colorIndex < LuaCallCSConfig.TextColor.Length)
            ApplyColor(text, LuaCallCSConfig.TextColor[colorIndex]);
    }

    /// <summary>
    /// GetText is called with its default active state, so this also activates the label's object.
    /// </summary>
    public static void SetTextAndOutlineColor(EngineObject? obj, string? childPath, int outlineColorIndex, int colorIndex) =>
        SetTextAndOutlineColor(GetText(obj, childPath), outlineColorIndex, colorIndex);

    /// <param name="style">1 brown, 2 white.</param>
    public static void SetTextStyleType(EngineObject? obj, int style)
    {
        // Any other style leaves the colour alone. The brown is given as bytes and divided by 255
        // because Color takes parts from 0 to 1.
        if (style is 1 or 2) SetTextColor(obj, style == 2 ? Color.White : new Color(112 / 255f, 51 / 255f, 24 / 255f));
    }

    public static void SetTextGradientColor(EngineObject? obj, Color topColor, Color bottomColor)
    {
        var gradient = TargetComponent<TextGradient>(obj);
        if (gradient != null) (gradient.topColor, gradient.bottomColor) = (topColor, bottomColor);
    }

    public static void SetTextGradientShadowColor(EngineObject? obj, string topColor, string bottomColor) =>
        SetTextGradientShadowColor(obj, StringToColor(topColor), StringToColor(bottomColor));

    public static void SetTextGradientShadowColor(EngineObject? obj, Color topColor, Color bottomColor)
    {
        var shadow = TargetComponent<TextGradientShadow>(obj);
        if (shadow != null) (shadow.topColor, shadow.bottomColor) = (topColor, bottomColor);
    }

    /// <summary>The same, but adds a shadow if there is none.</summary>
    public static void TrySetTextGradientShadowColor(EngineObject? obj, Color topColor, Color bottomColor)
    {
        var go = GetGameObjectType(obj);
        if (go == null) return;
        // The component must exist before the next call, which does nothing without one.
        go.GetOrAdd<TextGradientShadow>();
        SetTextGradientShadowColor(go, topColor, bottomColor);
    }

    public static Sprite? GetTitleSprite(string spriteName) => SpriteLoader.GetTitleSprite(spriteName);

    public static void SetTitleSpritePath(EngineObject? obj, string spriteName, bool setNativeSize = false, string nameStr = "",
        string outlineColor = "")
    {
        var image = TargetComponent<Image>(obj);
        // Without an image the name isn't written either, even if the object has a "Text" child.
        if (image == null) return;
        image.Sprite = GetTitleSprite(spriteName);
        SetTitleTextName(image, nameStr, outlineColor);
        // This comes after the sprite is assigned because the native size is taken from the
        // current sprite.
        if (setNativeSize) image.SetNativeSize();
    }

    public static void SetTitleSprite(EngineObject? obj, string childPath, string spriteName, string nameStr = "", string outlineColor = "") =>
        SetTitleSpritePath(Target(obj, childPath), spriteName, false, nameStr, outlineColor);

    /// <summary>Sets the name on a title's badge. Its colours are "text|outline" for promotions and "top|bottom|height" for others.</summary>
    /// <returns>How far the label was raised.</returns>
    public static float SetTitleTextName(Image? image, string nameStr, string outlineColor)
    {
        // The number of parts selects the format later on: 2 for promotions, 3 for others. An
        // empty string gives no parts, so it matches neither.
        var colours = string.IsNullOrEmpty(outlineColor) ? [] : outlineColor.Split('|');
        var raise = 0f;
        if (nameStr?.StartsWith("TitlePromotion", StringComparison.Ordinal) == true)
            WritePromotion(image, GetStringByName(nameStr), colours);
        else
        {
            // An empty name keeps the words already on the badge, while the colours and the height
            // below still apply.
            if (!string.IsNullOrEmpty(nameStr)) SetTextStringName(image, "Text", nameStr);
            if (colours.Length == 3)
            {
                // GetText also activates the label. The shadow is added if needed, so a badge
                // without one still gets its two colours.
                TrySetTextGradientShadowColor(GetText(image, "Text"), StringToColor(colours[0]), StringToColor(colours[1]));
                // "#FF0000|#0000FF|12.5" gives a raise of 12.5. The invariant culture keeps the
                // point a decimal separator on every device; a height that can't be parsed gives
                // 0.
                _ = float.TryParse(colours[2], CultureInfo.InvariantCulture, out raise);
            }
        }
        // Raise is called for 0 too, so a badge that is reused for a title without a height
        // returns to its original position.
        if (TargetComponent<Text>(image, "Text") is { } label) Raise(label, raise);
        return raise;
    }

    /// <summary>
    /// Without colours the name is written in plain brackets, and with two it gets a colour tag and
    /// an outline. Any other number of colours leaves the label unchanged.
    /// </summary>
    private static void WritePromotion(Image? image, string name, string[] colours)
    {
        if (colours.Length == 0) SetText(image, "Text", $"[{name}]");
        if (colours.Length != 2) return;
        // The colour is put in a tag around the words, so red gives
        // "<color=#FF0000FF>[name]</color>" and the label's own Color isn't changed.
        SetText(image, "Text", $"<color=#{Digits(StringToColor(colours[0]))}>[{name}]</color>");
        var label = GetText(image, "Text");
        if (label != null) label.GameObject.GetOrAdd<Outline>().Color = StringToColor(colours[1]);
    }

    /// <summary>
    /// Two upper-case hex digits per channel with alpha last, without "#": 255, 128, 0, 255 gives
    /// "FF8000FF".
    /// </summary>
    internal static string Digits(Color32 color) => $"{color.r:X2}{color.g:X2}{color.b:X2}{color.a:X2}";

    // Always relative to the original position, so that repeated calls don't add up.
    private static void Raise(Text label, float by)
    {
        var panel = label.GameObject.GetInParent<UIScene>(true);
        // Without a panel there is nowhere to keep the original height, so the label isn't moved.
        if (panel == null) return;
        if (!panel.ContainsTitleText(label, out var y))
        {
            // A label that was never raised is already in place, so nothing needs recording.
            if (by == 0) return;
            // The height is recorded before the first move. From y = 10, a raise of 12 gives 22,
            // the same raise again still gives 22, and a raise of 0 goes back to 10.
            panel.AddTitleTextPosYDict(label, y = label.Transform.LocalPosition.y);
        }
        SetLocalPosY(label, y + by);
    }
}
