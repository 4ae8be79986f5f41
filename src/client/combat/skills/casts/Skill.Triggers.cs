using VeRazov;

namespace Mirad;

// Casts can add buffs, trigger further skills, and continue with the next skill of a combo.
public sealed partial class Skill
{
    private const int TargetHasBuff = 8, TargetLacksBuff = 9, ReadyStage = 10;

    private uint m_changeSkillID;
    private bool m_changeSkilled;
    private PursuitSkill? m_pursuitSkill;

    public PursuitSkill? Pursuit => m_pursuitSkill;

    /// <summary>The cast has passed the point from which the next one may replace it.</summary>
    public bool IsChanged => m_changeSkilled;

    /// <param name="effectType">Only trigger entries with that effect; None for all.</param>
    private void ActiveEffect(ESkillTriggerTime triggerTimeType, ESkillTriggerEffect effectType)
    {
        if (SkillDef?.ActivateEffect is not { } entries || Owner is not { } owner) return;
        if (!owner.IsLocal() && !owner.IsMonster() && !owner.IsPatternEntity()) return;
        foreach (var entry in entries)
        {
            if (entry is not [var condition, var value, var time, var effect, var id] || time != (int)triggerTimeType)
                continue;
            if (effectType != ESkillTriggerEffect.None && effect != (int)effectType) continue;
            if (IsMet(owner, condition, value)) ActiveEffect(owner, id, (ESkillTriggerEffect)effect);
        }
    }

    private bool IsMet(Character owner, int condition, int value) => condition switch
    {
        TargetHasBuff => Target != null && HasBuffOfClass(Target, value),
        TargetLacksBuff => Target != null && !HasBuffOfClass(Target, value),
        ReadyStage => SkillDef!.m_canReady && owner.skillComponent?.GetSkillData(SkillID)?.m_ready?.CurLength - 1 == value,
        _ => Dice.Range(0, 10001) <= value,
    };

    private static bool HasBuffOfClass(Character target, int type)
    {
        foreach (var buff in target.BuffList)
            if (buff.BuffType is [_, _, var third, ..] && third == type) return true;
        return false;
    }

    private void ActiveEffect(Character owner, int triggerParam, ESkillTriggerEffect triggerEffect)
    {
        if (triggerEffect == ESkillTriggerEffect.Buff) GiveBuff(owner, triggerParam);
        if (triggerEffect != ESkillTriggerEffect.Skill || owner.skillComponent is not { } skills) return;
        var id = (uint)triggerParam;
        if (!m_isWillBreak || skills.IsPassivitySkill(id)) owner.CreateSkill(skills.GetNextSkillID(id), null, 0);
    }

    // Triggers the passive skills that react to an attack.
    private void TriggerSkill()
    {
        if (Owner is { } owner && owner.IsLocal() && SkillDef?.m_skillEffect == ESkillEffect.Attack)
            owner.skillComponent?.OnTriggerSkill(ETriggerSkillType.Attack, SkillID);
    }

    private void GiveBuff(Character owner, int buff)
    {
        if (GameSceneManager.Instance.isLocalMode || owner.IsPatternEntity())
        {
            AddBuffToTarget(owner, buff);
            return;
        }
        // The caster takes its new shape immediately, without waiting for the server. Others wait, since nobody would take a refused one back.
        if (BuffBaseData.Get(buff)?.EffectType is [(short)EBuffEffectType.ChangeShape, ..] && m_allTargets?.Contains(owner) == true
            && CanGive(owner, owner))
        {
            owner.WaitServerBuffID = buff;
            BuffManager.Instance.AddLocalBuff(owner.code, owner.code, buff);
        }
        var codes = new List<ulong>();
        for (var i = 0; i < m_allTargets?.Count; i++)
            if (CanGive(owner, m_allTargets[i])) codes.Add(m_allTargets[i].code);
        NetSender.Instance.SendRequestPlayerSkillBuff(owner.code, SkillID, (uint)buff, codes, true);
    }

    private void AddBuffToTarget(Character owner, int buff)
    {
        for (var i = 0; i < m_allTargets?.Count; i++)
            if (CanGive(owner, m_allTargets[i]))
                BuffManager.Instance.AddLocalBuff(m_allTargets[i].code, owner.code, buff);
    }

    private bool CanGive(Character owner, Character target) => !target.IsDead() && !target.IsDungeon() && CurState?.CanAttack(owner, target) == true;

    // The rows are [skill, chance in ten-thousandths, pursuing skill].
    private void ActivePursuitSkill()
    {
        if (globalSetupTextData.Get("Pursuit_skill")?.Param2 is not { } entries) return;
        foreach (var entry in entries)
            if (entry is [var skill, var chance, var pursuit, ..] && skill == SkillID && Dice.Range(0, 10001) < chance)
                m_pursuitSkill = new PursuitSkill { m_skillID = (uint)pursuit };
    }

    /// <summary>Sets the skill that follows this one. It starts at the change point, or immediately when that has passed.</summary>
    public void SetChangeSkillID(uint id)
    {
        if (id == SkillID || id == m_changeSkillID) return;
        m_changeSkillID = id;
        if (IsChanged) OnChangeSkill();
    }

    private void OnChangeSkill()
    {
        if (Owner is not { skillComponent: not null } owner || SkillDef is not { } proto) return;
        if (proto.m_vfxStopForSelf) BreakAwayFromSkill();
        m_changeSkilled = true;
        // The skill that breaks in is ordered already, and the next one would replace it.
        if (m_isWillBreak) return;
        if (m_changeSkillID != 0) owner.TransitionSkill(m_changeSkillID);
        else if (m_pursuitSkill is { m_canTrigger: true } pursuit) owner.TransitionPersuitSkill(pursuit.m_skillID);
        else if (owner.IsLocalPlayer() && proto.m_showType == SkillShowType.BaseSkill) BattleUIManager.Instance.PressBaseSkill();
    }
}

/// <summary>The time during a cast at which it triggers something else.</summary>
public enum ESkillTriggerTime { Now = 0, AnimFrame = 1, SkillEnd = 2, Hit = 3, FirstHit = 4, LastHit = 5 }

public enum ESkillTriggerEffect { None = 0, Skill = 1, Buff = 2 }
