/*
 * Counts as a boss, and clears pillar effects and buffs before the base teardown.
 */
namespace VeRazov;

public class BossMonster : SingleMonster
{
    public override bool IsMonsterBoss() => true;

    public override void Uninitialize()
    {
        ClearManorPillarVFX();
        ClearBuff();
        base.Uninitialize();
    }
}
