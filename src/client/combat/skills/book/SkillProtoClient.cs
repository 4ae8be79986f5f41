namespace Mirad;

/// <summary>
/// The data shared by all casts of a skill, from its rows in the tables of skills and skill actions. Lists may belong to the tables, so
/// only corrections change them, and only those lists that each prototype has copied.
/// </summary>
public sealed class SkillProtoClient
{
    // The skill.
    public uint m_id;
    public int m_actionID;
    public string m_name = "";
    public int m_level = 1;
    /// <summary>The skill that may follow, and the time window for it in milliseconds.</summary>
    public List<int>? m_combSkills;
    public string m_icon = "";
    public SkillShowType m_showType;
    /// <summary>Seconds.</summary>
    public float m_coolDown, m_initCD;
    /// <summary>With more than one charge, they refill one at a time.</summary>
    public int m_useTime;
    /// <summary>Skills of the same group cool down together; 0 for none.</summary>
    public int m_cdTeam;
    /// <summary>Seconds that an AI waits before its next attack.</summary>
    public float m_attackDelay;
    public bool m_canBreak;
    public ESkillEffect m_skillEffect;
    /// <summary>The fraction of the caster's strength, in ten-thousandths, and a fixed amount that is added.</summary>
    public int m_skillRatio, m_skillValue;
    public List<int>? OtherEffect;
    public List<short>? OthEffLimit;
    public List<int>? SpecEffect;
    /// <summary>Each hit's share in ten thousandths.</summary>
    public List<int>? m_damageArray;
    /// <summary>The skill is charged up before its release: the number of stages, and the duration of each in milliseconds.</summary>
    public bool m_canReady;
    public List<short>? m_readyParam;
    public int m_priority;
    public string m_showIcon = "", m_showIconPng = "";
    /// <summary>The minimum and maximum distance to the target.</summary>
    public List<float>? m_skillDistance;
    /// <summary>The targets: rows of relation, kind, preference and maximum number.</summary>
    public List<List<int>>? Target;
    /// <summary>A boss that casts it first shows where it will hit, for the seconds below.</summary>
    public bool m_bossEarly;
    public float m_bossEarlyTime;
    public List<int>? m_rageEnergy;
    public List<List<int>>? ActivateEffect, TrigPara, AttrPara, m_randParam;
    /// <summary>It is cast when its owner would die.</summary>
    public bool SavesFromDeath => TrigPara?.Exists(static rule => rule is [(int)ETriggerSkillType.Dead, ..]) == true;
    public List<short>? Displacement;
    public List<CostCfg> m_cost = SkillManager.DefaultEmptyListCostCfg;

    // Its action.
    public SkillEffectType m_effectType;
    public int m_effectTypeEx;
    /// <summary>For each animation: above 0 the caster can walk during it.</summary>
    public List<sbyte>? m_canMove;
    public bool m_canTurn;
    /// <summary>Degrees a second; 0 turns at once.</summary>
    public short m_angleSpeed;
    public List<string> m_animations = SkillManager.DefaultEmptyListString;
    public List<bool>? m_animationLoop;
    public List<float>? m_animationLoopTime;
    public List<string> m_vfxsName = SkillManager.DefaultEmptyListString, m_vfxsSlot = SkillManager.DefaultEmptyListString;
    public List<float>? m_vfxsScale;
    public bool m_vfxStopForSelf;
    public List<sbyte> m_vfxBind = SkillManager.DefaultEmptyListBytes;
    public string m_recalVFX = "";
    public SkillMissileSfxMode m_missileSfxMode;
    public List<float>? m_missileSfxScale, m_missileSpeed;
    public List<string> m_missileSfxSlots = SkillManager.DefaultEmptyListString, m_missileVfx = SkillManager.DefaultEmptyListString;
    public string m_missileCurve = "";
    /// <summary>Milliseconds.</summary>
    public float m_missileStayTime;
    public List<float>? m_range;
    public List<int>? m_angle;
    public bool m_faceToTarget, m_isScaleForBody, m_isWaitEvent;
    public CheckCollideType m_checkCollideType;
    public string m_cinematic = "";
    public List<string> m_beAttackedVfxs = SkillManager.DefaultEmptyListString, m_beAttackedVfxSlots = SkillManager.DefaultEmptyListString;
    public List<float>? m_beAttackedVfxScal, m_beAttackedVFXRotation;
    public bool m_beAttackedVfxIsScaleForBody;
    public float m_beAttackedShake;
    public List<SFXCfg> m_vfxsSound = SkillManager.DefaultEmptyListSFXCfg, m_cinemaSound = SkillManager.DefaultEmptyListSFXCfg;
    public List<SFXCfg> m_beAttackedSounds = SkillManager.DefaultEmptyListSFXCfg;
    public SFXCfg m_missileSound = SkillManager.DefaultEmptySFXCfg;
    public MoodSFXCfg m_moodSounds = SkillManager.DefaultEmptyMoodSFXCfg;

    /// <summary>The distance from which it is used; null when its row has none.</summary>
    public float? MaxDistance => m_skillDistance is { Count: 2 } distances ? distances[SkillDefine.MAX_USESKILLDISTANCE] : null;

    /// <summary>Reach of its first hit in metres.</summary>
    public float FirstRange => AnimationEventData.GetSkillData(m_actionID)?.RangeData is [var first, ..] ? first.m_range : 0;
}

/// <summary>How a skill comes to be cast.</summary>
public enum SkillShowType
{
    BaseSkill = 1, ActiveSkill = 2, PassiveSkill = 3, ReforceSkill = 4, XPSkill = 5, ForwardRoll = 6, TeamSkill = 7, FlyForward = 8,
    Pursuit = 9, MountForward = 10, Relic = 11, Pet = 12,
}

/// <summary>What a skill does to its targets.</summary>
public enum ESkillEffect { None = 0, Attack = 1, Cure = 2 }

/// <summary>How a skill finds its targets: in an area, with missiles, or through the hit boxes of its effects.</summary>
public enum SkillEffectType { Melee = 1, Missile = 2, Collide = 3 }

/// <summary>Whether a cast that moves its caster stops in front of other characters.</summary>
public enum CheckCollideType { None = 0, Normal = 1, CheckEndPoint = 2 }

public enum SkillMissileSfxMode { Normal = 0, Pierce = 1 }
