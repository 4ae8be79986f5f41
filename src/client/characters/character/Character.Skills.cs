using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

public partial class Character
{
    public virtual SkillComponent? skillComponent { get => m_skillComponent; set => m_skillComponent = value; }

    protected virtual void InitSkillComponent(EntityInitInfo initInfo)
    {
        if (IsPatternEntity() || IsNpc() || IsRobotEntity()) return;
        m_skillComponent ??= new SkillComponent();
        m_skillComponent.SetOwner(this);
    }

    protected virtual void ClearSkillComponent() => m_skillComponent?.Destroy();

    /// <returns>The skill's cool-down in seconds; 0 when it was refused.</returns>
    public virtual float UseSkill(uint id, List<ulong>? target, uint serial)
    {
        Unbuilt.Report();
        return 0;
    }

    public virtual float UseSkill(uint id, Character? target)
    {
        Unbuilt.Report();
        return 0;
    }

    public void OnTriggerSkill(ETriggerSkillType type) => Unbuilt.Report();

    public void UseSkillEnd(uint skill) => m_skillEnd?.Invoke(skill);

    /// <summary>Breaks off the skill in hand when it can be broken.</summary>
    public bool BreakSkill()
    {
        if (m_currentSkill != null) Unbuilt.Report();
        return true;
    }

    public bool FinishSkill()
    {
        m_currentSkill?.FinishSkill();
        return true;
    }

    public Skill? CurrentSkill { get => m_currentSkill; set => m_currentSkill = value; }

    public bool IsUseSkilling() => IsInState(EntityState.UseSkill | EntityState.MoveWithSkill)
        || m_actionController is { } queue && queue.GetActionNum() > 0 && queue.GetCmdType() == (int)EActionCmdId.UseSkill;

    public bool IsCanUseSkill() => m_stateAutomat?.currentState is { } state
        && (state.CanTransition(SA_Condition.UseSkill) || IsInState(EntityState.UseSkill)) && !GameSceneManager.Instance.IsCombatWait;

    public virtual uint GetAttackSkill()
    {
        Unbuilt.Report();
        return 0;
    }

    public virtual uint GetCureSkill() => 0;

    protected virtual float GetHitParameter() => DefaultHitParameter;

    /// <summary>A base attack that was asked for while another skill runs.</summary>
    public uint CacheBaseSkill { get => m_cacheBaseSkill; set => m_cacheBaseSkill = value; }

    protected void UpdateCacheBaseSkill(float dt)
    {
        if (m_cacheSkillTime <= 0) return;
        m_cacheSkillTime = Math.Max(m_cacheSkillTime - dt, 0);
        if (m_cacheSkillTime == 0) m_cacheBaseSkill = 0;
    }

    public Entity? GetCurSelectedTarget() =>
        m_curSelectedTargetId == 0 ? null : GameSceneManager.Instance.FindEntity(m_curSelectedTargetId);

    /// <summary>0 when nothing is selected, or what was selected is gone.</summary>
    public ulong GetCurSelectedTargetId()
    {
        if (GetCurSelectedTarget() == null) m_curSelectedTargetId = 0;
        return m_curSelectedTargetId;
    }

    public void ClearCurrentSelection() => m_curSelectedTargetId = 0;
}
