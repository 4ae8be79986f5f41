/*
 * Tests StateMachine by logging what it calls on fake states. Every State writes its calls into
 * the one list that Make hands it, so the order across several states can be checked. PushState
 * waits for Update to take effect, while ChangeState enters the new state before it returns.
 * Expect compares the log and then empties it, so each later Expect covers only what came after
 * the one before.
 */
using Xunit;

namespace Mirad.Tests;

public sealed class StateMachineTests
{
    private readonly StateMachine _states = new();
    private readonly List<string> _calls = [];

    private sealed class State(string name, List<string> calls, int result = 0, int loads = 0) : gxGameState
    {
        public override int Init()
        {
            calls.Add($"{name} init");
            return result;
        }

        /// <summary>
        /// Counts down once per call: with loads = 1 the first call gives true, which keeps the
        /// state loading, and the second gives false, which lets Init follow.
        /// </summary>
        public override bool Load() => loads-- > 0;
        public override void Pause() => calls.Add($"{name} pause");
        public override void Resume() => calls.Add($"{name} resume");
        public override void Release() => calls.Add($"{name} release");
        public override void Update(float dt) => calls.Add($"{name} update");
    }

    private State Make(string name, int result = 0, int loads = 0) => new(name, _calls, result, loads);

    private void Expect(params string[] calls)
    {
        Assert.Equal(calls, _calls);
        _calls.Clear();
    }

    [Fact]
    public void A_pushed_state_loads_first_and_pauses_the_one_below()
    {
        _states.PushState(Make("a", loads: 1));
        _states.Update(0);
        _states.Update(0);
        Expect("a init", "a resume");
        _states.Update(0);
        Expect("a update");

        _states.PushState(Make("b"));
        _states.Update(0);
        _states.PopState();
        Assert.Null(_states.CurrentState());
        _states.Update(0);
        Expect("a pause", "b init", "b resume", "b pause", "b release", "a resume", "a update");
    }

    [Fact]
    public void The_last_pushed_state_is_on_top()
    {
        _states.PushState(Make("a"));
        _states.PushState(Make("b"));
        _states.Update(0);
        _states.Update(0);
        // By the end of both updates the later push, b, has been entered first and paused again,
        // and a was resumed last.
        Expect("b init", "b resume", "b pause", "a init", "a resume");
    }

    [Fact]
    public void A_change_takes_effect_at_once()
    {
        _states.ChangeState(Make("a"));
        _states.ChangeState(Make("b"));
        _states.Update(0);
        Expect("a init", "a resume", "a release", "b init", "b resume", "b update");
    }

    [Fact]
    public void A_change_while_the_top_state_is_popped_keeps_the_new_state()
    {
        _states.ChangeState(Make("a"));
        _states.PopState();
        _states.ChangeState(Make("b"));
        _states.Update(0);
        Expect("a init", "a resume", "a release", "b init", "b resume", "b update");
    }

    private sealed class Reluctant(StateMachine states, gxGameState next) : gxGameState
    {
        /// <summary>
        /// Calls back into the machine in the middle of a change. The log must then show a and no
        /// trace of "late".
        /// </summary>
        public override void Release() => states.ChangeState(next);
        public override void Update(float dt) { }
    }

    [Fact]
    public void A_state_that_starts_another_one_while_it_is_released_does_not_replace_its_successor()
    {
        _states.ChangeState(new Reluctant(_states, Make("late")));
        _states.ChangeState(Make("a"));
        _states.Update(0);
        _states.ChangeState(null);
        Expect("a init", "a resume", "a update", "a release");
        Assert.Null(_states.CurrentState());
    }

    [Fact]
    public void A_state_that_fails_to_initialize_clears_the_stack()
    {
        _states.ChangeState(Make("a"));
        _states.PushState(Make("lost"));
        _states.PushState(Make("b", result: -1));
        _states.Update(0);
        // The stack is unwound from the top: b, whose Init gave -1, goes before a. "lost" was
        // still waiting and is dropped without a single call, and the next update finds nothing
        // left to run.
        Expect("a init", "a resume", "a pause", "b init", "b pause", "b release", "a pause", "a release");
        _states.Update(0);
        Expect();
    }
}
