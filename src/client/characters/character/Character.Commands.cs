using Mirad;
using ZuzOzidi;

namespace VeRazov;

// Translates queued commands into the control command, and decides when that changes the character's state.
public partial class Character
{
    public QActionCmdController? QueueActionCmdController => m_actionController as QActionCmdController;

    // A newer command replaces a player's current one; monsters and NPCs execute all of them in order.
    public override bool ActionCmd_HandlePopFront(ActionCmd frontAction, ActionCmd lastAction) =>
        CurrentCareer is not (Career.Monster or Career.Npc);

    /// <summary>Always returns false, so the command is translated again in each frame until it ends or is replaced.</summary>
    public override bool ActionCmd_Translate(ActionCmd action, CtrCmd cmd)
    {
        var id = ActionCmdEx.GetId(action);
        if (id is EActionCmdId.Move or EActionCmdId.BeAttacked or EActionCmdId.UseSkill
            or EActionCmdId.Bonfire or EActionCmdId.MoveBreak or EActionCmdId.SceneJump)
        {
            ActionCmdEx.SetId(cmd, id);
            cmd.CopyFrom(action);
        }
        return false;
    }

    public override bool SA_CheckCondition(StateAutomatState state, int condition)
    {
        if (m_actionController == null || !state.IsCanTransition(condition)) return false;
        return condition switch
        {
            SA_Condition.StateEnd => true,
            SA_Condition.Move => Is(EActionCmdId.Move),
            SA_Condition.UseSkill => Is(EActionCmdId.UseSkill),
            SA_Condition.BeAttacked => Is(EActionCmdId.BeAttacked),
            SA_Condition.Bonfire => Is(EActionCmdId.Bonfire),
            SA_Condition.SceneJump => Is(EActionCmdId.SceneJump),
            SA_Condition.Dead => HasFlag(ECharacterFlag.Dead),
            SA_Condition.HardControl => HasHardControl(),
            SA_Condition.MoveBreak => HasMoveBreak() && !GameSceneManager.Instance.IsAtRest,
            _ => false,
        };

        bool Is(EActionCmdId id) => m_actionController.GetCmdType() == (int)id;
    }

    /// <summary>Can the condition end the current state now?</summary>
    public bool IsCanToState(int disState) =>
        m_stateAutomat?.currentState is { } state && state.CanTransition(disState) && state.IsCanTransition(disState);

    public virtual bool IsEntityState(uint state) => m_stateAutomat?.currentState?.stateID() == state;

    protected bool IsInState(EntityState states) =>
        m_stateAutomat?.currentState is { } state && (state.stateID() & (uint)states) != 0;

    /// <summary>Does it walk, or is it about to?</summary>
    public bool IsMoveState()
    {
        if (m_stateAutomat?.currentState == null) return false;
        return IsInState(EntityState.Move | EntityState.MoveWithSkill) || HasMoveCommand;
    }

    /// <summary>Is a walk its current or next command? It may be so before the character has a state.</summary>
    public bool HasMoveCommand =>
        FrontCommand == EActionCmdId.Move || m_actionController?.GetCmdType() == (int)EActionCmdId.Move;

    public bool IsJumpState()
    {
        if (m_stateAutomat?.currentState == null) return false;
        return IsInState(EntityState.SceneJump) || FrontCommand == EActionCmdId.SceneJump;
    }

    // A hit doesn't stop a player's walk or cast, nor what the server orders. Those ordered in the same frame haven't started yet.
    private bool IsAboutToAct =>
        (IsPlayer() || !GameSceneManager.Instance.isLocalMode) && FrontCommand is EActionCmdId.Move or EActionCmdId.UseSkill;

    private EActionCmdId FrontCommand =>
        m_actionController?.imp.GetCurrent()?.m_cmd is { } cmd ? ActionCmdEx.GetId(cmd) : EActionCmdId.UnDefine;
}
