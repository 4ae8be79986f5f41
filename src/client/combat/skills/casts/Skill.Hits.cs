/*
 * Turns hit and missile events into targets and results. OnHit counts the hit, empties
 * m_damageCache, chooses targets where this client decides, and lets the current state carry out
 * the hit; then it raises the triggers and the extra effects, which read the damages cached by
 * CalculateAttackResult. The second half ties visual effects to a collider handler, whose touches
 * come back through OnCollision and go on to the state. ForgetHits clears all of this for the next
 * use.
 */
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// From a timeline event to the targets. Where the client runs the fight, the cast computes the results itself.
public sealed partial class Skill
{
    // The current hit's damage to each target.
    private readonly List<uint> m_damageCache = [];
    /// <summary>
    /// One object serves all results, so its values hold only until the next target or heal is
    /// computed.
    /// </summary>
    private readonly Object_Damage _result = new();
    private VFXColliderHandler? m_colliderHandler;

    public VFXColliderHandler? ColliderHandler => m_colliderHandler;

    /// <summary>Hits all targets in the current area.</summary>
    /// <param name="offset">The hit also pushes or pulls.</param>
    public void OnHit(bool offset)
    {
        if (CurState is not { } state || ConfigData is not { } data || Owner is not { } owner || SkillDef is not { } proto)
            return;
        // Counts hits that reach nobody too. If the first one misses, the FirstHit trigger below
        // doesn't come at all.
        HitCount++;
        m_damageCache.Clear();
        // With 3 configured hits, the third and any further one count as last for the choice of
        // targets, but the LastHit trigger below compares with == and comes only on the third.
        var last = HitCount >= data.HitCount;
        if (owner.IsLocal() || GameSceneManager.Instance.isLocalMode)
        {
            SetTarget(CombatUtils.GetSkillTarget(owner, proto, last, state.HitTest(owner)));
            state.OnHit(m_allTargets!, false, offset);
        }
        else
        {
            // The targets of somebody else's cast aren't chosen here; the state gets those that
            // the cast already has.
            state.OnHit(m_allTargets, true, offset);
        }
        if (state.CalcTarget.Count == 0) return;
        OnReached(ESkillTriggerTime.Hit, m_hitSpecEffect);
        if (HitCount == 1) OnReached(ESkillTriggerTime.FirstHit, m_firstHitSpecEffect);
        if (HitCount == data.HitCount) OnReached(ESkillTriggerTime.LastHit, m_lastHitSpecEffect);
        // Has to follow state.OnHit, since the cache was emptied above and is filled while results
        // are computed.
        HealByDamage(HitCount == data.HitCount);
    }

    private void OnReached(ESkillTriggerTime time, Action? extra)
    {
        // The configured effects come first, then the extra ones of SpecEffect.
        ActiveEffect(time, ESkillTriggerEffect.None);
        extra?.Invoke();
    }

    private void OnMissile(int index)
    {
        if (CurState is not { } state || Owner is not { } owner || SkillDef is not { } proto) return;
        // HitCount isn't raised here, hence the + 1: with no hit so far and one configured, 0 + 1
        // >= 1 makes this the last. Without a configuration one hit is assumed.
        if (owner.IsLocal())
            SetTarget(CombatUtils.GetSkillTarget(owner, proto, HitCount + 1 >= (ConfigData?.HitCount ?? 1), null));
        state.OnMissile(index);
    }

    /// <summary>Computes the result of a hit on one target, where the client runs the fight.</summary>
    /// <param name="index">Counted from 1.</param>
    /// <returns>False when the result doesn't count.</returns>
    internal bool CalculateAttackResult(Character target, int index)
    {
        if (Owner is not { } owner || SkillDef is not { } proto) return false;
        // Outside local mode, a result is computed only for a caster that passes IsCreateCharacter
        // and is no monster. For others the hit counts, but nothing is computed, shown or cached.
        if (!GameSceneManager.Instance.isLocalMode && (!owner.IsCreateCharacter() || owner.IsMonster())) return true;
        if (target.IsDead() || owner.IsDead()) return false;
        // A follower uses the attributes of its player, whose code it has.
        var attacker = owner.IsFollowObject() ? GameSceneManager.Instance.FindEntity(owner.code) as Character : owner;
        // Type and value are cleared because the object still holds the previous target's result.
        // If no branch below fills them, a 0 is shown.
        var result = _result;
        (result.m_objectId, result.m_type, result.m_value) = (target.code, 0, 0);
        switch (proto.m_skillEffect)
        {
            case ESkillEffect.Cure:
                // The index is counted from 1, but the formulas get it from 0.
                if (attacker != null) CombatUtils.FinalCure(attacker, target, proto, result, index - 1);
                Show(owner, target, result);
                return true;
            case ESkillEffect.Attack:
                if (owner.IsDungeon()) MachineDamage(owner, result);
                else if (target.GetCharacterType() == (int)CharacterType.AttackDungeon) CombatUtils.GetDungeonTakeDamage(target.dataId, result);
                else if (attacker != null) CombatUtils.FinalDamage(attacker, target, proto, result, index - 1);
                Show(owner, target, result);
                // Copies the number, as the next target overwrites the result.
                m_damageCache.Add(result.m_value);
                // A revised blow is shown as a second result, and isn't added to the cache, so
                // heals don't count it.
                if (CombatUtils.CheckBlowRevise(owner, target, proto, result)) Show(owner, target, result);
                return true;
            default:
                return false;
        }
    }

