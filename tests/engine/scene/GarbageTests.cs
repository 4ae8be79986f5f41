/*
 * Checks that a running scene allocates no managed memory once it is warm. The test fills a scene
 * with per-frame hooks, a task, a looping clip, a trigger, particles and a canvas, then steps it.
 * Only the later steps are measured, so an allocation in a hook or system that they reach fails
 * the test.
 */
using System.Collections;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class GarbageTests : GameTest
{
    private sealed class Ticker : Behaviour
    {
        protected override void OnFixedStep() { }
        protected override void OnFrame() => Transform.Rotate(0f, 1f, 0f);
        protected override void OnLateFrame() { }
        protected override void OnTriggerStay(Collider other) { }
    }

    [Fact]
    public void A_warm_frame_allocates_nothing()
    {
        HeadlessDevice.Use();
        new GameObject("camera").Add<Camera>().Transform.Position = new(0f, 1f, -5f);
        var figure = GameObject.MakePrimitive(PrimitiveShape.Capsule);
        figure.Add<Ticker>().StartTask(Loop());
        var clip = new Clip { Name = "turn", Wrap = WrapMode.Loop };
        clip.AddRotation("", [0f, 1f], [Quaternion.Identity, Quaternion.Euler(0f, 90f, 0f)]);
        var player = figure.Add<ClipPlayer>();
        player.AddClip(clip);
        player.Play("turn");
        GameObject.MakePrimitive(PrimitiveShape.Cube).Get<BoxCollider>()!.IsTrigger = true;
        new GameObject("sparks").Add<ParticleSystem>();
        new GameObject("canvas", typeof(RectTransform), typeof(Canvas));

        // These 300 unmeasured frames give one-time work such as JIT compilation and buffer growth
        // time to finish; otherwise it would count against the 100 frames below.
        Step(300, 1f / 30f);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Step(100, 1f / 30f);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        static IEnumerator Loop()
        {
            while (true) yield return null;
        }
    }
}
