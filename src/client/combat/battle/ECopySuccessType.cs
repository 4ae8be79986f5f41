/*
 * Lists end reasons; their numbers also appear in a map's Failed list, which selects the
 * countdown.
 */
namespace Mirad;

/// <summary>Why a game has ended.</summary>
public enum ECopySuccessType
{
    None = 0, BossDead = 1, MonsterAllDead = 2, TimeOut = 3, LocalDead = 4, PVP = 5, FriendDead = 6, MonsterNumDead = 7, FriendLive = 8,
    BossTimeOut = 9, SelfLive = 10, BossReachPoint = 11, MonsterNumLimit = 15,
}
