using Mirad;

namespace HUD.NHUD;

/// <summary>The large bar of players, bosses and cars. Its row leaves room for the image on its left.</summary>
public sealed class HUDUnitLHp : HUDUnitBar
{
    public HUDUnitLHp(HUDObject owner) : base(owner, eHUDUnitType.LBar, eHUDElementType.LHP)
    {
        var size = hudUnitSaved?.image0.OrNull()?.Sprite is { } sprite ? sprite.Rect.Size : new Vector2(unitWidth, unitHeight);
        unitLocationLeft = new Vector3(-size.x / 2, size.y / 2, 0);
        unitHeight *= 2;
    }
}
