namespace Mirad;

/// <summary>A small state machine. Its owner evaluates the conditions and runs the states.</summary>
public sealed class StateAutomat(IStateAutomatCallBack iface)
{
    private readonly Dictionary<uint, StateAutomatState> m_states = [];
    private readonly IStateAutomatCallBack m_callBack = iface;
    private StateAutomatState? m_currentState, m_enterState, m_nextState;
    private bool m_transitToNextState;

    public StateAutomatState? currentState => m_currentState;

    public bool IsEntered() => m_currentState != null;

    /// <summary>Replaces a state with the same id.</summary>
    public void AddState(StateAutomatState state)
    {
        m_states[state.stateID()] = state;
        state.parent = this;
    }

    public void SetEnterState(uint stateid) => m_enterState = GetState(stateid);

    private StateAutomatState? GetState(uint stateId) => m_states.GetValueOrDefault(stateId);

    /// <summary>The enter state gains focus in the next update.</summary>
    public void Enter()
    {
        m_currentState = null;
        TransitTo(m_enterState);
    }

    /// <summary>The switch happens in the next update; id 0 leaves the state machine without a state.</summary>
    public void RequestTransitionTo(uint stateId) => TransitTo(GetState(stateId));

    private void TransitTo(StateAutomatState? state)
    {
        m_nextState = state;
        m_transitToNextState = true;
    }

    public void Update(float dt)
    {
        if (m_currentState != null)
        {
            CheckTransitions(m_currentState);
            // The old state is still updated in the frame of the switch.
            if (m_currentState != null) OnUpdate(m_currentState, dt);
        }
        if (m_transitToNextState) Switch();
    }

    private void CheckTransitions(StateAutomatState state)
    {
        for (var i = 0; i < state.numTransitions(); i++)
        {
            var (condition, target) = state.TransitionAt(i);
            if (!CheckCondition(state, condition)) continue;
            RequestTransitionTo(target);
            return;
        }
    }

    private void Switch()
    {
        var next = m_nextState;
        if (m_currentState != null) OnFocusLost(m_currentState, next);
        m_currentState = next;
        m_transitToNextState = false;
        if (next != null) OnFocusGain(next);
    }

    private bool CheckCondition(StateAutomatState state, int condition) => m_callBack.SA_CheckCondition(state, condition);

    private void OnFocusGain(StateAutomatState state) => m_callBack.SA_OnFocusGain(state);

    private void OnUpdate(StateAutomatState state, float dt) => m_callBack.SA_OnUpdate(state, dt);

    private void OnFocusLost(StateAutomatState state, StateAutomatState? next)
    {
        m_callBack.SA_OnFocusLost(state, next);
        state.m_nextParam = 0;
    }

    public void Exit()
    {
        if (m_currentState == null) return;
        m_nextState = null;
        OnFocusLost(m_currentState, null);
        m_currentState = null;
    }

    /// <summary>Leaves the current state; the next <see cref="Enter"/> starts over.</summary>
    public void Reset()
    {
        if (m_currentState != null) OnFocusLost(m_currentState, null);
        m_currentState = m_nextState = null;
        m_transitToNextState = false;
    }
}
