using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

public sealed class CommandTests
{
    private sealed class Translator : IActionCmdTranslator
    {
        public int Translated;
        public bool NewestOnly;
        public readonly List<ActionCmdState> States = [];

        public bool ActionCmd_Translate(ActionCmd action, CtrCmd cmd)
        {
            Translated++;
            return false;
        }

        public bool ActionCmd_HandlePopFront(ActionCmd frontAction, ActionCmd lastAction) => NewestOnly;
        public void ActionCmd_StateChange(ActionCmd action, ActionCmdState state) => States.Add(state);
    }

    private readonly Translator _translator = new();
    private readonly ActionCmdController _queue = new();

    public CommandTests() => _queue.SetActionCmdTranslator(_translator);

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
        for (int i = 0; i < 6; i++) _queue.Update(0.1f);
        Assert.Equal((1, 1, 1, 4), (started, ended, returned, _translator.Translated));
        Assert.Equal([ActionCmdState.Running, end], _translator.States);
        Assert.Equal(0, _queue.GetActionNum());
    }

    [Theory]
    [InlineData(true, new[] { "second" })]
    [InlineData(false, new[] { "first", "second" })]
    public void Some_follow_only_the_newest_order(bool newestOnly, string[] expected)
    {
        _translator.NewestOnly = newestOnly;
        var run = new List<string>();
        foreach (string name in (ReadOnlySpan<string>)["first", "second"])
        {
            var command = Command(0.05f);
            command.onActive = _ => run.Add(name);
            _queue.QueueAction(command);
        }
        for (int i = 0; i < 6; i++) _queue.Update(0.1f);
        Assert.Equal(expected, run);
    }

    [Fact]
    public void A_stopped_command_is_killed_once_and_may_be_stopped_by_its_own_callback()
    {
        int killed = 0;
        var command = Command(9);
        command.onActive = _ => _queue.StopAction();
        command.onKill = _ => killed++;
        _queue.QueueAction(command);
        _queue.Update(0.1f);
        _queue.StopAction();
        _queue.StopAction();
        Assert.Equal((1, 0), (killed, _queue.GetActionNum()));
    }

    [Fact]
    public void A_payload_holds_a_way_of_any_length()
    {
        var command = Command(1);
        var writer = command.CreateWriter();
        for (int i = 0; i < 500; i++) writer.Write((float)i);
        var copy = ActionCmd.New();
        copy.CopyFrom(command);
        var reader = copy.CreateReader()!.Value;
        for (int i = 0; i < 500; i++) Assert.Equal(i, reader.Read<float>());
    }
}
