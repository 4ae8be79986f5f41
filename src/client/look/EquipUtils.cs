using VeRazov;

namespace Mirad;

/// <summary>Which model a character shows for each piece of its equipment.</summary>
public static partial class EquipUtils
{
    public static EquipmentType GetPlayerWeaponEquimentType(Player player)
    {
        Unbuilt.Report();
        return EquipmentType.Weapon;
    }
}
