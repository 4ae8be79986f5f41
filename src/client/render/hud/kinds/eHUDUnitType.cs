namespace HUD.NHUD;

/// <summary>The units of displays. The values differ from those of <see cref="eHUDElementType"/>.</summary>
[Flags]
public enum eHUDUnitType
{
    Undefine = 0, Level = 1, Bar = 2, LBar = 4, Name = 8, Dynamic = 16, Title = 32, AchiTitle = 64, Faction = 128, Vip = 256, CombatUI = 512,
    HUDUnitRoot = 1024, Honour = 2048, NameEx = 4096, Buff = 8192, CampMarked = 16384, Emoji = 32768, SpecName = 65536, DropOwn = 131072,
    PetStar = 262144, HolyShield = 524288,

    /// <summary>How many kinds there are; no bit.</summary>
    Num = 20,
}
