/*
 * Wraps one cloned number with its text, its follower sign and its animation. Borrow sets the kind
 * of hit and registers the animation, and Repay stops and hides it but keeps the object for reuse.
 * Clear goes further and destroys units that aren't permanent.
 */
using Common;
using Mirad;

namespace HUD.NHUD;

/// <summary>A number or word that rises and fades.</summary>
public sealed class sCombatUnitSaved
{
    private readonly GameObject combatUI;
    private readonly List<sCombatUnitSaved> host;
    private readonly Image? specType;

    // Created in advance, and never destroyed.
    private readonly bool permanent;

    public sCombatUnitSaved(GameObject floater, List<sCombatUnitSaved> host, bool permanent)
    {
        (combatUI, this.host, this.permanent) = (floater, host, permanent);
        floater.SetActive(true);
        text = floater.Get<Text>() ?? throw new InvalidDataException($"The template \"{floater.Name}\" of numbers over heads has no text.");
        text.Tint = Color.Clear;
        specType = floater.Transform.Find("Image")?.GameObject.Get<Image>();
        curveAnim = new HUDCurveAnim(text, specType);
        // Hides the template's sign until a follower's hit needs it.
        Mark(null);
    }

    public Text text { get; }
    public HUDCurveAnim curveAnim { get; }
    public bool isBeBorrow { get; private set; }

    public void Borrow(eHUDCombatType combatType, eHUDCombatUIType combatUIType)
    {
        (curveAnim.mCombatType, curveAnim.mUIType) = (combatType, combatUIType);
        HUDAnimObjectManager.Instance.AddObject(curveAnim);
        isBeBorrow = true;
    }

    public void Repay()
    {
        curveAnim.Over();
        Mark(null);
        isBeBorrow = false;
        HUDAnimObjectManager.Instance.RemoveObject(curveAnim);
    }

    public void Clear()
    {
        Repay();
        if (permanent) return;
        // Changes the pool's own list, so a caller that loops over it has to run backwards.
        host.Remove(this);
        KivoUtils.DestroyObject(combatUI);
    }

    /// <summary>Shows which follower has hit; null for none.</summary>
    public void Mark(string? sprite)
    {
        if (specType == null) return;
        // The sign stays invisible until the next Fade gives it the text's tint.
        specType.Tint = Color.Clear;
        curveAnim.IsMarked = sprite != null;
        if (sprite == null) return;
        SpriteLoader.SetSprite(specType, sprite);
        // Puts the sign at the left edge of centred text: a width of 80 gives x = -40. The text
        // has to be set before.
        specType.RectTransform.LocalPosition = new Vector3(-text.PreferredWidth / 2, 0, 0);
    }
}
