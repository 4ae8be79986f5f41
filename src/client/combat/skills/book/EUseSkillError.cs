namespace VeRazov;

/// <summary>May a skill be used, and if not, why?</summary>
public enum EUseSkillError
{
    None = 0, Cooldowm = 1, NotEnoughCost = 2, AbnormalState = 3, UsingSkill = 4, ForbiddenInPVP = 5, Excepthion = 6, WaitServer = 7,
}
