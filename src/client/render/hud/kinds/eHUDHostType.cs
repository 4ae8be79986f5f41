namespace HUD.NHUD;

/// <summary>The host of a display: its relation to the player combined with its kind.</summary>
[Flags]
public enum eHUDHostType
{
    Undefine = 0, Self = 1, Friend = 2, Enemy = 4, Neutrality = 8, NPC = 16, Mutative = 16, Player = 32, Pet = 64, Monster = 128, MonsterElite = 256,
    MonsterBoss = 512, Trigger = 1024, Dungeon = 2048, RunTimeDungeon = 4096, Item = 8192, Money = 16384, ObjectInstance = 32768, Carrier = 65536,
    Teleport = 131072, Team = 262144,
}
