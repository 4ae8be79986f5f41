/*
 * Reads a buff id from the dungeon data at setup, then scans the scene's monsters on each update
 * in local mode. Friendly monsters within range that lack a buff of that type get one, with this
 * object as its source.
 */
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Gives nearby friendly monsters a permanent buff, where the client runs the fight.</summary>
public sealed class Glory : AttackableDungeon
{
    private int m_buffID;
    private EBuffEffectType m_buffType;

    public override MachineType GetDungeonType() => MachineType.Glory;

    public override bool IsTargetForServer() => true;
    public override bool CanHitForServer() => true;

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        base.InitRelatedAttributes(baseInfo);
        m_buffID = dungeonData.Active_Param;
        // Only the first effect type of the buff counts. A missing row or an empty list gives
        // None.
        m_buffType = BuffBaseData.Get(m_buffID)?.EffectType is [var first, ..] ? (EBuffEffectType)first : EBuffEffectType.None;
    }

    // The scene only checks the relation of monsters that appear later.
    protected override void InitDungeon(EntityInitInfo info)
    {
        base.InitDungeon(info);
        foreach (var monster in Scene.monsters) CheckCamp(monster);
    }

    public override void Update(float dt)
    {
        base.Update(dt);
        if (IsDead() || !Scene.isLocalMode || !IsInView) return;
        foreach (var monster in Scene.monsters)
        {
            if (!CombatUtils.IsFriend(this, monster) || Vector3.Distance(position, monster.position) > dungeonData.Range)
                continue;
            // The scan repeats with each update, so without this check the buff would be added
            // again every frame.
            if (monster.GetBuff(m_buffType) == null) BuffManager.Instance.AddLocalBuff(monster.code, code, m_buffID);
        }
    }
}
