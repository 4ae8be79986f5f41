namespace Mirad;

/// <summary>The events that trigger passive skills, and from 1001 on the conditions.</summary>
public enum ETriggerSkillType
{
    Attack = 1,
    Crit = 2,
    BeMiss = 3,
    BeBlock = 4,
    BeAttack = 101,
    BeCrit = 102,
    Miss = 103,
    Block = 104,
    InBattle = 201,
    Dead = 202,
    EnterMap = 203,
    RelicAppear = 204,
    HolyShieldInjure = 205,
    HPLow = 1001,
    HPHigh = 1002,
    EnemyLow = 1003,
    EnemyHigh = 1004,
    HaveHolyShield = 1005,
    NoHolyShield = 1006,
}
