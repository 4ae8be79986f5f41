namespace Mirad;

/// <summary>What a character is currently doing, and how it is shown.</summary>
[Flags]
public enum ECharacterFlag
{
    UnDefined = 0, Invincible = 2, PKProtect = 4,
    /// <summary>Only an active character is updated.</summary>
    Active = 8,
    Render = 16, ReforceAnim = 32, Dead = 64, DeadFinish = 128, WillDead = 256, Birth = 512, PathFinding = 1024,
    HUDEnable = 2048, HideByUI = 8192, HideWeapon = 16384, InPhotoState = 32768, UseHighQualityModel = 65536,
    UseLowQualityModel = 131072, UseAvatarHighLight = 262144, MonsterBossDeadCinematic = 524288,
    FaceToCamera = 1048576, UsePerformanceCheck = 2097152,
}

/// <summary>A character's state, as sent by the server.</summary>
[Flags]
public enum EServerFlag
{
    None = 0, Dead = 1, ChangingMap = 2, Dizzy = 4, Imprison = 8, DisableMove = 16, Invincible = 32, Fighting = 64,
    ShapeShift = 128, Fear = 256, Charm = 512, Miss = 1024, Ice = 2048, Help = 4096, Collect = 8192,
    Pursue = 16384, BePursue = 32768,
}

/// <summary>While any is set, the character cannot act.</summary>
[Flags]
public enum EHardControlType
{
    None = 0, Float = 2, Dizzy = 4, LieDown = 8, Charm = 16, Repel = 32, Suction = 64, Fear = 128, Ice = 256,
    DatingAnim = 512, Transfer = 1024, StandUp = 2048, LimitDead = 4096,
}

/// <summary>What a character that can still act can't do, or what can't be done to it.</summary>
[Flags]
public enum ESoftControlType { None = 0, Silence = 2, NoMove = 4, Imprison = 8, Miss = 16 }

/// <summary>Reasons for which the character interrupts its walk.</summary>
[Flags]
public enum EMoveBreakType { None = 0, Collect = 2, HelpPlayer = 4, InBattleState = 8, Show = 16 }

/// <summary>Effects that are bound to what others did to the character.</summary>
[Flags]
public enum ECharacterVFXFlag { Charm = 1, Cherish = 2, Marry = 4 }

/// <summary>What changed a character's health.</summary>
public enum HPUpdateType { Normal = 0, Skill = 1, Buff = 2, Cost = 3, Recover = 4 }

public enum EInfluence { Bogy = 1, Lmmo = 2, Budd = 3, Demo = 4, None = 5 }

/// <summary>Whose property a skill corrects.</summary>
public enum AttributeParamType { Attacter = 1, Target = 2 }
