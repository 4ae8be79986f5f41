/*
 * Hands a short standing action to one SA_Child, picked on focus from the move-break flags that
 * the owner has at that moment. Update, Refresh, the loss of focus and the decision about
 * transitions are passed on to this child. Flags that change later don't swap the child until the
 * state gains focus again.
 */
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Stands still for a short action: a rescue, collecting, or a gesture. Any other command interrupts it.</summary>
public sealed class SA_MoveBreak : CharacterAutomatState
{
    private SA_Child? m_moveBreakState;

    public SA_MoveBreak() => RegisterTransitions([
        (SA_Condition.UseSkill, EntityState.UseSkill), (SA_Condition.StateEnd, EntityState.Idle), (SA_Condition.Dead, EntityState.Dead),
        (SA_Condition.HardControl, EntityState.HardControl), (SA_Condition.Move, EntityState.Move),
            (SA_Condition.BeAttacked, EntityState.BeAttacked)]);

    public override uint stateID() => (uint)EntityState.MoveBreak;

    /// <summary>
    /// Without a child nothing is left to wait for, so each condition is allowed.
    /// </summary>
    public override bool IsCanTransition(int condition) => m_moveBreakState?.IsCanTransition(condition) ?? true;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        m_moveBreakState = CreatMoveBreak();
        m_moveBreakState?.SA_OnFocusGain(state);
    }

    private SA_Child? CreatMoveBreak()
    {
        // The order of the tests is the priority: with Collect and Show both set, MB_Collect is
        // made and Show is passed over.
        if (m_owner.HasMoveBreak(EMoveBreakType.HelpPlayer)) return new MB_HelpPlayer(m_owner);
        if (m_owner.HasMoveBreak(EMoveBreakType.Collect)) return new MB_Collect(m_owner);
        if (m_owner.HasMoveBreak(EMoveBreakType.InBattleState)) return new MB_BattleState(m_owner);
        return m_owner.HasMoveBreak(EMoveBreakType.Show) ? new MB_Show(m_owner) : null;
    }

    public override void Update(float dt)
    {
        // At rest the child gets no time, so whatever it counts in Update stands still.
        if (!GameSceneManager.Instance.IsAtRest) m_moveBreakState?.Update(dt);
    }

    public override void Refresh(bool flag) => m_moveBreakState?.Refresh(flag);

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState) =>
        m_moveBreakState?.SA_OnFocusLost(state, nextState);
}
