/*
 * Drives the queue of action commands with a translator that records each call and each change of
 * state. Commands are queued or posted, Update moves the clock on by 0.1 s, and the tests compare
 * the callbacks, the recorded states and what is left in the queue. Some callbacks change the
 * queue while it is being updated, which it has to survive.
 */
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

public sealed class CommandTests
{
    /// <summary>
    /// Stands in for the character that carries commands out. A test steers it through NewestOnly
    /// and Passing before it calls Update.
    /// </summary>
    private sealed class Translator : IActionCmdTranslator
    {
        public int Translated;
        public bool NewestOnly;
        public ActionCmd? Passing;
        public readonly List<ActionCmdState> States = [];

        public bool ActionCmd_Translate(ActionCmd action, CtrCmd cmd)
        {
            // Any command but Passing gets false and stays at the front until its time is over.
            // For Passing the result of Continue is returned, which ends it and lets the next one
            // start in the same update.
            Translated++;
            return action == Passing && cmd.action!.Continue();
        }

        public bool ActionCmd_HandlePopFront(ActionCmd frontAction, ActionCmd lastAction) => NewestOnly;
        public void ActionCmd_StateChange(ActionCmd action, ActionCmdState state) => States.Add(state);
    }

    private readonly Translator _translator = new();
    private readonly ActionCmdController _queue = new();

    public CommandTests() => _queue.SetActionCmdTranslator(_translator);

    /// <summary>
    /// The period is the time after which a command finishes, the limit the time after which it is
    /// given up; whichever is smaller decides the end. The default limit is never reached.
    /// </summary>
    private static ActionCmd Command(float seconds, float limit = float.MaxValue)
    {
        var command = ActionCmd.New();
        command.m_id = (int)EActionCmdId.Move;
        (command.m_period, command.m_overTime) = (seconds, limit);
        return command;
    }

    [Theory]
    [InlineData(0.25f, float.MaxValue, ActionCmdState.Finished)]
    [InlineData(9f, 0.25f, ActionCmdState.TimeOver)]
    public void A_command_is_translated_in_each_frame_until_its_time_is_over(float seconds, float limit, ActionCmdState end)
    {
        int started = 0, ended = 0, returned = 0;
        var command = Command(seconds, limit);
        command.onActive = _ => started++;
        command.onFinish = command.onTimeOver = _ => ended++;
        command.onDestory = _ => returned++;
        _queue.QueueAction(command);
        for (var i = 0; i < 6; i++) _queue.Update(0.1f);
        // The clock stands at 0 in the first update, so the command is translated at 0, 0.1, 0.2
        // and 0.3 and ends in the fourth, the first beyond 0.25. The last two updates find an
        // empty queue.
        Assert.Equal((1, 1, 1, 4), (started, ended, returned, _translator.Translated));
        Assert.Equal([ActionCmdState.Running, end], _translator.States);
        Assert.Equal(0, _queue.GetActionNum());
    }

    /// <summary>
    /// With NewestOnly the first command gives way before it has become active, so its onActive is
    /// not heard. Otherwise both run in the order in which they were queued.
    /// </summary>
    [Theory]
    [InlineData(true, new[] { "second" })]
    [InlineData(false, new[] { "first", "second" })]
    public void A_translator_can_run_only_the_newest_command(bool newestOnly, string[] expected)
    {
        _translator.NewestOnly = newestOnly;
        var run = new List<string>();
        foreach (var name in (ReadOnlySpan<string>)["first", "second"])
        {
            var command = Command(0.05f);
            command.onActive = _ => run.Add(name);
            _queue.QueueAction(command);
        }
        for (var i = 0; i < 6; i++) _queue.Update(0.1f);
        Assert.Equal(expected, run);
    }

    [Fact]
    public void A_stopped_command_is_killed_once_and_may_be_stopped_by_its_own_callback()
    {
        var killed = 0;
        var command = Command(9);
        // The command stops itself while the queue is just activating it. The two calls after the
        // update find nothing to stop and must not report a second kill.
        command.onActive = _ => _queue.StopAction();
        command.onKill = _ => killed++;
        _queue.QueueAction(command);
        _queue.Update(0.1f);
        _queue.StopAction();
        _queue.StopAction();
        Assert.Equal((1, 0), (killed, _queue.GetActionNum()));
    }

