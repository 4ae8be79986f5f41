namespace Mirad;

/// <summary>The owner of a state machine: it evaluates the conditions and runs the states.</summary>
public interface IStateAutomatCallBack
{
    bool SA_CheckCondition(StateAutomatState state, int condition);
    void SA_OnFocusGain(StateAutomatState state);
    void SA_OnUpdate(StateAutomatState state, float dt);
    void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState);
}
