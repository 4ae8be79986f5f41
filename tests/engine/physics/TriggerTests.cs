/*
 * Moves a capsule in and out of a trigger box and checks the enter, stay and exit events after
 * fixed steps. The constructor sets up both objects for each test, with an EventRecorder on the
 * gate that logs what it receives. Tests change a position or a setting, call StepOnce so that
 * physics notices, and then read the log.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class TriggerTests : GameTest
{
    private sealed class EventRecorder : Behaviour
    {
        public List<string> Events { get; } = [];

        protected override void OnTriggerEnter(Collider other) => Events.Add($"enter {other.Name}");
        protected override void OnTriggerStay(Collider other) => Events.Add($"stay {other.Name}");
        protected override void OnTriggerExit(Collider other) => Events.Add($"exit {other.Name}");
    }

    private readonly CapsuleCollider _walker;
    private readonly BoxCollider _gate;
    private readonly EventRecorder _gateEvents;

    public TriggerTests()
    {
        _walker = new GameObject("walker").Add<CapsuleCollider>();
        _gate = new GameObject("gate").Add<BoxCollider>();
        (_gate.IsTrigger, _gate.Size) = (true, new(2f, 2f, 2f));
        _gateEvents = _gate.GameObject.Add<EventRecorder>();
        // Both objects start at the origin, so the walker has to move away before the first step,
        // or that step would log an enter event.
        _walker.Transform.Position = Vector3.Right * 10f;
        StepOnce();
    }

    // One fixed step.
    private void StepOnce() => Step(1, 0.02f);

    [Fact]
    public void Both_objects_get_enter_stay_and_exit_events()
    {
        var recorder = _walker.GameObject.Add<EventRecorder>();
        // The gate reaches to x = 1. At 1.6 the capsule is still clear of it, 1.4 gives enter, 0
        // gives stay and the first 5 gives exit. The second 5 shows that nothing follows an exit.
        foreach (var x in new[] { 1.6f, 1.4f, 0f, 5f, 5f })
        {
            _walker.Transform.Position = Vector3.Right * x;
            StepOnce();
        }
        Assert.Equal(["enter walker", "stay walker", "exit walker"], _gateEvents.Events);
        Assert.Equal(["enter gate", "stay gate", "exit gate"], recorder.Events);
    }

    [Theory]
    [InlineData("walker off")]
    [InlineData("gate off")]
    [InlineData("no trigger")]
    [InlineData("layers ignored")]
    public void A_trigger_contact_ends_when(string reason)
    {
        _walker.Transform.Position = Vector3.Zero;
        StepOnce();
        // Drops the enter event, so that the log holds just what the change causes.
        _gateEvents.Events.Clear();
        switch (reason)
        {
            case "walker off": _walker.GameObject.SetActive(false); break;
            case "gate off": _gate.Enabled = false; break;
            case "no trigger": _gate.IsTrigger = false; break;
            default: Physics.IgnoreLayers(0, 0); break;
        }
        StepOnce();
        // The second step would reveal a repeated exit or a new enter.
        StepOnce();
        Assert.Equal(["exit walker"], _gateEvents.Events);
    }

    [Fact]
    public void A_destroyed_capsule_raises_no_exit_event()
    {
        _walker.Transform.Position = Vector3.Zero;
        StepOnce();
        // Unlike switching the walker off, destroying it ends the contact without an exit event.
        EngineObject.DestroyNow(_walker.GameObject);
        StepOnce();
        Assert.Equal(["enter walker"], _gateEvents.Events);
    }
}
