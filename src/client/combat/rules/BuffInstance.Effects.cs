using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// The buff's effects on its holder's control, health and shape, and what it triggers.
public sealed partial class BuffInstance
{
    [Flags]
    private enum BuffTriggerType { None = 0, Delta = 2, Create = 4, End = 8 }
    private enum BuffAuraTargetType { Self = 0, Target = 1, All = 2 }
    private enum BuffTriggerEffectType { None = 0, Damage = 1, Cure = 2, Shield = 3, Rage = 4, HolyShield = 5 }
    private enum BuffTriggerAuraType { None = -1, Delta = 0, Create = 1, End = 2, LayoutNumAchieve = 4, LayoutNumLess = 5 }

    /// <summary>Something triggered by a buff: a skill, or another buff on its holder.</summary>
    private sealed class AuraData(List<int> row)
    {
        public readonly BuffTriggerAuraType m_type = (BuffTriggerAuraType)row[0];
        public readonly int m_param = row[1], m_effectParam = row[4];
        public readonly BuffAuraTargetType m_targetType = (BuffAuraTargetType)row[2];
        public readonly ESkillTriggerEffect m_triggerType = (ESkillTriggerEffect)row[3];
        public float m_time;
    }

    private const int GuideShapePoint = 3102;

    private BuffTriggerEffectType m_triggerEffectType;
    private BuffTriggerType m_triggerType;
    private Object_Damage? _result;
    // Seconds between two effects, and since the last one.
    private float m_singleTime, m_triggerTime;
    private List<AuraData>? m_auraList;
    // It controls its holder now.
    private bool _controls;
    // Whether this client ran the fight when the buff took effect. Its end may come when the next map's rules already apply.
    private bool _ranFight;

    private static bool IsLocalMode => GameSceneManager.Instance.isLocalMode;
    private Character? Caster => GameSceneManager.Instance.FindEntity(m_casterId) as Character;

    private void InitTriggers(BuffBaseData row, List<List<int>>? auras)
    {
        if (row.TriggerPara is [var period, var start, var end, ..])
        {
            m_singleTime = period / 1000f;
            if (period != 0) SetTriggerType(BuffTriggerType.Delta);
            if (start != 0) SetTriggerType(BuffTriggerType.Create);
            if (end != 0) SetTriggerType(BuffTriggerType.End);
        }
        if (row.BuffEffect is [var effect, ..]) m_triggerEffectType = (BuffTriggerEffectType)effect;
        m_auraList = auras?.Where(aura => aura is { Count: 5 }).Select(aura => new AuraData(aura)).ToList();
    }

    private bool HasTriggerType(BuffTriggerType type) => (m_triggerType & type) != 0;
    private void SetTriggerType(BuffTriggerType type) => m_triggerType |= type;

    /// <summary>Takes effect on its holder. A buff whose caster is gone only counts down.</summary>
    public void ActiveBuff()
    {
        if (Caster is not { } caster || _row is not { } row || m_target is not { } holder) return;
        LoadNormalVFX(holder);
        ChangeLook(holder, row, true);
        // A buff isn't applied if its parameter matches the class of a clearing buff that the caster already has.
        var kept = caster.BuffList.Find(buff => buff != this && buff.m_effectType == EBuffEffectType.ClearBuffWithType)
            ?.BuffType is [_, var kind, ..] && kind == m_effectParam;
        if (!kept) CreateBuffEffect();
        if (HasTriggerType(BuffTriggerType.Create)) TriggerBuffEffect();
        TriggerAuraEffect(BuffTriggerAuraType.Create, 0);
        TriggerAuraEffect(BuffTriggerAuraType.LayoutNumAchieve, 0);
        TriggerAuraEffect(BuffTriggerAuraType.LayoutNumLess, 0);
    }

    /// <summary>Takes its effect on its holder.</summary>
    public void CreateBuffEffect()
    {
        if (m_target is not { } holder || holder.IsDead() || _row is not { } row) return;
        PlaySfx(holder, row.BuffSound);
        _ranFight = IsLocalMode;
        if (m_effectType == EBuffEffectType.ChangeShape) ChangeShape(holder);
        else Control(holder, true);
    }

