/*
 * Checks in which frame a timed task continues after each kind of wait, and what ends it early.
 * Start runs Steps as a task on the shared host; Steps writes a line with the frame number to
 * _done before each wait and after the last. The tests advance frames with Step and compare those
 * lines. No frame has run when a test begins, so the first lines carry frame 0.
 */
using System.Collections;
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

public sealed class TimedTaskTests : GameTest
{
    private sealed class Host : Behaviour;

    private readonly Host _host;
    private readonly List<string> _done = [];

    public TimedTaskTests() => _host = new GameObject("host").Add<Host>();

    private TimedTask Start(params object?[] waits) => _host.StartTask(Steps(waits));

    private IEnumerator Steps(object?[] waits)
    {
        for (var i = 0; i < waits.Length; i++)
        {
            _done.Add($"{i} in frame {Clock.Frame}");
            yield return waits[i];
        }
        _done.Add($"end in frame {Clock.Frame}");
    }

    [Fact]
    public void The_first_step_runs_inside_the_call()
    {
        Start([null]);
        Assert.Equal(["0 in frame 0"], _done);
    }

    /// <summary>
    /// The number is the frame in which the waiting task ends. The inner task has two null waits
    /// and so ends in frame 2; the operation is finished after the first step and is noticed in the
    /// second.
    /// </summary>
    public static TheoryData<string, int> Waits => new()
    {
        { "null", 1 }, { "0 seconds", 1 }, { "0.25 seconds", 3 }, { "end of frame", 1 }, { "another task", 2 }, { "an operation", 2 },
    };

    [Theory]
    [MemberData(nameof(Waits))]
    public void A_wait_ends_in_its_frame(string wait, int frame)
    {
        var operation = new AsyncOperation();
        Start(wait switch
        {
            "0 seconds" => Wait.Seconds(0f),
            "0.25 seconds" => Wait.Seconds(0.25f),
            "end of frame" => Wait.EndOfFrame,
            "another task" => Start(null, null),
            "an operation" => operation,
            _ => null,
        });
        Step();
        operation.Finish("result");
        Step(4);
        Assert.Equal($"end in frame {frame}", _done[^1]);
    }

    [Fact]
    public void EndOfFrame_runs_one_step_per_frame_even_at_scale_zero()
    {
        Clock.Scale = 0f;
        // Scaled time stands still, so the wait in seconds never finishes and no end line appears,
        // while the waits for the end of a frame still pass one per frame.
        Start(Wait.EndOfFrame, Wait.EndOfFrame, Wait.EndOfFrame, Wait.Seconds(0.1f));
        Step(5);
        Assert.Equal(["0 in frame 0", "1 in frame 1", "2 in frame 2", "3 in frame 3"], _done);
    }

    [Fact]
    public void Nested_iterators_run_without_a_delay()
    {
        Start(Steps([null]));
        // The outer and the inner iterator both write their first line within the call. In frame 1
        // the inner one ends and the outer one continues at once.
        Assert.Equal(["0 in frame 0", "0 in frame 0"], _done);
        Step();
        Assert.Equal(["end in frame 1", "end in frame 1"], _done[2..]);
    }

    [Theory]
    [InlineData("stop the task")]
    [InlineData("stop all")]
    [InlineData("deactivate the object")]
    [InlineData("destroy the host")]
    public void A_task_ends_when(string what)
    {
        var task = Start(null, null);
        // This task waits for the first one, so stopping only the first must end both.
        var waiting = Start(task);
        _done.Clear();
        switch (what)
        {
            case "stop the task": _host.StopTask(task); break;
            case "stop all": _host.StopAllTasks(); break;
            case "deactivate the object": _host.GameObject.SetActive(false); break;
            default: EngineObject.DestroyNow(_host); break;
        }
        Step(3);
        Assert.Empty(_done);
        // Ended is also true for a stopped task; Done is true only for one that ran to its end.
        Assert.True(task.Ended && waiting.Ended && !task.Done && !waiting.Done);
    }

    [Fact]
    public void An_exception_ends_only_its_own_task()
    {
        _host.StartTask(Failing());
        Start(null, null);
        Step(2);
        Assert.Equal("end in frame 2", _done[^1]);
        ExpectError("no such step");

        static IEnumerator Failing()
        {
            yield return null;
            throw new InvalidOperationException("no such step");
        }
    }

    [Fact]
    public void A_task_may_stop_itself_and_all_others()
    {
        // This task starts before the stopping one and runs before it in frame 1, so it writes one
        // more line before it is stopped.
        Start(null, null);
        _host.StartTask(Stopping());
        _done.Clear();
        Step(3);
        Assert.Equal(["1 in frame 1"], _done);

        IEnumerator Stopping()
        {
            yield return null;
            // The call stops this task as well: its code runs on to the next yield and is never
            // resumed.
            _host.StopAllTasks();
            yield return null;
            _done.Add("still there");
        }
    }

    [Fact]
    public void An_inactive_object_cannot_start_a_task()
    {
        _host.GameObject.SetActive(false);
        // The call returns a task that has already ended, and not even its first step has run.
        Assert.True(Start(null, null).Ended);
        Assert.Empty(_done);
        ExpectError("\"host\" is not active");
    }
}
