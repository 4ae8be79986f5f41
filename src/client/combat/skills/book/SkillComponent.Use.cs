using Mirad;
using ZuzOzidi;

namespace VeRazov;

// From the request for a skill to the command that casts it.
public sealed partial class SkillComponent
{
    public const int MaxSkillPeriod = 60;

    /// <summary>Can the skill be used now? Returns the first reason against it.</summary>
    public EUseSkillError IsCanUseSkill(uint skillId)
    {
        if (IsSkillWaitCD(skillId)) return EUseSkillError.Cooldowm;
        if (m_owner?.IsPatternEntity() != true && !IsCostEnough(skillId) || !IsCountEnough(skillId))
            return EUseSkillError.NotEnoughCost;
        if (m_owner?.stateAutomat?.currentState == null || !SkillManager.Instance.CanCast(GetSkillProto(skillId, 1)))
            return EUseSkillError.Excepthion;
        return IsLimitUse(skillId) ? EUseSkillError.AbnormalState : EUseSkillError.None;
    }

    /// <summary>Is the skill silenced, or its owner unable to cast it? Passive skills don't depend on the owner's state.</summary>
    public bool IsLimitUse(uint skillID) => IsSilent(skillID)
        || !IsPassivitySkill(skillID) && (m_owner?.IsCanUseSkill() != true || GameSceneManager.Instance.IsCombatWait);

    /// <param name="target">Null to use the skill's own targeting rules.</param>
    /// <returns>Null when the skill is refused, and for passive skills, which need no command.</returns>
    public ActionCmd? UseSkill(uint id, List<ulong>? target)
    {
        if (Usable(id) is not { } proto) return null;
        if (target != null) return UseSkill(id, target, proto);
        var main = m_owner?.AI?.Aim(proto)
            ?? GameSceneManager.Instance.FindEntity(CombatUtils.GetSkillMainTarget(m_owner, proto, true)) as Character;
        return UseSkill(id, main, proto);
    }

    public ActionCmd? UseSkill(uint id, Character? target) => Usable(id) is { } proto ? UseSkill(id, target, proto) : null;

    private SkillProtoClient? Usable(uint id) => id != 0 && IsCanUseSkill(id) == EUseSkillError.None ? GetSkillProto(id, 1) : null;

    public ActionCmd? UseSkill(uint id, List<ulong>? target, SkillProtoClient skillProto, Vector2 dir = default, bool withServer = false)
    {
        if (!IsPassivitySkill(id)) return CreateUseSkillAction(skillProto.m_id, target, dir);
        CreatePassivitySkill(id, target, withServer);
        return null;
    }

    public ActionCmd? UseSkill(uint id, Character? target, SkillProtoClient skillProto, Vector2 dir = default)
    {
        if (!IsPassivitySkill(id)) return CreateUseSkillAction(skillProto.m_id, target, dir);
        CreatePassivitySkill(id, null, false);
        return null;
    }

    /// <summary>Starts a cast announced by the server, so no conditions are checked.</summary>
    public ActionCmd? UseSkillServer(uint id, List<ulong>? targets, Vector2 direction) =>
        GameSceneManager.Instance.IsCombatWait || GetSkillProto(id, 1) is not { } proto ? null : UseSkill(id, targets, proto, direction, true);

    public static ActionCmd CreateUseSkillAction(uint id, List<ulong>? target, Vector2 dir = default) =>
        UseSkillAction(id, target is { Count: > 0 } ? [.. target] : null, dir);

    public static ActionCmd CreateUseSkillAction(uint id, Character? target, Vector2 dir = default) =>
        UseSkillAction(id, target == null ? null : [target.code], dir);

    // The command keeps the list.
    private static ActionCmd UseSkillAction(uint id, List<ulong>? targets, Vector2 dir)
    {
        var action = ActionCmd.New();
        ActionCmdEx.SetId(action, EActionCmdId.UseSkill);
        action.m_period = MaxSkillPeriod;
        action.CreateWriter().Write(id).Write(dir);
        if (targets != null) action.SetUserData(targets);
        return action;
    }