    /// <summary>Gives its holder back.</summary>
    /// <param name="isCleared">All of its holder's buffs end at once, and nothing follows from their end.</param>
    /// <param name="isReplaced">Another buff of its kind takes its place, and nothing of this kind follows.</param>
    public void ReleaseBuffEffect(bool isCleared = false, bool isReplaced = false)
    {
        if (m_target is not { } holder || _row is not { } row) return;
        PlaySfx(holder, row.BuffOverSound);
        ChangeLook(holder, row, false);
        LoadReleaseVFX(holder);
        if (!isCleared)
        {
            if (HasTriggerType(BuffTriggerType.End)) TriggerBuffEffect();
            TriggerAuraEffect(BuffTriggerAuraType.End, 0, isReplaced);
        }
        if (m_effectType == EBuffEffectType.ChangeShape) ResetShape(holder);
        else Control(holder, false);
    }

    // Where the server runs the fight, its flags control the character instead.
    private void Control(Character holder, bool on)
    {
        _controls = on;
        // Another buff may still do the same.
        if (!on && m_effectType != EBuffEffectType.ClearBuffWithType && holder.BuffList.Exists(IsSameControl)) return;
        switch (m_effectType)
        {
            case EBuffEffectType.Swim when _ranFight: holder.SetHardControl(EHardControlType.Dizzy, on); break;
            case EBuffEffectType.Freeze when _ranFight: holder.SetSoftControl(ESoftControlType.NoMove, on); break;
            case EBuffEffectType.Invincible when _ranFight: holder.SetFlag(ECharacterFlag.Invincible, on); break;
            case EBuffEffectType.Fear when _ranFight: holder.SetHardControl(EHardControlType.Fear, on); break;
            case EBuffEffectType.Ice when _ranFight: holder.SetHardControl(EHardControlType.Ice, on); break;
            case EBuffEffectType.Silent when holder.IsLocal() && on: holder.skillComponent?.AddSilentSkill(m_effectParam); break;
            case EBuffEffectType.Silent when holder.IsLocal(): holder.skillComponent?.RemoveSilentSkill(m_effectParam); break;
            case EBuffEffectType.ClearBuffWithType when on: ClearBuffWithType(); break;
            case EBuffEffectType.ClearBuffWithType: ResetBuffWithType(); break;
        }
    }

    private bool IsSameControl(BuffInstance other) => other._controls && other.m_effectType == m_effectType
        && (m_effectType != EBuffEffectType.Silent || other.m_effectParam == m_effectParam);

    private void ClearBuffWithType() => Suspended().ForEach(buff => buff.ReleaseBuffEffect());

    private void ResetBuffWithType()
    {
        if (Caster?.BuffList.Exists(other => other != this && other.m_effectType == m_effectType && other.m_effectParam == m_effectParam) != true)
            Suspended().ForEach(buff => buff.Resume());
    }

    private void Resume()
    {
        if (m_target is { } holder && _row is { } row) ChangeLook(holder, row, true);
        CreateBuffEffect();
    }

    // Returns a copy, because ending the buffs may change the caster's list. Clearing buffs leave each other alone, or they would never finish.
    private List<BuffInstance> Suspended() => Caster?.BuffList.FindAll(buff =>
        buff.m_effectType != EBuffEffectType.ClearBuffWithType && buff.BuffType is [_, var kind, ..] && kind == m_effectParam) ?? [];

    private void ChangeShape(Character holder)
    {
        var row = TransformModelData.Get(m_effectParam);
        var guide = GameSceneManager.Instance.IsGuideScene;
        if (row != null && (holder.IsLocalPlayer() || holder.IsPatternEntity()))
        {
            if (holder.IsXPTransform() && holder.skillComponent is { } skills) skills.UpdateEnough(skills.XPSkill);
            if (guide) WebTools.sendPointer(GuideShapePoint, 0, "");
            else if (row.IsXP != 1 && row.SkillMain is { } own) holder.InitTransformSkill(own, row.Type);
        }
        // What the last shape lends isn't the holder's own.
        if (_ranFight) holder.ResetAttribute();
        if (guide || !GameSceneManager.Instance.IsSettling) holder.TransformID = (uint)m_effectParam;
        if (_ranFight) holder.InitTransformAttribute();
        _controls = true;
    }