    private void Show(Character owner, Character target, Object_Damage result)
    {
        owner.HitResult(target.code, result);
        owner.RecordDamage(target, this, result);
    }

    // A machine's damage varies by 5 percent.
    private static void MachineDamage(Character owner, Object_Damage result)
    {
        if (Dungeon_machineData.Get(owner.dataId) is not { } row) return;
        // A damage of 250 gives 12.5, cut to 12, so the result is either 262 or 238 and nothing
        // between.
        uint damage = (uint)row.damage, change = (uint)((float)(damage * 5) / 100);
        CombatUtils.SetDamageResultType(ref result.m_type, DamageType.Hit);
        result.m_value = Dice.Range(0, 2) == 0 ? damage + change : damage - change;
    }

    // The player gains rage for its hits, where the client runs the fight.
    private void CalcRage()
    {
        // Comparing with false also rules out a caster without a skill component.
        if (Owner?.skillComponent?.IsPassivitySkill(SkillID) == false && SkillDef?.m_rageEnergy is [var energy, ..])
            GainRage(energy);
    }

    internal void GainRage(int energy)
    {
        if (!GameSceneManager.Instance.isLocalMode || Owner is not { } owner || !owner.IsLocalPlayer()) return;
        // The attribute is in ten-thousandths on top of the whole: energy 20 with 2500 gives 20 *
        // 12500 / 10000 = 25, before the map's factor, which is 1 if there is no map setting.
        var gain = (float)(energy * (owner.GetBattleProp(CharacterBattleAttribute.SkillAddRage) + 10000)) / 10000
            * (GameSceneManager.Instance.mapsettingData?.RageCor ?? 1);
        owner.CurrentRage += CombatUtils.ToDamage(gain);
    }

    /// <summary>Connects an effect's hit boxes with the cast's targets.</summary>
    internal bool BindCollisionHandler(VFXBase? vfx)
    {
        if (m_allTargets == null) return false;
        // Creates the handler if needed, which BindVFX relies on, and adds to the targets that it
        // already has.
        CheckHandler().colliderTargets.AddRange(m_allTargets);
        return BindVFX(vfx);
    }

    internal bool BindCollisionHandler(VFXBase? vfx, Character? target)
    {
        if (target == null) return false;
        CheckHandler().colliderTargets.Add(target);
        return BindVFX(vfx);
    }

    private VFXColliderHandler CheckHandler() => m_colliderHandler ??= new VFXColliderHandler();

    private bool BindVFX(VFXBase? vfx)
    {
        if (vfx == null) return false;
        vfx.RestsWithCasts = Owner?.IsPatternEntity() == false;
        // Only colliding skills get a hit box, on the effect's child "anim". Without that child
        // the effect is bound with no box.
        var box = SkillDef?.m_effectType == SkillEffectType.Collide ? vfx.transform.OrNull()?.Find("anim")?.GameObject.GetOrAdd<VFXBoxCollider>()
            : null;
        m_colliderHandler!.BindVFXffect(this, vfx, box);
        return true;
    }

    internal void ResetCollideTarget() => m_colliderHandler?.Reset();

    /// <summary>An effect's hit boxes have touched these characters.</summary>
    internal void OnCollision(List<Character> targets, uint vfxID)
    {
        // Touches that arrive after the handler was released are ignored.
        if (m_colliderHandler != null) CurState?.OnCollisionRecv(targets, vfxID);
    }

    internal void ReleaseCollisionHandler()
    {
        m_colliderHandler?.Release();
        m_colliderHandler = null;
    }

    private void ForgetHits()
    {
        m_damageCache.Clear();
        // Only drops the reference; ReleaseCollisionHandler is the one that calls the handler's
        // Release.
        m_colliderHandler = null;
        ForgetExtras();
    }
}
