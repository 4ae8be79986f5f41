using VeRazov;

namespace Mirad;

/// <summary>Can be aimed at, but neither hurt nor broken.</summary>
public sealed class Pillar : AttackableDungeon
{
    public override MachineType GetDungeonType() => MachineType.Pillar;

    public override bool IsTargetForServer() => true;

    public override void SetBattleHP(long value, HPUpdateType type) { }

    public override void Dead() { }
}
