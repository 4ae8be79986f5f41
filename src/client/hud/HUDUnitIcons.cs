/*
 * Shows the pictures of a display, each in image0 of its unit. HUDUnitIcon sizes the image to its
 * sprite unless a subclass keeps the size. By default an icon stands on the left of the unit
 * before it, and its LocalLeftPos tells the next one where to go. HUDObject stacks the units after
 * the sprite is set, so the new width counts.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>A small picture.</summary>
public abstract class HUDUnitIcon(eHUDUnitType type, eHUDElementType element, eHUDUnitLocationType place = eHUDUnitLocationType.OnLeftOfLast)
    : HUDUnit(type, element, place)
{
    private const float Gap = 2;

    /// <summary>
    /// Icons chain leftwards: one at x -56 that is 20 wide puts the next at -78, as the gap is
    /// taken off too.
    /// </summary>
    public override Vector3 LocalLeftPos => new(UnitOffset.x - (Place.OrNull()?.Rect.Width ?? 0) - Gap, UnitOffset.y, 0);

    protected Image? Picture => hudUnitSaved?.image0;

    public override void SetSprite(Sprite sprite)
    {
        if (Picture.OrNull() is not { } image) return;
        image.Sprite = sprite;
        image.SetNativeSize();
    }
}

public sealed class HUDUnitVIP() : HUDUnitIcon(eHUDUnitType.Vip, eHUDElementType.VIP);

public sealed class HUDUnitHonour() : HUDUnitIcon(eHUDUnitType.Honour, eHUDElementType.Honour);

public sealed class HUDUnitPetStar() : HUDUnitIcon(eHUDUnitType.PetStar, eHUDElementType.PetStar);

/// <summary>Keeps the size of its template: the pictures of buffs are larger.</summary>
public sealed class HUDUnitBuff() : HUDUnitIcon(eHUDUnitType.Buff, eHUDElementType.Buff)
{
    public override void SetSprite(Sprite sprite)
    {
        if (Picture.OrNull() is { } image) image.Sprite = sprite;
    }
}

public sealed class HUDUnitDropOwn() : HUDUnitIcon(eHUDUnitType.DropOwn, eHUDElementType.DropOwn, eHUDUnitLocationType.Strict);

/// <summary>Whose side a player is on: beside its bar, or above it where there are no names.</summary>
public sealed class HUDUnitCampMarked() : HUDUnitIcon(eHUDUnitType.CampMarked, eHUDElementType.CampMarked, eHUDUnitLocationType.Strict)
{
    public override void SetLocationType(eHUDUnitLocationType type)
    {
        base.SetLocationType(type);
        // On the left its right edge is held at the offset, half way up; otherwise the middle of
        // its lower edge is.
        if (Place.OrNull() is { } place) place.Pivot = type == eHUDUnitLocationType.OnLeftOfLast ? new Vector2(1, 0.5f) : new Vector2(0.5f, 0);
    }
}

/// <summary>A level with its picture.</summary>
public sealed class HUDUnitLevel : HUDUnitIcon
{
    public HUDUnitLevel(Sprite? icon) : base(eHUDUnitType.Level, eHUDElementType.Level)
    {
        if (icon != null && Picture.OrNull() is { } image) image.Sprite = icon;
    }

    public override void SetInt(int value)
    {
        // A level of 0 or less clears the text but leaves the picture.
        if (hudUnitSaved?.text is { } text) text.Value = value > 0 ? value.ToString() : "";
    }
}

/// <summary>The title that a player has won, with its name on it.</summary>
public sealed class HUDUnitAchiTitle() : HUDUnitIcon(eHUDUnitType.AchiTitle, eHUDElementType.AchiTitle, eHUDUnitLocationType.Strict)
{
    private int effectType;

    public override void SetSpriteWithMaterialParam(Sprite sprite, int effectType, string name, string outlineColor)
    {
        SetSprite(sprite);
        if (Picture.OrNull() is not { } image) return;
        LuaCallCS.SetTitleTextName(image, name, outlineColor);
        // The old effect is given back first, while the field still holds its type; setting the
        // field earlier would make OnRepay judge by the new one.
        OnRepay();
        this.effectType = effectType;
        if (effectType > 0) image.Material = MaterialManager.Instance.GetUISpriteEffect(image, effectType);
    }

    protected override void OnRepay()
    {
        // 0 means that no effect is held, so a second call frees nothing.
        if (effectType <= 0 || Picture.OrNull() is not { } image) return;
        MaterialManager.Instance.FreeUISpriteEffect(image);
        image.Material = null;
        effectType = 0;
    }
}
