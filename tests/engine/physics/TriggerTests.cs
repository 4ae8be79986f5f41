using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class TriggerTests : GameTest
{
    private sealed class Ear : Behaviour
    {
        public List<string> Heard { get; } = [];

        protected override void OnTriggerEnter(Collider other) => Heard.Add($"enter {other.Name}");
        protected override void OnTriggerStay(Collider other) => Heard.Add($"stay {other.Name}");
        protected override void OnTriggerExit(Collider other) => Heard.Add($"exit {other.Name}");
    }

    private readonly CapsuleCollider _walker;
    private readonly BoxCollider _gate;
    private readonly Ear _gateEar;

    public TriggerTests()
    {
        _walker = new GameObject("walker").Add<CapsuleCollider>();
        _gate = new GameObject("gate").Add<BoxCollider>();
        (_gate.IsTrigger, _gate.Size) = (true, new(2f, 2f, 2f));
        _gateEar = _gate.GameObject.Add<Ear>();
        _walker.Transform.Position = Vector3.Right * 10f;
        StepOnce();
    }

    // One fixed step.
    private void StepOnce() => Step(1, 0.02f);

    [Fact]
    public void Both_sides_hear_who_comes_stays_and_goes()
    {
        var ear = _walker.GameObject.Add<Ear>();
        foreach (var x in new[] { 1.6f, 1.4f, 0f, 5f, 5f })
        {
            _walker.Transform.Position = Vector3.Right * x;
            StepOnce();
        }
        Assert.Equal(["enter walker", "stay walker", "exit walker"], _gateEar.Heard);
        Assert.Equal(["enter gate", "stay gate", "exit gate"], ear.Heard);
    }

    [Theory]
    [InlineData("walker off")]
    [InlineData("gate off")]
    [InlineData("no trigger")]
    [InlineData("layers ignored")]
    public void A_trigger_contact_ends_with(string reason)
    {
        _walker.Transform.Position = Vector3.Zero;
        StepOnce();
        _gateEar.Heard.Clear();
        switch (reason)
        {
            case "walker off": _walker.GameObject.SetActive(false); break;
            case "gate off": _gate.Enabled = false; break;
            case "no trigger": _gate.IsTrigger = false; break;
            default: Physics.IgnoreLayers(0, 0); break;
        }
        StepOnce();
        StepOnce();
        Assert.Equal(["exit walker"], _gateEar.Heard);
    }

    [Fact]
    public void A_destroyed_walker_is_forgotten_in_silence()
    {
        _walker.Transform.Position = Vector3.Zero;
        StepOnce();
        EngineObject.DestroyNow(_walker.GameObject);
        StepOnce();
        Assert.Equal(["enter walker"], _gateEar.Heard);
    }
}
