/*
 * Numbers the red dots for Tip, which refuses to create a second one under an id already taken.
 */
namespace Mirad;

/// <summary>The ids of red dots.</summary>
public static class TipDefine
{
    public const int HeroLevelUp = 1, HeroBreak = 2, HeroCharacterUp = 3, HeroStarUp = 4, HeroTrain = 5, HeroSynt = 6;
    public const int AvaliableBattleHero = 7, AvaliableAssistHero = 8, AssistRefine = 9, HeroAwaken = 10;
    public const int MountSynt = 16, MountLevelUp = 17, MountStarUp = 18, MountWakeUp = 19;
}
