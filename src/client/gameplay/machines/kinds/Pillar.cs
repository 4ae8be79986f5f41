using VeRazov;

namespace Mirad;

/// <summary>Can be targeted, but neither damaged nor destroyed.</summary>
public sealed class Pillar : AttackableDungeon
{
    public override MachineType GetDungeonType() => MachineType.Pillar;

    public override bool IsTargetForServer() => true;

    public override void SetBattleHP(long value, HPUpdateType type) { }

    public override void Dead() { }
}
