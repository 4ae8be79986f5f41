using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using ZuzOzidi;

namespace VeRazov;

// The character's skills, and the one being cast.
public partial class Character
{
    protected partial class Life
    {
        public Skill? Skill;
        public (ClipState Clip, float Speed)? HeldSwing;
        public ulong SelectedTarget;
        public uint NextBaseSkill;
        public float NextBaseSkillLeft;
    }

    public virtual SkillComponent? skillComponent { get => m_skillComponent; set => m_skillComponent = value; }

    protected virtual void InitSkillComponent(EntityInitInfo initInfo)
    {
        if (IsPatternEntity() || IsNpc() || IsRobotEntity()) return;
        m_skillComponent ??= new SkillComponent();
        m_skillComponent.SetOwner(this);
    }

    protected virtual void ClearSkillComponent() => m_skillComponent?.Destroy();

    /// <summary>What a monster can do by itself.</summary>
    public void InitSkillList(List<int>? skills)
    {
        if (m_skillComponent == null || skills == null) return;
        m_skillComponent.Initialize(skills);
        InitPrivateCinematic("");
    }

    public void InitSkillList(List<SkillFix>? fixes)
    {
        if (m_skillComponent == null) return;
        m_skillComponent.Initialize(fixes ?? []);
        InitPrivateCinematic("");
    }

    public void InitSkillList(List<SkillBase> skills, List<BindSkillBase> bound)
    {
        if (m_skillComponent == null) return;
        m_skillComponent.Initialize(skills, bound, true);
        InitPrivateCinematic("");
    }

    /// <returns>The skill's cool-down in seconds; 0 when it was refused.</returns>
    public virtual float UseSkill(uint id, List<ulong>? target = null, uint serial = 0) => CreateSkill(id, target, serial) ? CoolDownOf(id) : 0;

    public virtual float UseSkill(uint id, Character? target) => CreateSkill(id, target) ? CoolDownOf(id) : 0;

    private float CoolDownOf(uint skill) => skillComponent?.GetSkillProto(skill, 1)?.m_coolDown ?? 0;

    /// <summary>Interrupts the current action and starts a skill, if that is allowed.</summary>
    /// <param name="target">Null to let the skill choose its targets.</param>
    public bool CreateSkill(uint id, List<ulong>? target, uint serial) => Order(id, skillComponent?.UseSkill(id, target));

    public bool CreateSkill(uint id, Character? target) => Order(id, skillComponent?.UseSkill(id, target));

    private bool Order(uint skill, ActionCmd? command)
    {
        if (command == null || m_actionController == null) return false;
        m_actionController.StopAction();
        QueueActionCmdController?.QueueActionImmediately(command);
        skillComponent!.ResetUseTime(skill);
        return true;
    }

    /// <summary>Changes from the current skill into another.</summary>
    public bool TransitionSkill(uint id) => _life.Skill != null && CreateSkill(id, null, 0);

    public void TransitionPersuitSkill(uint id)
    {
        if (_life.Skill?.Target is { BattleHp: not 0 } target && IsInSkillRange(target, id)) TransitionSkill(id);
    }

    public bool IsInSkillRange(Character target, uint skillID) =>
        CombatUtils.GetSkillMaxRange(this, target, skillID) >= GetDistance2d(target.position);

    public void OnTriggerSkill(ETriggerSkillType type) => skillComponent?.OnTriggerSkill(type);

    public void UseSkillEnd(uint skill) => Listeners.Tell(_listeners.SkillEnd, skill, static (l, skill) => l(skill));

    /// <summary>Interrupts the current skill if it can be interrupted.</summary>
    public bool BreakSkill()
    {
        if (_life.Skill is not { SkillDef.m_canBreak: true } skill || HasFlag(ECharacterFlag.ReforceAnim))
            return true;
        GameSceneManager.Instance.ClearSkinPhantom();
        skill.BreakSkill();
        return true;
    }

    /// <summary>
    /// Takes back what its casts have done to the picture and to its body. Those that can't be interrupted go on, but it would last as long as
    /// the world waits for a cinematic or a dialogue.
    /// </summary>
    internal void EndCastLook()
    {
        foreach (var cast in skillComponent?.SkillCache.Skills ?? [])
        {
            cast.EndPostProcess();
            cast.ResetBody();
        }
    }

    /// <summary>Holds the swing while its cast rests, or the blow would later land without one.</summary>
    internal void HoldSwing(bool holds)
    {
        if (holds)
        {
            if (CurrentSkill == null || animation?.animationState is not { } swing) return;
            _life.HeldSwing = (swing, swing.Speed);
            swing.Speed = 0;
        }
        else if (_life.HeldSwing is ({ } held, var speed))
        {
            _life.HeldSwing = null;
            // It may have been played anew.
            if (held.Speed == 0) held.Speed = speed;
        }
    }

