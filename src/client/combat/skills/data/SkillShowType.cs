namespace Mirad;

/// <summary>How a skill comes to be cast.</summary>
public enum SkillShowType
{
    BaseSkill = 1, ActiveSkill = 2, PassiveSkill = 3, ReforceSkill = 4, XPSkill = 5, ForwardRoll = 6, TeamSkill = 7, FlyForward = 8,
    Pursuit = 9, MountForward = 10, Relic = 11, Pet = 12,
}
