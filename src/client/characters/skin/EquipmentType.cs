namespace Mirad;

/// <summary>The slots of a character's skin.</summary>
public enum EquipmentType
{
    /// <summary>The body.</summary>
    Clothing = 0,
    Weapon = 1, Offhand = 2, Wing = 3, Mount = 4, EquipCount = 5,
}