    /// <summary>Creates a cast; null for an unknown skill, or one whose type can't be cast.</summary>
    public Skill? Create(Character owner, uint skillId) =>
        GetSkillProto(skillId, 1) is { } proto ? SkillManager.Instance.Create(owner, SkillManager.GenInstanceId(), proto) : null;

    /// <summary>The server has confirmed a cast. Its cool-down starts again, so that the next request isn't too early.</summary>
    public void ConfirmSkill(uint id)
    {
        // A late answer must not lock a skill that is ready again, or a held attack would falter.
        if (GetSkillCD(id) > 0) ResetSkillCD(id);
        SetSkillCount(id);
    }

    /// <summary>The cast takes effect: its cool-down starts, and it uses a charge.</summary>
    public void UseSkillSuccess(uint id)
    {
        if (GetSkillProto(id, 1) == null) return;
        ResetSkillCD(id);
        SetSkillCount(id);
    }

    /// <param name="async">Has no effect: skills always load in the background.</param>
    public void PreloadSkill(uint skillId, bool async, int lifeTrimTimes)
    {
        if (GetSkillProto(skillId, 1) is { } proto) SkillManager.Instance.PreloadSkill(true, proto, lifeTrimTimes);
    }

    /// <summary>Stores the time of a request, from which the time window for the combo's next skill is measured.</summary>
    public void ResetUseTime(uint skillID)
    {
        if (GetSkillData(skillID) is { } data) data.m_time = WallClock.Now;
    }

    /// <summary>Remembers how far a combo has come.</summary>
    public void SaveLastSkill(uint skillID)
    {
        foreach (var data in m_skillData.Values)
        {
            if (data.m_group?.m_skillList.Contains(skillID) != true) continue;
            data.m_group.m_lastSkill = skillID;
            return;
        }
    }

    /// <summary>The skill that a press of the button casts now: the next one of the combo, a variant, or the skill itself.</summary>
    public uint GetNextSkillID(uint baseSkill)
    {
        if (GetSkillData(baseSkill) is not { } data) return baseSkill;
        if (Combo(data) is { } combo && combo.Elapsed <= combo.Window) return combo.Next;
        if (data.m_proto?.m_randParam is not { } variants) return baseSkill;
        var roll = Dice.Range(0, 10001);
        foreach (var variant in variants)
        {
            if (variant is not [var weight, var id, ..]) continue;
            if (roll <= weight) return (uint)id;
            roll -= weight;
        }
        return baseSkill;
    }

    /// <summary>The remaining part of the time window for the combo's next skill, 0 to 1.</summary>
    public float GetNextSkillFill(uint baseSkill) =>
        GetSkillData(baseSkill) is { } data && Combo(data) is { Window: > 0 } combo && combo.Elapsed <= combo.Window
            ? (float)(1 - combo.Elapsed / combo.Window) : 0;

    // The skill after the last one cast, the time since then, and the time window, in milliseconds.
    private (uint Next, double Elapsed, uint Window)? Combo(SkillData data) =>
        data.m_group is { } group && GetSkillData(group.m_lastSkill) is { m_proto.m_combSkills: [var next, var window, ..] } last
            ? ((uint)next, (WallClock.Now - last.m_time).TotalMilliseconds, (uint)window) : null;

    public void InitLastSkill()
    {
        // AddLastSkill adds to these lists, so a copy is iterated.
        foreach (var id in (uint[])[.. m_skill[(int)SkillShowType.BaseSkill], .. m_skill[(int)SkillShowType.ActiveSkill]])
            if (id != 0) AddLastSkill(id);
    }

    /// <summary>Builds the combo that begins with a skill.</summary>
    public void AddLastSkill(uint id)
    {
        if (GetSkillData(id) is not { m_proto.m_combSkills: { Count: > 0 } follows } data) return;
        data.m_group = new SkillGroup(id);
        while (follows is { Count: > 0 })
        {
            var next = (uint)follows[0];
            // A combo may lead back to its start.
            if (data.m_group.m_skillList.Contains(next)) return;
            data.m_group.m_skillList.Add(next);
            follows = GetSkillProto(next, 1)?.m_combSkills;
        }
    }
}
