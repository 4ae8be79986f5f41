namespace Mirad;

/// <summary>The values of the column ItemType in the item table.</summary>
public static class CItemType
{
    public const sbyte MisstionItem = 1, BagItem = 2, HeroCard = 3, HeroFragment = 4, Equipment = 5, EquipmentFragment = 6, WarSpirit = 7;
    public const sbyte Artifacts = 8, Device = 9, Ansab = 10, AnsabFragment = 11, Fashion = 12, Gem = 13, wing = 17, Ornament = 42;
}
