/*
 * Names the kinds of monster, with explicit values from 0 to 18 without gaps.
 */
namespace Mirad;

public enum EMonsterType
{
    Normal = 0, Goblin = 1, Bomb = 2, NormalBoss = 3, LevelBoss = 4, ActivityBoss = 5, Friend = 6, Call = 7, SimulateLocal = 8,
    SimulateHero = 9, FieldBoss = 10, FieldElite = 11, Athletics = 12, CallElite = 13, CallBoss = 14, ManorDoor = 15, ManorPillar = 16,
    Tower = 17, Others = 18,
}
