/*
 * Lists the occasions for a boss's speech, with explicit numbers that stay put when members are
 * reordered.
 */
namespace Mirad;

/// <summary>What makes a boss speak.</summary>
public enum BossTalkType
{
    None = 0, BirthCinemaEnd = 1, WithHp = 2, ReachWayPoint = 3, CounterAttackEnd = 4, TriggerEnter = 5, UseSkill = 6, TalkEnd = 7,
    StartTransfer = 8, EndTransfer = 9, StartRun = 10, EndRun = 11, WithAI = 12, WithOther = 13, WithTime = 14, WithStage = 15,
}
