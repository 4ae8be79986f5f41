/*
 * Tests the order in which UIWorkFlow runs linked units. Each Step adds its letter to a shared
 * trace whenever it runs, so the trace shows which units ran in which round.
 */
using UIWF;
using Xunit;

namespace Mirad.Tests;

public sealed class WorkFlowTests
{
    private sealed class Step : UIWFUnit
    {
        public Step(char name, int runs, List<char> trace)
        {
            // Both functions capture the same counter, so the unit counts as finished once its
            // last run has taken it to zero.
            ActionFinishJudge = () => runs == 0;
            ActionRunning = () =>
            {
                trace.Add(name);
                return --runs == 0;
            };
        }
    }

    [Fact]
    public void A_step_waits_for_all_before_it_and_runs_once()
    {
        var trace = new List<char>();
        Step quick = new('a', 1, trace), slow = new('b', 3, trace), last = new('c', 2, trace);
        quick.LinkUnitEntry(last);
        slow.LinkUnitEntry(last);
        var flow = new UIWorkFlow();
        flow.AddWFUnit(quick, "quick");
        flow.AddWFUnit(slow, "slow");
        flow.AddWFUnit(last, "last");
        // The name is taken, so this unit is not added and no "x" appears in the trace.
        flow.AddWFUnit(new Step('x', 1, trace), "quick");
        Assert.False(flow.Run());

        flow.mCouldBeRunning = true;
        while (flow.Run()) trace.Add(' ');

        Assert.Equal("ab b b c c ", string.Concat(trace));
    }
}
