/*
 * Tests the Tip registry from C# and from a script: when listeners are called, what marking a tip
 * as seen does, and how failures are logged. The script world is created before Tip and disposed
 * after it.
 */
using Xunit;

namespace Mirad.Tests;

[Collection("game")]
public sealed class TipTests : IDisposable
{
    private readonly ScriptWorld _world = new();

    public TipTests() => Tip.Create();

    public void Dispose()
    {
        Tip.Destroy();
        _world.Dispose();
    }

    [Theory]
    [InlineData(TipType.Normal, true, 1)]
    [InlineData(TipType.Once, false, 2)]
    public void Listeners_are_notified_of_changes_and_only_a_one_time_tip_is_cleared_when_seen(TipType type, bool staysLit, int changes)
    {
        // A normal tip lights up at the first check and nothing changes afterwards, so there is
        // one call. A one-time tip lights up, is cleared when seen and stays dark at the third
        // check, which makes two.
        var calls = 0;
        Tip.Instance.CreateInCS(1, () => true, type);
        Tip.Instance.Register(1, () => { calls++; });

        Tip.Instance.CheckState(1);
        Tip.Instance.CheckState(1);
        Tip.Instance.SetAsChecked(1);
        Tip.Instance.CheckState(1);

        Assert.Equal((staysLit, changes), (Tip.Instance.GetState(1), calls));
    }

    [Fact]
    public void A_failing_listener_and_a_duplicate_id_are_logged_without_side_effects()
    {
        var isCalled = false;
        Tip.Instance.CreateInCS(1, () => true, TipType.Normal);
        // Throws only while the second listener has not run, so the logged "failing" also shows
        // that the second one was called after the failure.
        Tip.Instance.Register(1, () => { if (!isCalled) throw new InvalidOperationException("failing"); });
        Tip.Instance.Register(1, () => { isCalled = true; });

        // The refused duplicate must not replace the first condition: with its "false" the check
        // below would notify nobody.
        Assert.False(Tip.Instance.CreateInCS(1, () => false, TipType.Normal));
        Tip.Instance.CheckState(1);

        Assert.True(isCalled);
        Assert.Collection(_world.Errors, error => Assert.Contains("创建Tip失败！id：1", error), error => Assert.Contains("failing", error));
        _world.Errors.Clear();
    }

    [Fact]
    public void A_script_sets_a_state_for_each_slot_and_can_remove_its_listener()
    {
        // The slots run from 1 to 3, but states are read by an index from zero, so index 1 is slot
        // 2. The check lights slots 2 and 3 ("23"), and marking index 1 adds the last "2". Slot 3
        // keeps the whole tip lit until it is marked too, and index -1 is simply dark.
        var results = _world.Run("""
            local tips, id, calls = Tip.Instance, TipDefine.MountSynt, ""
            local function listen(slot) calls = calls .. slot end
            tips:CreateInLuaWithParam(id, function(slot) return slot >= 2 end, 1, 3)
            tips:Register(id, listen)
            tips:CheckState(id)
            local second = tips:GetStateWithParam(id, 1)
            tips:SetAsCheckedWithParam(id, 1)
            tips:CheckState(id)
            local anyLeft = tips:GetState(id)
            tips:Unregister(id, listen)
            tips:SetAsChecked(id)
            tips:CheckState(id)
            return calls, second, anyLeft, tips:GetState(id), tips:GetStateWithParam(id, -1)
            """);

        Assert.Equal(["232", true, true, false, false], results);
    }
}
