namespace Mirad;

/// <summary>Places in the distances of a skill.</summary>
public static class SkillDefine
{
    public const int MIN_USESKILLDISTANCE = 0, MAX_USESKILLDISTANCE = 1;
}
