namespace HUD.NHUD;

/// <summary>The host of a display: its relation to the player combined with its kind.</summary>
[Flags]
public enum eHUDHostType
{
    Undefine = 0, Self = 1, Friend = 2, Enemy = 4, Neutrality = 8, NPC = 16, Mutative = 16, Player = 32, Pet = 64, Monster = 128, MonsterElite = 256,
    MonsterBoss = 512, Trigger = 1024, Dungeon = 2048, RunTimeDungeon = 4096, Item = 8192, Money = 16384, ObjectInstance = 32768, Carrier = 65536,
    Teleport = 131072, Team = 262144,
}

/// <summary>What a host can show over its head.</summary>
[Flags]
public enum eHUDElementType
{
    Undefine = 0, MarkA = 1, MarkB = 2, HP = 4, LHP = 8, MP = 16, AP = 32, Level = 64, Name = 128, Dynamic = 256, AchiTitle = 512, Faction = 1024,
    Title = 2048, CombatUI = 4096, Honour = 8192, VIP = 16384, Buff = 32768, CampMarked = 65536, Emoji = 131072, DropOwn = 262144, PetStar = 524288,
    HolyShield = 1048576,
}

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

/// <summary>Where a unit is placed: in its own row, freely, or to the left of the previous one.</summary>
public enum eHUDUnitLocationType { Strict = 0, Free = 1, OnLeftOfLast = 2, OnRightOfLast = 3 }

/// <summary>The outcome of a hit, as far as the numbers over heads distinguish it.</summary>
public enum eHUDCombatType
{
    Default = 0, Knowing = 1, Excellent = 2, Dodge = 4, Crit = 8, Hit = 16, Parry = 32, Deadly = 64, Recover = 128, TurnTheBlade = 256, Immune = 512,
    PursueImmune = 1024, Miss = 2048, Blood = 4096, AbsolutMiss = 8192, DamageAbsorb = 16384, HolyShieldWithstand = 32768,
}

/// <summary>The kinds of attacker and target.</summary>
public enum eHUDCombatUIType
{
    UnDefine = 0, PlayerDamage = 1, HeroDamage = 2, HalidomDamage = 3, FriendMonsterDamage = 4, CritDamage = 5, DeadlyDamage = 6, KnowingDamage = 7,
    ExcellentDamage = 8, BloodDamage = 9, ShieldAbsorb = 10, Hurt = 11, PlayerHurt = 12, FriendMonsterHurt = 13, Recover = 14,
}

/// <summary>The activity shown in a player's status line.</summary>
public enum DynamicHUDType { Undefine = 0, AutoDungeon = 1 }

public enum eHUDSysState { Undefine = 0, NormalMode = 1, StroyMove = 2, ReforceCameraMode = 3 }
