namespace Mirad;

/// <summary>A flag that is fought for. Once it has fallen it stays hidden until the server removes it.</summary>
public sealed class CemeteryFlag : AttackableDungeon
{
    public override MachineType GetDungeonType() => MachineType.CemeteryFlag;

    public override bool IsTargetForServer() => true;
    public override bool CanHitForServer() => true;

    protected override void OnDead()
    {
        PlayFallEffect();
        PlayActiveSound();
    }

    public override void Uninitialize()
    {
        HUDSys.RemoveHUD(this);
        base.Uninitialize();
    }
}