    public bool FinishSkill()
    {
        _life.Skill?.FinishSkill();
        return true;
    }

    /// <summary>The skill being cast. Passive skills run beside it.</summary>
    public Skill? CurrentSkill
    {
        get => _life.Skill;
        set
        {
            if (value == null || skillComponent?.IsPassivitySkill(value.SkillID) != true) _life.Skill = value;
        }
    }

    public bool IsUseSkilling() => m_stateAutomat != null && (IsInState(EntityState.UseSkill | EntityState.MoveWithSkill)
        || m_actionController is { } queue && queue.GetActionNum() > 0 && queue.GetCmdType() == (int)EActionCmdId.UseSkill);

    public bool IsUsingActiveSkill() => IsUsing(SkillShowType.ActiveSkill, SkillShowType.ActiveSkill);

    /// <summary>Is it, or its pet, casting a finishing skill?</summary>
    public bool IsUsingSpecSkill() => HasFlag(ECharacterFlag.ReforceAnim) || IsUsing(SkillShowType.ReforceSkill, SkillShowType.XPSkill);

    private bool IsUsing(SkillShowType first, SkillShowType second)
    {
        if (m_stateAutomat?.currentState == null) return false;
        if (_life.Skill?.SkillDef is { } cast && (cast.m_showType == first || cast.m_showType == second))
            return true;
        if (!IsInState(EntityState.UseSkill) || m_actionController?.GetCmdType() != (int)EActionCmdId.UseSkill)
            return false;
        var ordered = m_actionController.GetCmd().CreateReader()?.Read<uint>() ?? 0;
        return skillComponent?.GetSkillProto(ordered, 1) is { } next && (next.m_showType == first || next.m_showType == second);
    }

    public bool IsCanUseSkill() => m_stateAutomat?.currentState is { } state
        && (state.CanTransition(SA_Condition.UseSkill) || IsInState(EntityState.UseSkill)) && !GameSceneManager.Instance.IsCombatWait;

    /// <summary>The skill that an automatic attack uses now: preferably an active skill, otherwise a base one; 0 for none.</summary>
    public virtual uint GetAttackSkill() =>
        FirstUsable(SkillShowType.ActiveSkill) is not 0 and var active ? active : FirstUsable(SkillShowType.BaseSkill);

    private uint FirstUsable(SkillShowType type)
    {
        if (skillComponent is not { } skills) return 0;
        var candidates = skills.GetSkills(type, SkillIndexType.Self);
        uint found = 0;
        foreach (var candidate in candidates)
        {
            var next = skills.GetNextSkillID(candidate);
            if (skills.IsCanUseSkill(next) != EUseSkillError.None || !HasTarget(next)) continue;
            found = next;
            break;
        }
        ListPool<uint>.Release(candidates);
        return found;
    }

    /// <summary>A skill that is only for others than are there must not keep the rest from being cast.</summary>
    protected bool HasTarget(uint skill) => CombatUtils.HasTarget(this, skill);

    public virtual uint GetCureSkill() => 0;

    protected virtual float GetHitParameter() => DefaultHitParameter;

    /// <summary>A base attack requested while another skill runs. It is kept for a moment.</summary>
    public uint CacheBaseSkill
    {
        get => _life.NextBaseSkill;
        set
        {
            _life.NextBaseSkill = value;
            if (value != 0) _life.NextBaseSkillLeft = (globalSetupData.Get("combo_ResponseTime")?.Param ?? 0) / 1000f;
        }
    }

    protected void UpdateCacheBaseSkill(float dt)
    {
        if (_life.NextBaseSkillLeft <= 0) return;
        _life.NextBaseSkillLeft = Math.Max(_life.NextBaseSkillLeft - dt, 0);
        if (_life.NextBaseSkillLeft == 0) _life.NextBaseSkill = 0;
    }

    public Entity? GetCurSelectedTarget() =>
        _life.SelectedTarget == 0 ? null : GameSceneManager.Instance.FindEntity(_life.SelectedTarget);

    /// <summary>0 when nothing is selected, or the selected character is gone.</summary>
    public ulong GetCurSelectedTargetId()
    {
        if (GetCurSelectedTarget() == null) _life.SelectedTarget = 0;
        return _life.SelectedTarget;
    }

    public void ClearCurrentSelection() => _life.SelectedTarget = 0;

    /// <summary>The direction to a slot of the selected target; the character's own direction if both are at the same point.</summary>
    public Vector3 GetCurSelectedTargetDirection(SlotTool.Slot slot = SlotTool.Slot.UnDefined)
    {
        const float OnTop = 0.001f;
        if (GetCurSelectedTarget()?.transform.OrNull() is not { } target) return GetFacingDirection();
        var way = SlotTool.GetSlotTransform(target, slot).Position - position;
        return way.LengthSquared > OnTop ? way.Normalized : GetFacingDirection();
    }
}
