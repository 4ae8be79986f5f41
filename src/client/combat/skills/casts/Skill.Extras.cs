/*
 * Reads a skill's SpecEffect numbers and subscribes one handler for them, a heal or a cool-down
 * change, to the event for every, the first or the last hit. OnHit raises the plain events itself
 * and then calls HealByDamage, which raises the ones with a damage from m_damageCache.
 * InitSpecEffect has to run before the first hit, and ForgetExtras before the next InitSpecEffect,
 * or handlers would add up.
 */
namespace Mirad;

// Additional effects of a cast's hits where the client runs the fight: they heal the caster, or change a cool-down of the targets.
public sealed partial class Skill
{
    /// <summary>
    /// The values are compared with the first two numbers of SpecEffect, so they must agree with
    /// the skill data.
    /// </summary>
    private enum ExtraTime { EveryHit = 0, FirstHit = 1, LastHit = 2 }
    private enum ExtraKind { HealByDamage = 4, ChangeCoolDown = 6 }

    private Action? m_hitSpecEffect, m_firstHitSpecEffect, m_lastHitSpecEffect;
    private Action<uint>? m_hitSpecEffect_AddHp, m_firstHitSpecEffect_AddHp, m_lastHitSpecEffect_AddHp;
    private int m_addHPTargetCount;
    private bool m_addHPForAllTarget;

    /// <summary>A hit has reached somebody.</summary>
    public event Action HitSpecEffect { add => m_hitSpecEffect += value; remove => m_hitSpecEffect -= value; }
    public event Action FirstHitSpecEffect { add => m_firstHitSpecEffect += value; remove => m_firstHitSpecEffect -= value; }
    public event Action LastHitSpecEffect { add => m_lastHitSpecEffect += value; remove => m_lastHitSpecEffect -= value; }

    /// <summary>Called with the damage to each target.</summary>
    public event Action<uint> HitSpecEffect_AddHp { add => m_hitSpecEffect_AddHp += value; remove => m_hitSpecEffect_AddHp -= value; }
    public event Action<uint> FirstHitSpecEffect_AddHp { add => m_firstHitSpecEffect_AddHp += value; remove => m_firstHitSpecEffect_AddHp -= value; }
    public event Action<uint> LastHitSpecEffect_AddHp { add => m_lastHitSpecEffect_AddHp += value; remove => m_lastHitSpecEffect_AddHp -= value; }

    private void InitSpecEffect()
    {
        // Fewer than four numbers subscribe nothing. The fourth is a number of targets for a heal,
        // where 0 means all, but milliseconds for a cool-down change.
        if (!GameSceneManager.Instance.isLocalMode || SkillDef?.SpecEffect is not [var when, var kind, _, var targets, ..])
            return;
        (m_addHPTargetCount, m_addHPForAllTarget) = (targets, targets == 0);
        switch ((ExtraTime)when, (ExtraKind)kind)
        {
            case (ExtraTime.EveryHit, ExtraKind.HealByDamage): HitSpecEffect_AddHp += Heal; break;
            case (ExtraTime.FirstHit, ExtraKind.HealByDamage): FirstHitSpecEffect_AddHp += HealOnce; break;
            case (ExtraTime.LastHit, ExtraKind.HealByDamage): LastHitSpecEffect_AddHp += HealOnce; break;
            case (ExtraTime.EveryHit, ExtraKind.ChangeCoolDown): HitSpecEffect += ChangeCoolDowns; break;
            case (ExtraTime.FirstHit, ExtraKind.ChangeCoolDown): FirstHitSpecEffect += ChangeCoolDowns; break;
            case (ExtraTime.LastHit, ExtraKind.ChangeCoolDown): LastHitSpecEffect += ChangeCoolDowns; break;
        }
    }

    private void HealByDamage(bool lastHit)
    {
        // With a limit of 2 and cached damages of 300, 200 and 100, the handlers get 300 and 200,
        // in the order in which the hits were computed.
        for (var i = 0; i < m_damageCache.Count && (m_addHPForAllTarget || i < m_addHPTargetCount); i++)
        {
            var damage = m_damageCache[i];
            m_hitSpecEffect_AddHp?.Invoke(damage);
            if (HitCount == 1) m_firstHitSpecEffect_AddHp?.Invoke(damage);
            if (lastHit) m_lastHitSpecEffect_AddHp?.Invoke(damage);
        }
    }

    private void HealOnce(uint damage)
    {
        // Unsubscribes before healing, so only one target's damage counts. Removing it from the
        // event where it was never added does nothing.
        FirstHitSpecEffect_AddHp -= HealOnce;
        LastHitSpecEffect_AddHp -= HealOnce;
        Heal(damage);
    }

    private void Heal(uint damage)
    {
        if (damage == 0 || Owner is not { } owner || SkillDef?.SpecEffect is not [_, _, var rate, ..]) return;
        // Reuses the object of the hit results. That works because the damages were copied to
        // m_damageCache before. A rate equal to CombatUtils.Whole heals by the full damage.
        var cure = _result;
        (cure.m_objectId, cure.m_value) = (owner.code, CombatUtils.ToDamage((float)(damage * (long)rate) / CombatUtils.Whole));
        CombatUtils.SetCureResultType(ref cure.m_type, DamageType.Hit);
        CombatUtils.CalcHP(owner, CombatUtils.GetCheckTarget(owner), cure, true, false);
    }

    private void ChangeCoolDowns()
    {
        if (m_allTargets == null || SkillDef?.SpecEffect is not [_, _, var slot, var milliseconds, ..]) return;
        foreach (var target in m_allTargets)
            if (!target.IsDead()) SkillManager.Instance.ChangeSkillCDTimeByIndex(target, slot, milliseconds);
    }

    private void ForgetExtras()
    {
        // The target limit can stay, since InitSpecEffect sets it again before it subscribes a
        // handler.
        m_hitSpecEffect = m_firstHitSpecEffect = m_lastHitSpecEffect = null;
        m_hitSpecEffect_AddHp = m_firstHitSpecEffect_AddHp = m_lastHitSpecEffect_AddHp = null;
    }
}
