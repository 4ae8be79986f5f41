namespace HUD.NHUD;

/// <summary>What a host can show over its head.</summary>
[Flags]
public enum eHUDElementType
{
    Undefine = 0, MarkA = 1, MarkB = 2, HP = 4, LHP = 8, MP = 16, AP = 32, Level = 64, Name = 128, Dynamic = 256, AchiTitle = 512, Faction = 1024,
    Title = 2048, CombatUI = 4096, Honour = 8192, VIP = 16384, Buff = 32768, CampMarked = 65536, Emoji = 131072, DropOwn = 262144, PetStar = 524288,
    HolyShield = 1048576,
}
