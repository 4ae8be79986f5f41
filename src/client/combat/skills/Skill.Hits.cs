/*
 * Carries out the hits of a cast. OnHit and OnMissile settle the targets and pass the event to the
 * current state; CalculateAttackResult works out the result for one target and notes its damage in
 * m_damageCache. OnHit empties that list before each hit, and RunExtras reads it at the end to
 * heal the owner, so this order has to stay. The collision methods share one handler, which the
 * first binding creates and which collects targets until it is released.
 */
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// From an event of the timeline to those who are hit. Where no server decides, the cast finds out what a hit does.
public sealed partial class Skill
{
    // What every hit, the first or the last one does besides.
    private enum Extra { EveryHit = 0, FirstHit = 1, LastHit = 2 }
    /// <summary>
    /// Kinds of extra, the second number of SpecEffect; RunExtras ignores other kinds.
    /// </summary>
    private const int HealByDamage = 4, ChangeCoolDown = 6;

    // What the present hit has done to each target.
    private readonly List<uint> m_damageCache = [];
    /// <summary>
    /// Reused for each target, so a result is overwritten by the next calculation.
    /// </summary>
    private readonly Object_Damage _result = new();
    /// <summary>
    /// The first is set once a hit has found a target, the second once a heal tied to the first or
    /// last hit has been given.
    /// </summary>
    private bool m_isHit, _healed;
    private VFXColliderHandler? m_colliderHandler;

    public VFXColliderHandler? ColliderHandler => m_colliderHandler;

    /// <summary>One hit on whoever stands where it strikes.</summary>
    /// <param name="offset">It also pushes or pulls.</param>
    public void OnHit(bool offset)
    {
        if (CurState is not { } state || ConfigData is not { } data || Owner is not { } owner || SkillDef is not { } proto) return;
        // Counts even when nobody is struck. If the first of three hits finds no target, the
        // FirstHit effects don't come later.
        HitCount++;
        m_damageCache.Clear();
        // Passed on as checkDead: only from the last hit on does the search leave out the dead and
        // dying, so earlier hits can still strike them.
        bool last = HitCount >= data.HitCount;
        if (owner.IsLocal() || GameSceneManager.Instance.isLocalMode)
        {
            SetTarget(CombatUtils.GetSkillTarget(owner, proto, last, state.HitTest(owner)));
            state.OnHit(m_allTargets!, false, offset);
        }
        else
        {
            state.OnHit(m_allTargets, true, offset);
        }
        // The state fills CalcTarget in its OnHit, so this can only be asked afterwards.
        if (state.CalcTarget.Count == 0) return;
        m_isHit = true;
        ActiveEffect(ESkillTriggerTime.Hit, ESkillTriggerEffect.None);
        if (HitCount == 1) ActiveEffect(ESkillTriggerTime.FirstHit, ESkillTriggerEffect.None);
        // Tested with equality, unlike the last flag above, so hits beyond the configured count
        // don't set it off again. A cast with a single hit sets off all three.
        if (HitCount == data.HitCount) ActiveEffect(ESkillTriggerTime.LastHit, ESkillTriggerEffect.None);
        RunExtras(owner, data, proto);
    }

    private void OnMissile(int index)
    {
        if (CurState is not { } state || Owner is not { } owner || SkillDef is not { } proto) return;
        // The coming hit isn't counted yet, hence the 1: with three hits and two done, 2 + 1 >= 3
        // makes this the last.
        if (owner.IsLocal()) SetTarget(CombatUtils.GetSkillTarget(owner, proto, HitCount + 1 >= (ConfigData?.HitCount ?? 1), null));
        state.OnMissile(index);
    }

    private void RunExtras(Character owner, SkillConfigData data, SkillProtoClient proto)
    {
        // SpecEffect needs at least four numbers; a shorter row does nothing.
        if (!GameSceneManager.Instance.isLocalMode || proto.SpecEffect is not [var when, var kind, var first, var second, ..]) return;
        bool now = (Extra)when switch
        {
            Extra.EveryHit => true,
            Extra.FirstHit => HitCount == 1,
            Extra.LastHit => HitCount == data.HitCount,
            _ => false,
        };
        if (!now) return;
        if (kind == ChangeCoolDown)
        {
            foreach (var target in m_allTargets ?? [])
                if (!target.IsDead()) SkillManager.Instance.ChangeSkillCDTimeByIndex(target, first, second);
        }
        if (kind != HealByDamage || _healed) return;
        // The second number limits how many targets' damage heals, and 0 means no limit: of five
        // targets, 3 gives three heals and 0 gives five.
        int count = second == 0 ? m_damageCache.Count : Math.Min(second, m_damageCache.Count);
        // The first and the last hit heal once.
        if ((Extra)when != Extra.EveryHit) (count, _healed) = (Math.Min(count, 1), count > 0);
        for (int i = 0; i < count; i++) Heal(owner, m_damageCache[i], first);
    }

    /// <summary>
    /// The rate is in ten-thousandths and fractions are dropped: 333 damage at 1500 gives 49.95, so
    /// 49 points.
    /// </summary>
    private static void Heal(Character owner, uint damage, int rate)
    {
        if (damage == 0) return;
        var cure = new Object_Damage { m_objectId = owner.code, m_value = CombatUtils.ToDamage((float)(damage * (long)rate) / 10000) };
        CombatUtils.SetCureResultType(ref cure.m_type, DamageType.Hit);
        // Passed as rebound so that CalcHP shows the heal itself; for healing the flag changes
        // nothing else.
        CombatUtils.CalcHP(owner, CombatUtils.GetCheckTarget(owner), cure, true, false);
    }

