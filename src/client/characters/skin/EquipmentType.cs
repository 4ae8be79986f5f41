namespace Mirad;

/// <summary>The models that a character's skin holds.</summary>
public enum EquipmentType
{
    /// <summary>The body.</summary>
    Clothing = 0,
    Weapon = 1, Offhand = 2, Wing = 3, Mount = 4, EquipCount = 5,
}