    private bool BringsSkills => TransformModelData.Get(m_effectParam) is { IsXP: not 1 } && !GameSceneManager.Instance.IsGuideScene;

    private void ResetShape(Character holder)
    {
        _controls = false;
        var other = holder.BuffList.FindLast(IsSameControl);
        var isReplaced = other != null && holder.TransformID == other.m_effectParam;
        if (_ranFight && !isReplaced) holder.ResetAttribute();
        if (BringsSkills && !(isReplaced && other!.BringsSkills)) holder.skillComponent?.Reset();
        if (isReplaced) return;
        holder.TransformID = 0;
        other?.CreateBuffEffect();
    }

    private void UpdateTrigger(float dt)
    {
        m_triggerTime += dt;
        if (m_triggerTime < m_singleTime) return;
        // What is left over doesn't count: slow frames would save up effects, which then come all at once.
        m_triggerTime = 0;
        TriggerBuffEffect();
    }

    private void TriggerBuffEffect()
    {
        if (!IsLocalMode || m_target is not { } holder || holder.IsDead() || _row is not { } row) return;
        switch (m_triggerEffectType)
        {
            case BuffTriggerEffectType.Damage or BuffTriggerEffectType.Cure when Caster is { } caster:
                var result = _result ??= new Object_Damage { m_objectId = holder.code };
                if (m_triggerEffectType == BuffTriggerEffectType.Damage) CombatUtils.FinalDamage(caster, holder, row, result, m_attrPara);
                else CombatUtils.FinalCure(caster, holder, row, result, m_attrPara);
                CombatUtils.CalcHP(caster, holder, result, false, true);
                break;
            case BuffTriggerEffectType.Shield: m_shieldValue = BuffManager.Instance.SetShieldValue(m_targetId, m_casterId, m_buffId); break;
            case BuffTriggerEffectType.Rage when Caster != null && row.BuffEffect is [_, _, var rage, ..]:
                holder.CurrentRage = (uint)Math.Max(holder.CurrentRage + rage, 0);
                break;
            case BuffTriggerEffectType.HolyShield: BuffManager.Instance.HolyShieldRecovery(m_targetId, m_casterId, m_buffId); break;
        }
    }

    /// <summary>What the buff's shield absorbs while it is new; 0 without a shield.</summary>
    public ulong FullShield => m_triggerEffectType == BuffTriggerEffectType.Shield && HasTriggerType(BuffTriggerType.Create)
        ? BuffManager.Instance.SetShieldValue(m_targetId, m_casterId, m_buffId) : 0;

    private void TriggerAuraEffect(BuffTriggerAuraType type, float dt, bool isReplaced = false)
    {
        if (!IsLocalMode || m_target is not { } holder || m_auraList == null) return;
        foreach (var aura in m_auraList)
        {
            if (aura.m_type != type || !IsDue(aura, dt) || aura.m_targetType == BuffAuraTargetType.Target) continue;
            if (aura.m_triggerType == ESkillTriggerEffect.Buff && !(isReplaced && IsOwnKind(aura.m_effectParam)))
                BuffManager.Instance.AddLocalBuff(holder.code, holder.code, aura.m_effectParam);
            if (aura.m_triggerType == ESkillTriggerEffect.Skill) holder.UseSkill((uint)aura.m_effectParam, null, 0);
        }
    }

    private bool IsOwnKind(int buff) => buff == m_buffId || m_groupID != 0 && BuffBaseData.Get(buff)?.groupID == m_groupID;

    private bool IsDue(AuraData aura, float dt)
    {
        switch (aura.m_type)
        {
            case BuffTriggerAuraType.LayoutNumAchieve: return m_layoutNum >= aura.m_param;
            case BuffTriggerAuraType.LayoutNumLess: return m_layoutNum < aura.m_param;
            case BuffTriggerAuraType.Delta:
                aura.m_time += dt;
                if (aura.m_time < aura.m_param / 1000f) return false;
                aura.m_time = 0;
                return true;
            default: return true;
        }
    }
}
