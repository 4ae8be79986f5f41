/*
 * The base of all pieces that make up a display over a head. Create picks the class for a unit
 * type, and the constructor borrows the matching piece from the warehouse. Data arrives through
 * the Set methods, of which a unit overrides those that it can show. SetLocation then moves the
 * piece with its host's head, adding UnitOffset, and decides whether it is seen. RepayHUDUnit ends
 * its life by giving the piece back.
 */
using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>One piece of a display. Its place counts from the host's head, in canvas units.</summary>
public abstract class HUDUnit(eHUDUnitType type, eHUDElementType elements, eHUDUnitLocationType place = eHUDUnitLocationType.Strict)
{
    /// <summary>Null for what draws nothing by itself.</summary>
    protected readonly sHUDUnitSaved? hudUnitSaved = HUDWarehouse.Instance.BorrowHUDUnit(type);

    /// <summary>
    /// What the owner wants. Whether the piece is really shown also depends on its host being on
    /// the screen, which SetLocation checks.
    /// </summary>
    private bool unitVisible = true;

    public eHUDUnitType UnitType => type;

    /// <summary>What it shows.</summary>
    public eHUDElementType Elements => elements;

    /// <summary>
    /// Only stored here; the constructor argument is the starting value, and subclasses may react
    /// to a change.
    /// </summary>
    public eHUDUnitLocationType LocationType { get; private set; } = place;

    /// <summary>
    /// Added to the host's place at each SetLocation, so a new offset shows from the next call on.
    /// </summary>
    public Vector3 UnitOffset { get; private set; }

    /// <summary>Of its row.</summary>
    public float Height => RowHeight * HUDDefine.UnitHeightScale;

    /// <summary>Where the next unit goes that stands on the left of this one.</summary>
    public virtual Vector3 LocalLeftPos => UnitOffset;

    protected RectTransform? Place => hudUnitSaved?.unitRect;
    /// <summary>
    /// 0 without a piece, so such a unit takes up no height.
    /// </summary>
    protected virtual float RowHeight => Place.OrNull()?.Rect.Height ?? 0;

    /// <summary>
    /// Only the level and the two health bars take something from the scheme. Null for a type
    /// without a class here; a new type needs an arm in this switch to be made at all.
    /// </summary>
    public static HUDUnit? Create(eHUDUnitType type, HUDScheme scheme) => type switch
    {
        eHUDUnitType.Level => new HUDUnitLevel(scheme.icon),
        eHUDUnitType.Bar => new HUDUnitHp(scheme.bar),
        eHUDUnitType.LBar => new HUDUnitLHp(scheme.bar),
        eHUDUnitType.HolyShield => new HUDUnitHolyShield(),
        eHUDUnitType.Name => new HUDUnitName(),
        eHUDUnitType.NameEx => new HUDUnitNameEx(),
        eHUDUnitType.SpecName => new HUDUnitSpecName(),
        eHUDUnitType.Title => new HUDUnitTitle(),
        eHUDUnitType.Faction => new HUDUnitFaction(),
        eHUDUnitType.Dynamic => new HUDUnitDynamic(),
        eHUDUnitType.AchiTitle => new HUDUnitAchiTitle(),
        eHUDUnitType.Vip => new HUDUnitVIP(),
        eHUDUnitType.Honour => new HUDUnitHonour(),
        eHUDUnitType.Buff => new HUDUnitBuff(),
        eHUDUnitType.CampMarked => new HUDUnitCampMarked(),
        eHUDUnitType.DropOwn => new HUDUnitDropOwn(),
        eHUDUnitType.PetStar => new HUDUnitPetStar(),
        eHUDUnitType.Emoji => new HUDUnitEmoji(),
        eHUDUnitType.CombatUI => new HUDUnitCombatUI(),
        _ => null,
    };

    /// <summary>
    /// This and the setters below do nothing by default, so a caller may offer any value to any
    /// unit without knowing its class.
    /// </summary>
    public virtual void SetString(string text, Color color) { }
    public virtual void SetString(Character target, Character user, string text, eHUDCombatType type, eHUDCombatUIType kind) { }
    public virtual void SetStringWithGradientColorAndScale(string text, Color32 top, Color32 bottom, float scale) { }
    public virtual void SetSprite(Sprite sprite) { }
    /// <summary>
    /// A unit that doesn't override this still shows the picture, without effect and name.
    /// </summary>
    public virtual void SetSpriteWithMaterialParam(Sprite sprite, int effectType, string name, string outlineColor) => SetSprite(sprite);
    public virtual void SetDynamicType(DynamicHUDType type, string text, Color color) { }
    public virtual void SetVFX(VFXBase effect, float seconds, Action? ended) { }
    public virtual void SetInt(int value) { }

    /// <param name="value">0 to 1.</param>
    public virtual void SetFloat(float value) { }

    /// <summary>
    /// Hiding works at once, while showing only allows it: the piece comes back with the next
    /// SetLocation, which knows whether its place is on the screen.
    /// </summary>
    public virtual void SetVisible(bool visible)
    {
        unitVisible = visible;
        if (!visible) Park();
    }

    /// <summary>Takes it off the screen until it is moved again.</summary>
    public virtual void Park()
    {
        if (hudUnitSaved != null) hudUnitSaved.Shown = false;
    }

    /// <param name="location">The host's head on the canvas.</param>
    public virtual void SetLocation(Vector3 location)
    {
        if (hudUnitSaved == null) return;
        // The head decides, not the piece: the test uses location without UnitOffset, so the units
        // of one host vanish together.
        var shown = unitVisible && HUDTool.IsOnScreen(location);
        hudUnitSaved.Shown = shown;
        // A hidden piece isn't moved; it gets its place when it is shown again.
        if (shown) hudUnitSaved.unitRect.LocalPosition = location + UnitOffset;
    }

    public void SetOffset(Vector3 offset) => UnitOffset = offset;

    public virtual void SetLocationType(eHUDUnitLocationType type) => LocationType = type;

    public virtual void UpdateHUDUnit(float deltaTime) { }

    /// <summary>
    /// The field still points at the piece afterwards, so a unit must not be used once it is
    /// repaid.
    /// </summary>
    public void RepayHUDUnit()
    {
        // Runs before the piece goes back, so that a subclass can still clean up what it put on
        // it.
        OnRepay();
        hudUnitSaved?.Repay();
    }

    /// <summary>
    /// For what a subclass must undo on the piece before somebody else borrows it.
    /// </summary>
    protected virtual void OnRepay() { }
}
