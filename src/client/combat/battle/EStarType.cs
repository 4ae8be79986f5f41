namespace Mirad;

/// <summary>What a star of a dungeon is given for.</summary>
public enum EStarType
{
    TotalTime = 1, HP = 2, FriendNum = 3, FriendLowHp = 4, BossEarlyHit = 5, DungeonHit = 6, SelfScore = 7, FriendHP = 9, BossTime = 12,
    LocalPlayerHP = 13, UseLocalID = 14, BeforeThePoint = 15,
}
