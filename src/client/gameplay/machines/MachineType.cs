/*
 * Numbers the kinds of machine that GetDungeonType reports, None by default.
 */
namespace Mirad;

public enum MachineType
{
    None = 0, CemeteryFlag = 1, Spring = 2, ManorFlag = 3, Fire = 4, Fissure = 5, Blade = 6, Glory = 7, LandMine = 8, Pot = 9, Chest = 10,
    Helper = 11, Pillar = 12, BossCemetery = 13,
}
