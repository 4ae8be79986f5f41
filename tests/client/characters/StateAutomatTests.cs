/*
 * Checks the order in which a state automat asks for conditions and reports entering, updating and
 * leaving its states. The test class is itself the callback: it answers conditions from _true and
 * logs the reports in _seen, which is compared as a whole at the end.
 */
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

public sealed class StateAutomatTests : IStateAutomatCallBack
{
    private const int First = 1, Second = 2;

    private sealed class State : StateAutomatState
    {
        private readonly uint _id;

        public State(uint id, params (int, EntityState)[] ways)
        {
            _id = id;
            RegisterTransitions(ways);
        }

        public override uint stateID() => _id;
    }

    /// <summary>
    /// Conditions that hold at the moment. The test changes the set between updates to trigger a
    /// transition.
    /// </summary>
    private readonly HashSet<int> _true = [];
    private readonly List<string> _seen = [];

    bool IStateAutomatCallBack.SA_CheckCondition(StateAutomatState state, int condition) => _true.Contains(condition);
    void IStateAutomatCallBack.SA_OnUpdate(StateAutomatState state, float dt) => _seen.Add($"update {state.stateID()}");
    void IStateAutomatCallBack.SA_OnFocusGain(StateAutomatState state) => _seen.Add($"enter {state.stateID()}");
    void IStateAutomatCallBack.SA_OnFocusLost(StateAutomatState state, StateAutomatState? next) => _seen.Add($"leave {state.stateID()}");

    [Fact]
    public void The_first_condition_wins_and_the_old_state_still_runs_in_that_frame()
    {
        var automat = new StateAutomat(this);
        // Both conditions become true together, so the order of registration decides: Move is
        // listed before UseSkill and wins. The repeated way to Move must not cause a second entry.
        automat.AddState(new State((uint)EntityState.Idle, (First, EntityState.Move), (Second, EntityState.UseSkill), (First, EntityState.Move)));
        automat.AddState(new State((uint)EntityState.Move));
        automat.AddState(new State((uint)EntityState.UseSkill));
        automat.SetEnterState((uint)EntityState.Idle);
        automat.Enter();
        automat.Update(0);
        _true.UnionWith([First, Second]);
        automat.Update(0);
        automat.Update(0);
        uint idle = (uint)EntityState.Idle, move = (uint)EntityState.Move;
        // The list is exact, so an extra callback fails too. Three updates yield two update
        // entries, and Move, which has no ways out, stays although the conditions still hold.
        Assert.Equal([$"enter {idle}", $"update {idle}", $"leave {idle}", $"enter {move}", $"update {move}"], _seen);
    }
}
