/*
 * Turns the owner's current use-skill command into a running Skill. CreateSkillInstance reads the
 * command, creates and initialises the skill, puts it into the skill cache, and then informs the
 * AI, the battle UI and the cinematics. Update only looks for a command whose serial differs from
 * _served and casts it. IsCanTransition holds the state while a cast runs or a new command waits,
 * and losing focus normally takes the served command off the controller.
 */
using Mirad.Engine;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Casts the skill of the use-skill command. The cast itself is updated by the character's skill cache.</summary>
public class SA_UseSkill : CharacterAutomatState
{
    // The publisher's statistics count how many new players get as far as this skill.
    private const int GuideSkill = 4011, GuideSkillPoint = 3028;

    private Skill? m_skill;
    // Serial of the command that the skill was cast for.
    private uint _served;

    public SA_UseSkill() : this(
        (SA_Condition.Dead, EntityState.Dead), (SA_Condition.StateEnd, EntityState.Idle), (SA_Condition.Move, EntityState.MoveWithSkill),
        (SA_Condition.HardControl, EntityState.HardControl), (SA_Condition.BeAttacked, EntityState.BeAttacked))
    {
    }

    protected SA_UseSkill(params ReadOnlySpan<(int, EntityState)> transitions) => RegisterTransitions(transitions);

    public Skill? currentSkill => m_skill;

    public override uint stateID() => (uint)EntityState.UseSkill;

    public override bool IsCanTransition(int condition)
    {
        if (m_owner == null) return false;
        // A new command is cast before any transition, unless the caster can't act any more.
        if (m_owner.CurrentSkill is not { CurState: { } stage } running)
            return condition is SA_Condition.Dead or SA_Condition.HardControl || !HasNewOrder;
        // While a cast runs, StateEnd passes only if the skill IsChanged and the current command
        // is a move; otherwise it waits until the owner's current skill or its stage is gone.
        return condition switch
        {
            SA_Condition.Move => running.CanMove(),
            SA_Condition.BeAttacked => !stage.IsStateFinish() && m_owner.IsMonster() && !m_owner.IsMonsterBoss()
                && GameSceneManager.Instance.isLocalMode,
            SA_Condition.StateEnd => running.IsChanged && m_controlCmd != null && ActionCmdEx.GetId(m_controlCmd) == EActionCmdId.Move,
            // Death and stun interrupt the skill first.
            _ => false,
        };
    }

    /// <summary>
    /// The current command can be of another kind, such as a move, so its id is checked before its
    /// data is read as a skill.
    /// </summary>
    private bool IsOrdered => m_controlCmd != null && ActionCmdEx.GetId(m_controlCmd) == EActionCmdId.UseSkill;

    /// <summary>
    /// The serial tells two casts of the same skill apart: after serial 7 was served, a command
    /// with 7 is the old one and one with 8 is new.
    /// </summary>
    private bool HasNewOrder => IsOrdered && m_controlCmd!.action?.serial != _served;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        CreateSkillInstance();
    }

    public override void Update(float dt)
    {
        // Fetched again in each frame, because HasNewOrder and IsCanTransition judge by the
        // command held here.
        m_controlCmd = m_owner.actionCmdController?.GetCmd();
        if (!HasNewOrder) return;
        // Only a skill marked IsWillBreak is broken off; the new command is cast either way.
        if (m_owner.CurrentSkill is { IsWillBreak: true } running) running.BreakSkill();
        CreateSkillInstance();
    }

    private void CreateSkillInstance()
    {
        if (m_owner.IsLocalPlayer())
        {
            m_owner.IsBattleState = true;
            m_owner.SetMoveBreak(EMoveBreakType.InBattleState, false);
        }
        m_controlCmd = m_owner.actionCmdController?.GetCmd();
        // A command that can't be cast is stopped, so that it doesn't stay at the controller.
        if (m_owner.skillComponent is not { } skills || !IsOrdered || m_controlCmd!.CreateReader() is not { } reader)
        {
            m_owner.actionCmdController?.StopAction();
            return;
        }
        // Noted before the cast is tried, so that a serial whose skill can't be created isn't
        // tried again.
        _served = m_controlCmd.action?.serial ?? 0;
        // The reads must keep the order of the data, id before direction. The targets aren't part
        // of it; they travel as user data and may be null.
        var id = reader.Read<uint>();
        var direction = reader.Read<Vector2>();
        var targets = m_controlCmd.GetUserData() as List<ulong>;
        m_skill = skills.Create(m_owner, id);
        if (m_skill?.SkillDef is not { } proto)
        {
            // A cast that failed to start never ends, so its command has to be removed here.
            m_owner.actionCmdController?.StopAction();
            return;
        }
        // These three kinds of skill leave the player mounted.
        if (proto.m_showType is not (SkillShowType.ForwardRoll or SkillShowType.FlyForward or SkillShowType.MountForward))
            (m_owner as Player)?.GetOff();
        skills.SkillCache.EnCache(m_skill);
        m_skill.Dirction = direction;
        m_skill.InitSkill(targets, false);
        skills.SaveLastSkill(id);
        skills.UpdateEnough(id);
        m_owner.AI?.UseSkillStart(id);
        Tell(proto, targets);
    }

    /// <summary>
    /// Runs last, because PlayCinematic relies on m_skill being set.
    /// </summary>
    private void Tell(SkillProtoClient proto, List<ulong>? targets)
    {
        var hasCinematic = !string.IsNullOrEmpty(proto.m_cinematic);
        if (m_owner is Monster monster)
        {
            if (monster.MonsterBaseData is { IsCinematics: not 0 } && proto.m_showType == SkillShowType.ActiveSkill)
                PlayCinematic(true);
            GameSig.Dymic.emit_MonsterUseSkill(monster, (int)proto.m_id);
        }
        if (m_owner.IsLocalPlayer())
        {
            if (proto.m_showType == SkillShowType.XPSkill) BattleUIManager.Instance.UseXPSkill();
            if (hasCinematic) PlayCinematic(proto.m_showType != SkillShowType.Pursuit);
            // Matches only a list with at least one target; null or an empty list leaves the
            // displayed target as it is.
            if (targets is [var first, ..]) BattleUIManager.Instance.OnPlayerTargetChanged(first);
        }
        if (m_owner.IsPet() && hasCinematic) PlayCinematic(true);
        if (proto.m_id == GuideSkill && GameSceneManager.Instance.IsGuideScene)
            WebTools.sendPointer(GuideSkillPoint, 0, "");
    }

    private void PlayCinematic(bool hideBattleUI) => SkillCinematic.Play(m_owner, m_skill!, hideBattleUI);

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        // The cast continues while its caster walks.
        if (nextState?.stateID() == (uint)EntityState.MoveWithSkill) return;
        // A command that wasn't cast yet is kept for the next time this state is entered, but hard
        // control drops it too.
        var drops = !HasNewOrder || nextState?.stateID() == (uint)EntityState.HardControl;
        if (m_owner.actionCmdController is { } controller && IsOrdered && drops && m_controlCmd!.action is { } action)
            controller.StopAction(action);
        (m_owner as Player)?.ResetFlyStateDelayTime();
    }
}
