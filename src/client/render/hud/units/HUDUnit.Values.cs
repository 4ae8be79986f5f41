/*
 * Default setters of a unit, which store and draw nothing and just test their arguments. The
 * element must share a flag with the unit's own, and a picture, where one is passed, must not be
 * null. An override either calls its base method first, as HUDUnitBar does, or repeats the test
 * with Takes or HasElement before it touches its images. A unit therefore also answers true for a
 * value of its element that it has no override to show.
 */
using Mirad;
using VeRazov;
using ZuzOzidi;

namespace HUD.NHUD;

// Each method returns whether the unit accepts the value. Derived classes that can show it continue from there.
public abstract partial class HUDUnit
{
    /// <summary>
    /// Both ends count, so 0 and 1 pass, while 1.01, -0.1 and NaN are refused.
    /// </summary>
    public virtual bool SetFloat(float value, eHUDElementType element) => value is >= 0 and <= 1 && HasElement(element);
    public virtual bool SetInt(int value, eHUDElementType element) => HasElement(element);

    public virtual bool SetString(string text, eHUDElementType element) => HasElement(element);
    public virtual bool SetString(string text, Color color, eHUDElementType element) => HasElement(element);
    public virtual bool SetString(string text, Color color, bool outline, eHUDElementType element) => HasElement(element);
    public virtual bool SetStringWithScale(string text, Color color, eHUDElementType element, float scale) => HasElement(element);
    public virtual bool SetDynamicType(DynamicHUDType type, string text, Color color, eHUDElementType element) => HasElement(element);

    public virtual bool SetStringWithGradientColorAndScale(string text, Color32 top, Color32 bottom, eHUDElementType element, float scale) =>
        HasElement(element);

    /// <summary>
    /// There is no element parameter, so the test is against CombatUI itself.
    /// </summary>
    public virtual bool SetString(Character target, Character user, string text, eHUDCombatType type, eHUDCombatUIType kind) =>
        HasElement(eHUDElementType.CombatUI);

    public virtual bool SetTexture(Texture? texture, eHUDElementType element) => Takes(texture, element);
    public virtual bool SetSprite(Sprite? sprite, eHUDElementType element) => Takes(sprite, element);
    public virtual bool SetSpriteWithScale(Sprite? sprite, eHUDElementType element, float scale) => Takes(sprite, element);
    public virtual bool SetSpriteWithText(Sprite? sprite, string text, eHUDElementType element) => Takes(sprite, element);

    public virtual bool SetSpriteWithMaterialParam(Sprite? sprite, int effectType, eHUDElementType element, string name, string outlineColor) =>
        Takes(sprite, element);

    public virtual bool SetSpriteWithTextAndGradientColor(Sprite? sprite, string text, Color32 top, Color32 bottom, eHUDElementType element) =>
        Takes(sprite, element) && text != "";

    /// <summary>
    /// Both sprites are required; one alone is refused.
    /// </summary>
    public virtual bool SetSprites(Sprite? first, Sprite? second, eHUDElementType element) => Takes(first, element) && second != null;

    /// <summary>
    /// A refusal here doesn't invoke the callback.
    /// </summary>
    public virtual bool SetVFX(VFXBase? effect, float seconds, eHUDElementType element, Action? ended) =>
        effect != null && seconds > 0 && HasElement(element);

    protected bool Takes(EngineObject? picture, eHUDElementType element) => picture != null && HasElement(element);
}
