/*
 * Tests what listeners of a signal group can rely on when they are removed, fail or are cleared.
 * xUnit makes a new object for each test, so the signals and the list of what was heard start
 * empty.
 */
using Xunit;

namespace Mirad.Tests;

public sealed class SignalTests
{
    private readonly Dymic_SigGroup _signals = new();
    private readonly List<string> _heard = [];

    private void Stay(uint id) => _heard.Add($"stay {id}");

    private void Once(uint id)
    {
        _heard.Add($"once {id}");
        // Removes both listeners while the signal is on its way. Stay still hears this one, but
        // not the next.
        _signals.slot_OnTalkEnd -= Once;
        _signals.slot_OnTalkEnd -= Stay;
    }

    [Fact]
    public void A_listener_removed_while_a_signal_is_raised_is_called_for_the_last_time()
    {
        // Raising a signal that nobody listens to has to be allowed.
        _signals.emit_OnTalkEnd(0);
        _signals.slot_OnTalkEnd += Once;
        _signals.slot_OnTalkEnd += Stay;
        _signals.emit_OnTalkEnd(1);
        _signals.emit_OnTalkEnd(2);
        Assert.Equal(["once 1", "stay 1"], _heard);
    }

    [Fact]
    public void A_listener_that_fails_stops_neither_the_others_nor_the_caller()
    {
        _signals.slot_OnTalkEnd += static _ => throw new InvalidOperationException("stumbled");
        _signals.slot_OnTalkEnd += Stay;
        _signals.emit_OnTalkEnd(1);
        Assert.Equal(["stay 1"], _heard);
    }

    [Fact]
    public void Clearing_the_scene_keeps_the_listeners_of_the_whole_run()
    {
        var scene = new Scene_SigGroup();
        scene.slot_CharacterCreate += code => _heard.Add($"create {code}");
        scene.slot_CharacterRemove += code => _heard.Add($"remove {code}");
        // Drops the listener of CharacterRemove and keeps that of CharacterCreate.
        scene.Clear();
        scene.emit_CharacterCreate(1);
        scene.emit_CharacterRemove(1);
        Assert.Equal(["create 1"], _heard);
    }
}
