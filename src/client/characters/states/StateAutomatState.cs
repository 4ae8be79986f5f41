using ZuzOzidi;

namespace Mirad;

/// <summary>One state of a state machine, with an ordered list of the conditions that end it.</summary>
public abstract class StateAutomatState
{
    /// <summary>A parameter for the next time the state gains focus, such as a cross-fade time in seconds.</summary>
    public float m_nextParam;

    private readonly List<(int Condition, uint Target)> m_transitions = [];

    public StateAutomat? parent { get; internal set; }

    public int numTransitions() => m_transitions.Count;

    public abstract uint stateID();

    /// <summary>The id in decimal.</summary>
    public string name() => stateID().ToString();

    /// <summary>
    /// Conditions are checked in the order in which they are registered; registering one again only changes its target.
    /// A target of 0 leaves the state machine without a state.
    /// </summary>
    protected void RegisterTransition(int condition, EntityState target)
    {
        var known = m_transitions.FindIndex(transition => transition.Condition == condition);
        if (known < 0) m_transitions.Add((condition, (uint)target));
        else m_transitions[known] = (condition, (uint)target);
    }

    protected void RegisterTransitions(ReadOnlySpan<(int Condition, EntityState Target)> transitions)
    {
        foreach (var (condition, target) in transitions) RegisterTransition(condition, target);
    }

    internal (int Condition, uint Target) TransitionAt(int index) => m_transitions[index];

    public bool CanTransition(int condition)
    {
        foreach (var transition in m_transitions)
            if (transition.Condition == condition) return true;
        return false;
    }

    /// <summary>Lets the state refuse a transition.</summary>
    public virtual bool IsCanTransition(int condition) => true;

    public virtual void Update(float dt) { }

    /// <summary>Called when the data that the state works on has changed while it runs.</summary>
    public virtual void Refresh(bool flag) { }

    public virtual void SA_OnFocusGain(StateAutomatState state, Entity host) { }

    public virtual void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState) { }
}
