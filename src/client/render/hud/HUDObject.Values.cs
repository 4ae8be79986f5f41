/*
 * Fills the units of a display with texts, images, effects and numbers. Most setters go through
 * Offer, which finds the unit, records in _empty whether it has a value and shows it. The unit's
 * own setter then takes the value, and Restack lays out the rows again if that returns true. A
 * unit is visible only while its bit is clear in both _empty and hudHideUnitTypes. SetInt,
 * SetFloat and the flying combat texts bypass Offer and leave visibility as it is.
 */
using Mirad;
using VeRazov;
using ZuzOzidi;

namespace HUD.NHUD;

// A value goes to the first unit that accepts its element. Without a value the unit is hidden, and the rows above move down.
public sealed partial class HUDObject
{
    public void SetString(string? text, eHUDElementType element) =>
        Restack(Offer(element, !string.IsNullOrEmpty(text))?.SetString(text!, element));

    public void SetString(string? text, Color color, eHUDElementType element) =>
        Restack(Offer(element, !string.IsNullOrEmpty(text))?.SetString(text!, color, element));

    public void SetString(string? text, Color color, bool outline, eHUDElementType element) =>
        Restack(Offer(element, !string.IsNullOrEmpty(text))?.SetString(text!, color, outline, element));

    /// <summary>
    /// Tests for null alone, so an empty text counts as a value here and the unit keeps its row,
    /// unlike in SetString.
    /// </summary>
    public void SetStringWithScale(string? text, Color color, eHUDElementType element, float scale) =>
        Restack(Offer(element, text != null)?.SetStringWithScale(text!, color, element, scale));

    public void SetStringWithGradientColorAndScale(string? text, Color32 top, Color32 bottom, eHUDElementType element, float scale) =>
        Restack(Offer(element, text != null)?.SetStringWithGradientColorAndScale(text!, top, bottom, element, scale));

    public void SetSprite(Sprite? sprite, eHUDElementType element) => Restack(Offer(element, sprite != null)?.SetSprite(sprite, element));

    public void SetSpriteWithScale(Sprite? sprite, eHUDElementType element, float scale) =>
        Restack(Offer(element, sprite != null)?.SetSpriteWithScale(sprite, element, scale));

    public void SetSpriteWithText(Sprite? sprite, string text, eHUDElementType element) =>
        Restack(Offer(element, sprite != null)?.SetSpriteWithText(sprite, text, element));

    public void SetSpriteWithTextAndGradientColor(Sprite? sprite, string text, Color32 top, Color32 bottom, eHUDElementType element) =>
        Restack(Offer(element, sprite != null)?.SetSpriteWithTextAndGradientColor(sprite, text, top, bottom, element));

    public void SetSpriteWithMaterialParam(Sprite? sprite, int effectType, eHUDElementType element, string name, string outlineColor) =>
        Restack(Offer(element, sprite != null)?.SetSpriteWithMaterialParam(sprite, effectType, element, name, outlineColor));

    public void SetTexture(Texture? texture, eHUDElementType element) => Restack(Offer(element, texture != null)?.SetTexture(texture, element));

    public void SetDynamicType(DynamicHUDType type, string? text, Color color, eHUDElementType element) =>
        Restack(Offer(element, !string.IsNullOrEmpty(text))?.SetDynamicType(type, text!, color, element));

    public void SetVFX(VFXBase? effect, float seconds, eHUDElementType element, Action? ended)
    {
        // Offer comes first so that a null effect still hides the unit; the method then ends
        // without calling back. If a unit takes the effect, the callback goes with it.
        if (Offer(element, effect != null)?.SetVFX(effect, seconds, element, ended) == true || effect == null) return;
        // Emojis are only shown on some maps.
        HUDResManager.RemoveVfx(effect);
        // No unit will report the end of a refused effect, so the callback runs at once.
        ended?.Invoke();
    }

    /// <summary>
    /// Doesn't show a hidden unit or move rows; for a bar, SetPresent does that.
    /// </summary>
    public void SetInt(int value, eHUDElementType element) => Find(element)?.SetInt(value, element);

    public void SetFloat(float value, eHUDElementType element) => Find(element)?.SetFloat(value, element);

    /// <summary>For a bar that not every host has.</summary>
    public void SetPresent(bool isPresent, eHUDElementType element) => Offer(element, isPresent);

    public void SetLocationType(eHUDUnitLocationType type, eHUDElementType element)
    {
        if (Find(element) is not { } unit) return;
        unit.SetLocationType(type);
        ReComputeLocation();
    }

    /// <summary>A number or word flies up.</summary>
    public void SetString(Character target, Character user, string text, eHUDCombatType type, eHUDCombatUIType kind)
    {
        // Uses Find because Offer would call EnableHUDKivoType, and the first hit would end the
        // mode in which only numbers are shown.
        if (text.Length > 0) Find(eHUDElementType.CombatUI)?.SetString(target, user, text, type, kind);
    }

    /// <summary>Shows or hides the unit of an element.</summary>
    /// <returns>The unit, if it gets a value.</returns>
    private HUDUnit? Offer(eHUDElementType element, bool hasValue)
    {
        if (Find(element) is not { } unit) return null;
        var before = _empty;
        // At first _empty holds Honour and Emoji, 2048 + 32768 = 34816. A value for Honour leaves
        // 32768; removing it restores 34816.
        _empty = hasValue ? _empty & ~unit.UnitType : _empty | unit.UnitType;
        if (_empty != before) ReComputeLocation();
        // A value also shows a unit that was hidden on purpose, and ends the numbers-only mode. A
        // missing value does neither.
        if (hasValue) EnableHUDKivoType(unit.UnitType, true);
        return hasValue ? unit : null;
    }

    private void Restack(bool? taken)
    {
        // Offer has laid out the rows with the unit's previous content, so a new size needs a
        // second pass. Null means that no unit was given the value.
        if (taken == true) ReComputeLocation();
    }

    private HUDUnit? Find(eHUDElementType element)
    {
        // The order is that of the scheme's units, so if two accept the same element, the later
        // one isn't reached.
        foreach (var unit in hudHUDUnitList)
        {
            if (unit.HasElement(element)) return unit;
        }
        return null;
    }
}
