/*
 * Runs the update engine on small scripted flows and checks the order of work, the final code and
 * the single report at the end. Each Flow wraps a delegate as its DoWork, and a FlowFinish closes
 * the list and passes the outcome on. Other tests cover the callbacks that wait for a poll from
 * the screen, and the static log sinks, which have to be cleared after use.
 */
using Tamsik.Update.Flow;
using Tamsik.Update.Log;
using Tamsik.Update.Manager;
using Xunit;
using static Tamsik.Update.Flow.CodeDefine;

namespace Mirad.Tests;

/// <summary>What the engine makes of the codes of its flows.</summary>
[Collection("game")]
public sealed class UpdateEngineTests : GameTest
{
    [Theory]
    [InlineData(RET_SUCCESS, "abc", RET_SUCCESS)]
    [InlineData(RET_SKIP_BY_BACKDOWNLOAD, "abc", RET_SUCCESS)]
    [InlineData(RET_SKIP_BY_FORCE_TRANS_RESOURCE, "ababc", RET_SUCCESS)]
    [InlineData(RET_SKIP_BY_CANCEL, "ab", RET_SKIP_BY_CANCEL)]
    [InlineData(RET_SKIP_BY_RESVERSION_EQUAL, "ab", RET_SKIP_BY_RESVERSION_EQUAL)]
    [InlineData(RET_RESTART_APP, "ab", RET_RESTART_APP)]
    [InlineData(RET_INIT, "ab", RET_INIT)]
    public void Each_result_code_continues_or_ends_the_run_with_one_report(int code, string worked, int end)
    {
        var (names, reports, finish) = ("", new List<(bool, int)>(), new FlowFinish());
        finish.SetExternalData((success, ret, _, _) => reports.Add((success, ret)));
        // The names so far decide the result: only the call that makes them exactly "ab" returns
        // the code. When the run starts over after that, b makes them "abab" and succeeds, so c is
        // reached and the names end as "ababc".
        Func<int> Work(char name) => () => (names += name) == "ab" ? code : RET_SUCCESS;
        new UpdateManager().RunFlows([new Flow(Work('a')), new Flow(Work('b')), new Flow(Work('c')), finish]);
        Assert.Equal((worked, (end > 0, end)), (names, Assert.Single(reports)));
        // An end code of zero or below is also logged as an error.
        if (end <= 0) ExpectError("Flow: " + end);
    }

    [Fact]
    public void An_abort_fails_the_run_even_if_the_flow_succeeded()
    {
        var manager = new UpdateManager();
        var aborted = new Flow(() =>
        {
            manager.AbortFlows();
            return RET_SUCCESS;
        });
        Assert.Equal(RET_SKIP_BY_ABORT, manager.RunFlows([aborted, new FlowFinish()]));
    }

    [Fact]
    public void An_exception_in_a_flow_ends_the_run_and_is_logged()
    {
        var denied = new Flow(() => throw new UnauthorizedAccessException("No rights in /data."));
        Assert.Equal(RET_FAIL, new UpdateManager().RunFlows([denied, new FlowFinish()]));
        ExpectError("No rights in /data.");
    }

    [Fact]
    public void Reports_are_queued_in_order_once_the_screen_polls_them()
    {
        var (manager, heard) = (new UpdateManager(), new List<string>());
        var arrived = manager.convertMyActionCall((path, _, _) => heard.Add(path));
        manager.convertFuncTransResourceFinishCallback(success => heard.Add($"{success}"));
        // Before the first poll a report goes straight to its listener; from then on it waits for
        // the next poll.
        arrived("early", true, null);
        manager.UpdateCallUIFunc();
        manager.onTransResourceFinishCallback(true);
        arrived("late", true, null);
        Assert.Equal(["early"], heard);
        manager.UpdateCallUIFunc();
        Assert.Equal(["early", "True", "late"], heard);
    }

    [Fact]
    public void Log_lines_reach_the_sink_of_their_level()
    {
        var lines = new List<string>();
        new UpdateManager().RegisterLog(lines.Add, line => lines.Add("warning " + line), line => lines.Add("error " + line));
        UpdateLog.INFO_LOG("a");
        UpdateLog.WARN_LOG("b");
        UpdateLog.ERROR_LOG("c");
        UpdateLog.EXCEPTION_LOG(new IOException("d"));
        // The sinks are static and would otherwise keep writing into this list during later tests.
        UpdateLog.RegisterLogCallback(null, null, null);
        // The exception reaches none of the three sinks, so "d" shows up only in _builderError.
        Assert.Equal(["a", "warning b", "error c"], lines);
        Assert.Equal(("ERROR_LOG: c", "d"), (UpdateLog._currentLog, UpdateLog._builderError));
    }

    public override void Dispose()
    {
        RunLog.End();
        base.Dispose();
    }

    private sealed class Flow(Func<int> work) : BaseFlow
    {
        public override FlowEnum GetFlowType() => default;

        protected override int DoWork() => work();
    }
}