    private void InitSpecEffect() => _healed = false;

    /// <summary>Finds out what a hit does to one target, where no server does.</summary>
    /// <param name="index">Counted from 1.</param>
    /// <returns>False when the hit doesn't stand.</returns>
    internal bool CalculateAttackResult(Character target, int index)
    {
        // True doesn't promise a result: outside local mode only characters created by the client
        // that aren't monsters are calculated, and for others the hit stands with nothing noted.
        if (Owner is not { } owner || SkillDef is not { } proto) return false;
        if (!GameSceneManager.Instance.isLocalMode && (!owner.IsCreateCharacter() || owner.IsMonster())) return true;
        if (target.IsDead() || owner.IsDead()) return false;
        // A follower strikes with the strength of the one whose code it has.
        var attacker = owner.IsFollowObject() ? GameSceneManager.Instance.FindEntity(owner.code) as Character : owner;
        // The type must start at 0, because several setters in CombatUtils only add bits.
        var result = _result;
        (result.m_objectId, result.m_type, result.m_value) = (target.code, 0, 0);
        switch (proto.m_skillEffect)
        {
            case ESkillEffect.Cure:
                // The index counts from 1 here and from 0 in the formulas.
                if (attacker != null) CombatUtils.FinalCure(attacker, target, proto, result, index - 1);
                Show(owner, target, result);
                return true;
            case ESkillEffect.Attack:
                // Machines have their own tables, so both cases come before the formula. If the
                // attacker can't be found, the result stays at 0 but is still shown.
                if (owner.IsDungeon()) MachineDamage(owner, result);
                else if (target.GetCharacterType() == (int)CharacterType.AttackDungeon) CombatUtils.GetDungeonTakeDamage((int)target.dataId, result);
                else if (attacker != null) CombatUtils.FinalDamage(attacker, target, proto, result, index - 1);
                Show(owner, target, result);
                m_damageCache.Add(result.m_value);
                // Runs after the damage is noted, so what it puts into the result doesn't count
                // towards healing. When it answers true, the target is shown and recorded a second
                // time.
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

    // A machine's damage varies by a twentieth.
    private static void MachineDamage(Character owner, Object_Damage result)
    {
        if (Dungeon_machineData.Get((int)owner.dataId) is not { } row) return;
        // There are only two outcomes, nothing between: 1000 gives 950 or 1050. Fractions are
        // dropped, so below 20 the damage doesn't vary.
        uint damage = (uint)row.damage, change = (uint)((float)(damage * 5) / 100);
        CombatUtils.SetDamageResultType(ref result.m_type, DamageType.Hit);
        result.m_value = Dice.Range(0, 2) == 0 ? damage + change : damage - change;
    }

    // The player's rage grows with what it does, where no server keeps it.
    private void CalcRage()
    {
        // Without a skill component the comparison with false fails, and no rage is gained.
        if (Owner?.skillComponent?.IsPassivitySkill(SkillID) == false && SkillDef?.m_rageEnergy is [var energy, ..]) GainRage(energy);
    }

    internal void GainRage(int energy)
    {
        if (!GameSceneManager.Instance.isLocalMode || Owner is not { } owner || !owner.IsLocalPlayer()) return;
        // The attribute is a bonus in ten-thousandths: energy 20 with 5000 gives 20 * 15000 /
        // 10000 = 30, before the map's factor.
        float gain = (float)(energy * (owner.GetBattleProp(CharacterBattleAttribute.SkillAddRage) + 10000)) / 10000
            * (GameSceneManager.Instance.mapsettingData?.RageCor ?? 1);
        owner.CurrentRage += CombatUtils.ToDamage(gain);
    }

    /// <summary>Lets the boxes of an effect hit the cast's targets.</summary>
    internal bool BindCollisionHandler(VFXBase? vfx)
    {
        if (m_allTargets == null) return false;
        m_colliderHandler ??= new VFXColliderHandler();
        // Adds to the targets already bound. They stay bound even if the effect turns out to be
        // missing and the answer is false.
        m_colliderHandler.colliderTargets.AddRange(m_allTargets);
        return BindVFX(vfx);
    }

    internal bool BindCollisionHandler(VFXBase? vfx, Character? target)
    {
        if (target == null) return false;
        m_colliderHandler ??= new VFXColliderHandler();
        m_colliderHandler.colliderTargets.Add(target);
        return BindVFX(vfx);
    }

    private bool BindVFX(VFXBase? vfx)
    {
        if (vfx == null) return false;
        VFXBoxCollider? box = null;
        // Only effects of type 3 with a child named anim get a box; others are bound with null.
        if (SkillDef?.m_effectType == 3 && vfx.transform.OrNull()?.Find("anim") is { } anim) box = anim.GameObject.GetOrAdd<VFXBoxCollider>();
        m_colliderHandler!.BindVFXffect(this, vfx, box);
        return true;
    }

    internal void ResetCollideTarget() => m_colliderHandler?.Reset();

    /// <summary>The boxes of an effect have touched these.</summary>
    internal void OnCollision(List<Character> targets, uint vfxID)
    {
        // Touches that arrive after the release are dropped.
        if (m_colliderHandler != null) CurState?.OnCollisionRecv(targets, vfxID);
    }

    internal void ReleaseCollisionHandler()
    {
        m_colliderHandler?.Release();
        m_colliderHandler = null;
    }

    /// <summary>
    /// Lets go of the handler without releasing it, which is the task of ReleaseCollisionHandler.
    /// HitCount isn't reset here.
    /// </summary>
    private void ForgetHits()
    {
        m_damageCache.Clear();
        m_colliderHandler = null;
        (m_isHit, _healed) = (false, false);
    }
}