    [Fact]
    public void A_command_that_only_passes_lets_the_next_one_run_in_the_same_frame()
    {
        var next = Command(9);
        _queue.QueueAction(_translator.Passing = Command(9));
        _queue.QueueAction(next);
        _queue.Update(0.1f);
        Assert.Same(next, _queue.GetCmd().action!.m_cmd);
        // A single update finishes the first command and starts the second, which is why the three
        // states follow each other without a further frame.
        Assert.Equal([ActionCmdState.Running, ActionCmdState.Finished, ActionCmdState.Running], _translator.States);
    }

    [Fact]
    public void Commands_are_found_from_both_ends_and_discarded_without_callbacks()
    {
        var words = 0;
        foreach (var seconds in (int[])[1, 2, 3, 4, 5])
        {
            var command = Command(seconds);
            (command.onKill, command.onDestory) = (_ => words++, _ => words++);
            _queue.QueueAction(command);
        }
        var queue = _queue.imp;
        // The periods 1 to 5 tell the commands apart. The first even one from the front is 2, from
        // the back 4.
        Assert.Equal((2, 4), (queue.Find(IsEven)!.m_cmd!.m_period, queue.FindLast(IsEven)!.m_cmd!.m_period));
        // Discard removes the three odd commands 1, 3 and 5, and neither onKill nor onDestory is
        // called for them.
        Assert.Equal((3, 0), (_queue.Discard(instance => !IsEven(instance)), words));
        // ForEach answers false while IsEven accepts each command it meets, here 2 and 4. It
        // answers true below, once a command of period 1 has been posted that IsEven rejects.
        Assert.Equal((false, true, false), (_queue.ForEach(IsEven), queue.NextIs((int)EActionCmdId.Move), queue.IsExecutingTheLastAction()));
        _queue.PostAction(Command(1), false);
        Assert.Equal((true, false, true), (_queue.ForEach(IsEven), _queue.IsActionExecuting(), queue.IsExecutingTheLastAction()));

        static bool IsEven(ActionCmdInstance instance) => instance.m_cmd!.m_period % 2 == 0;
    }

    [Fact]
    public void Each_command_begins_with_empty_registers()
    {
        var queue = _queue.imp;
        // Without a command there are no registers: writing is refused and reading gives the
        // fallback, 7.
        Assert.Equal((false, 7), (queue.SetInt(0, 3), queue.GetInt(0, 7)));
        for (var life = 0; life < 2; life++)
        {
            _queue.PostAction(Command(9), true);
            // With a command the registers exist and hold zero, so the fallback is not used. The
            // second round proves that the 3 and the (4, 5) of the previous command are gone.
            Assert.Equal((0, default), (queue.GetInt(0, 7), queue.GetVector2(1, new(7, 7))));
            Assert.True(queue.SetInt(0, 3) && queue.SetVector2(1, new(4, 5)));
            Assert.Equal((3, new(4, 5)), (queue.GetInt(0), queue.GetVector2(1)));
        }
    }

    [Fact]
    public void A_payload_holds_a_way_of_any_length()
    {
        var command = Command(1);
        var writer = command.CreateWriter();
        // The 500 floats take 2000 bytes. They are read from a copy, so the payload has to be
        // carried over by CopyFrom in full and in order.
        for (var i = 0; i < 500; i++) writer.Write((float)i);
        var copy = ActionCmd.New();
        copy.CopyFrom(command);
        var reader = copy.CreateReader()!.Value;
        for (var i = 0; i < 500; i++) Assert.Equal(i, reader.Read<float>());
    }

    [Fact]
    public void A_command_that_gives_way_to_a_newer_one_may_replace_the_whole_queue()
    {
        _translator.NewestOnly = true;
        var replaced = false;
        var old = Command(9);
        // This runs while the queue is dropping the old command in favour of the newer one. The
        // posted command replaces that newer one too, so a single command is left, and it must
        // have become active.
        old.onKill = _ =>
        {
            var instead = Command(9);
            instead.onActive = _ => replaced = true;
            _queue.PostAction(instead, true);
        };
        _queue.QueueAction(old);
        _queue.QueueAction(Command(9));
        _queue.Update(0.1f);
        Assert.Equal((true, 1), (replaced, _queue.GetActionNum()));
    }

    [Fact]
    public void A_command_is_not_translated_before_its_start()
    {
        var command = Command(9);
        command.m_startTime = 0.25f;
        _queue.QueueAction(command);
        for (var i = 0; i < 5; i++) _queue.Update(0.1f);
        // With the clock at 0 in the first update, the five updates see 0 to 0.4. Only 0.3 and 0.4
        // lie beyond the start at 0.25.
        Assert.Equal(2, _translator.Translated);
    }
}
