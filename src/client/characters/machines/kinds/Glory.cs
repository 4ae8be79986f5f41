using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Keeps a buff on the friendly monsters around it, where the client runs the fight.</summary>
public sealed class Glory : AttackableDungeon
{
    public override MachineType GetDungeonType() => MachineType.Glory;

    public override bool IsTargetForServer() => true;
    public override bool CanHitForServer() => true;

    // The scene introduces only those who come later.
    protected override void InitDungeon(EntityInitInfo info)
    {
        base.InitDungeon(info);
        foreach (var monster in Scene.monsters) CheckCamp(monster);
    }

    public override void Update(float dt)
    {
        base.Update(dt);
        if (IsDead() || !Scene.isLocalMode || !IsInView) return;
        int buff = dungeonData.Active_Param;
        var effect = BuffBaseData.Get(buff)?.EffectType is [var first, ..] ? (EBuffEffectType)first : EBuffEffectType.None;
        foreach (var monster in Scene.monsters)
        {
            if (!CombatUtils.IsFriend(this, monster) || Vector3.Distance(position, monster.position) > dungeonData.Range) continue;
            if (monster.GetBuff(effect) == null) BuffManager.Instance.AddLocalBuff(monster.code, code, buff);
        }
    }
}
