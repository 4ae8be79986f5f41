using VeRazov;

namespace Mirad;

/// <summary>Breaks at the first hit, whatever its health, and drops a coin.</summary>
public sealed class Pot : AttackableDungeon
{
    public override MachineType GetDungeonType() => MachineType.Pot;

    public override void OnBeAttackedResponse(ulong attackCode, AttackData data, int type)
    {
        PotDrop();
        SetFlag(ECharacterFlag.Dead, true);
    }

    private void PotDrop() => DropGold();

    // Stays whole until the effect with its pieces has loaded.
    public override void Dead() => Break();
}
