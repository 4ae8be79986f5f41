/*
 * Base of the pieces that make up a display. The constructor borrows a drawn piece from the
 * warehouse, and RepayHUDUnit gives it back after the derived class has released its own
 * resources. In between, values arrive through the setters, RefreshSelf recomputes the size,
 * SetOffset stores the place relative to the head, and SetLocation moves the piece and decides
 * whether it is drawn. A unit without a piece skips these steps, so members that use unitSelf or
 * hudUnitSaved test for null first.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>One piece of a display. Its position is relative to the host's head, in canvas units.</summary>
public abstract partial class HUDUnit : IRepayHUDUnit
{
    /// <summary>
    /// Shared by all units and read from the setup table once; a value of 0 or less means not read
    /// yet.
    /// </summary>
    private static float unitHeightScale = -1;

    protected readonly HUDObject hudObject;

    // Null for units that draw nothing themselves.
    protected readonly sHUDUnitSaved? hudUnitSaved;
    /// <summary>
    /// The borrowed piece's own transform, kept for short null tests.
    /// </summary>
    protected readonly RectTransform? unitSelf;

    protected float unitWidth, unitHeight;
    /// <summary>
    /// Both are relative to the head. unitLocationLeft is only as recent as the last call that
    /// computed it.
    /// </summary>
    protected Vector3 unitLocationLeft, unitOffset;

    private readonly eHUDUnitType hudUnitType;
    private readonly eHUDElementType hudElementType;
    private eHUDUnitLocationType unitLocationType;
    private string unitTypeName = "";
    private bool unitVisible = true;

    protected HUDUnit(HUDObject owner, eHUDUnitType type, eHUDElementType element, eHUDUnitLocationType place = eHUDUnitLocationType.Strict)
    {
        (hudObject, hudUnitType, hudElementType, unitLocationType) = (owner, type, element, place);
        // This has to come before Measure, which reads the size of the borrowed piece.
        hudUnitSaved = HUDWarehouse.Instance.BorrowHUDUnit(type);
        unitSelf = hudUnitSaved?.unitRect;
        Measure();
    }

    public eHUDUnitType UnitType => hudUnitType;
    public eHUDUnitLocationType LocationType => unitLocationType;
    public Transform? UnitRoot => unitSelf;
    public Vector3 UnitOffset => unitOffset;
    /// <summary>
    /// While the piece is hidden this is the last place it was drawn at, because SetLocation
    /// doesn't move hidden pieces.
    /// </summary>
    public Vector3 LocalPosition => unitSelf != null ? unitSelf.LocalPosition : Vector3.Zero;
    public float Width => unitWidth;

    /// <summary>The position of the next unit to its left.</summary>
    public Vector3 LocalLeftPos => unitLocationLeft;

    /// <summary>Of its row.</summary>
    public virtual float Height
    {
        get
        {
            // The setting is a percentage: with Param 120, a unit of height 50 reports 60. A
            // missing row or a Param of 0 or less gives a scale of 1, which keeps the measured
            // height.
            if (unitHeightScale <= 0)
                unitHeightScale = globalSetupData.Get("HUDNameSpacing") is { Param: > 0 } row ? row.Param / 100f : 1;
            return unitHeight * unitHeightScale;
        }
    }

    /// <summary>The prefix for the name of its object in the scene.</summary>
    public string Name
    {
        set
        {
            if (unitSelf == null) return;
            // The template's name is captured once, before the first renaming. For a piece called
            // NameUnit the suffix is "-NameUnit", so the value "A" gives "A-NameUnit", and a later
            // "B" gives "B-NameUnit" instead of a growing chain.
            if (unitTypeName == "") unitTypeName = "-" + unitSelf.Name;
            unitSelf.GameObject.Name = value + unitTypeName;
        }
    }

    protected bool IsVisible => unitVisible;

    /// <summary>
    /// Gives null for a type without a class here. A new unit type needs a case here, and also one
    /// in sHUDUnitTypeLib.Of if it has a template.
    /// </summary>
    public static HUDUnit? Create(eHUDUnitType type, HUDObject owner) => type switch
    {
        eHUDUnitType.Level => new HUDUnitLevel(owner),
        eHUDUnitType.Bar => new HUDUnitHp(owner),
        eHUDUnitType.LBar => new HUDUnitLHp(owner),
        eHUDUnitType.HolyShield => new HUDUnitHolyShield(owner),
        eHUDUnitType.Name => new HUDUnitName(owner),
        eHUDUnitType.NameEx => new HUDUnitNameEx(owner),
        eHUDUnitType.SpecName => new HUDUnitSpecName(owner),
        eHUDUnitType.Title => new HUDUnitTitle(owner),
        eHUDUnitType.Faction => new HUDUnitFaction(owner),
        eHUDUnitType.Dynamic => new HUDUnitDynamic(owner),
        eHUDUnitType.AchiTitle => new HUDUnitAchiTitle(owner),
        eHUDUnitType.Vip => new HUDUnitVIP(owner),
        eHUDUnitType.Honour => new HUDUnitHonour(owner),
        eHUDUnitType.Buff => new HUDUnitBuff(owner),
        eHUDUnitType.CampMarked => new HUDUnitCampMarked(owner),
        eHUDUnitType.DropOwn => new HUDUnitDropOwn(owner),
        eHUDUnitType.PetStar => new HUDUnitPetStar(owner),
        eHUDUnitType.Emoji => new HUDUnitEmoji(owner),
        eHUDUnitType.CombatUI => new HUDUnitCombatUI(owner),
        _ => null,
    };

    /// <summary>
    /// A flag test: one shared bit is enough, so a caller can pass several elements combined.
    /// </summary>
    public bool HasElement(eHUDElementType elements) => (hudElementType & elements) != 0;
    public bool HasType(eHUDElementType elements) => HasElement(elements);

    /// <summary>
    /// Hiding takes effect at once, but showing only sets the flag; the piece is drawn again at the
    /// next SetLocation.
    /// </summary>
    public virtual void SetVisible(bool visible)
    {
        unitVisible = visible;
        if (!visible) Park();
    }

    /// <summary>Moves it off the screen until its next update.</summary>
    public virtual void Park()
    {
        if (hudUnitSaved != null) hudUnitSaved.Shown = false;
    }

    /// <param name="location">The position of the host's head on the canvas.</param>
    public virtual void SetLocation(Vector3 location)
    {
        if (hudUnitSaved == null) return;
        // Only the head's position is tested, without the unit's offset, so the pieces that use
        // this method appear and vanish together at the screen's edge.
        var shown = unitVisible && HUDTool.IsOnScreen(location);
        hudUnitSaved.Shown = shown;
        if (shown) hudUnitSaved.unitRect.LocalPosition = location + unitOffset;
    }

    public virtual void SetOffset(Vector3 offset) => unitOffset = offset;

    public void SetDefaluttLocation()
    {
        // Places the piece at its bare offset, as if the head were at the canvas origin. The next
        // SetLocation that shows the piece overwrites this.
        if (unitSelf != null) unitSelf.LocalPosition = unitOffset;
    }

    public void SetMoveInHorizontal(float dx)
    {
        // Shifts the piece itself and leaves unitOffset alone, so the shift lasts only until
        // SetLocation places it again.
        if (unitSelf != null) unitSelf.LocalPosition += new Vector3(dx, 0, 0);
    }

    public virtual void SetLocationType(eHUDUnitLocationType type) => unitLocationType = type;

    /// <summary>Resets its object's name to that of the template.</summary>
    public void Reset()
    {
        // Cuts off the leading dash that the Name setter added. If the name was never set, there
        // is nothing to restore.
        if (unitSelf != null && unitTypeName != "") unitSelf.GameObject.Name = unitTypeName[1..];
    }

    /// <summary>Applies the scheme's colour.</summary>
    public virtual void RefrashOwerRes() { }

    public virtual void UpdateHUDUnit(float deltaTime) { }

    /// <summary>Recomputes its size and the position to its left.</summary>
    public virtual void RefreshSelf() { }

    public void RepayHUDUnit()
    {
        // The order matters: OnRepay still needs the piece, for example to restore its material,
        // and the name must be back before the warehouse gets the piece for its next user.
        OnRepay();
        Reset();
        HUDWarehouse.Instance.RepayHUDUnit(hudUnitType, unitSelf);
    }

    protected virtual void OnRepay() { }

    protected void Measure()
    {
        // Overwrites both fields, so a subclass that enlarges the height has to do so after this
        // call.
        if (unitSelf != null) (unitWidth, unitHeight) = (unitSelf.Rect.Width, unitSelf.Rect.Height);
    }

    /// <summary>The position of a unit on its left: this far from the centre, at half its height.</summary>
    protected void ReachLeft(float distance) => unitLocationLeft = new Vector3(-distance, unitHeight / 2 + unitOffset.y, 0);

    protected void SetScale(float scale)
    {
        if (unitSelf != null) unitSelf.LocalScale = new Vector3(scale, scale, scale);
    }

    /// <summary>
    /// The lookup uses the unit's whole element value as the key. It gives null if the scheme has
    /// no entry, or if the entry holds a texture or colour instead.
    /// </summary>
    protected Sprite? SchemeSprite() => hudObject.HUDElementRes.GetValueOrDefault(hudElementType)?.sprite;

    protected static void ShowAtOwnSize(Image image, Sprite? sprite)
    {
        image.Sprite = sprite;
        // This changes the rectangle, so a caller whose layout depends on the size has to call
        // Measure afterwards.
        image.SetNativeSize();
    }
}
