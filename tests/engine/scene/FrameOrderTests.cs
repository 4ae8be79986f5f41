/*
 * Fixes the order in which the engine calls component hooks, tasks and camera events, within a
 * frame and on activation or destruction. Recorder adds a line for each hook to a static list, and
 * a test may register a reaction that runs inside a given hook. Take returns the lines and empties
 * the list, so each check sees what happened since the previous one.
 */
using System.Collections;
using Mirad.Devices;
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

public sealed class FrameOrderTests : GameTest
{
    /// <summary>
    /// Lines and Reactions are static and outlive a test, so leftovers would otherwise show up in
    /// the next one.
    /// </summary>
    public FrameOrderTests()
    {
        Recorder.Lines.Clear();
        Recorder.Reactions.Clear();
    }

    [Fact]
    public void A_frame_runs_its_phases_in_order()
    {
        var a = new GameObject("a").Add<Recorder>();
        new GameObject("b").Add<Recorder>();
        // The loop already waits at its first yield when the frame resumes it, so one frame adds
        // one "task" line.
        a.StartTask(Loop());
        // Destroy waits for the end of the frame: a still takes part in every phase, and its last
        // two lines close the list.
        EngineObject.Destroy(a);
        Recorder.Take();

        // 0.05 s holds two fixed steps of 0.02 s; the remaining 0.01 s is too short for a third.
        Step(seconds: 0.05f);

        Assert.Equal(
            [
                "a first frame", "b first frame",
                "a fixed step", "b fixed step", "a fixed step", "b fixed step",
                "a frame", "b frame",
                "task",
                "a late frame", "b late frame",
                "a disabled", "a destroyed",
            ], Recorder.Take());

        static IEnumerator Loop()
        {
            while (true)
            {
                yield return null;
                Recorder.Lines.Add("task");
            }
        }
    }

    private sealed class Painter : Recorder
    {
        protected override void OnBeforeCull() => Note("before cull");
        protected override void OnBeforeRender() => Note("before render");
    }

    [Fact]
    public void Headless_cameras_run_their_hooks_and_end_of_frame_tasks_run_last()
    {
        HeadlessDevice.Use();
        var low = new GameObject("low", typeof(Painter)).Add<Camera>();
        var high = new GameObject("high", typeof(Painter)).Add<Camera>();
        (low.Depth, high.Depth) = (50f, 20f);
        // The event is static, so the handler has to be removed after the step or it would add
        // lines in later tests.
        App.BeforeRender += Note;
        low.StartTask(End());
        Step();
        App.BeforeRender -= Note;
        var lines = Recorder.Take();
        // Cameras run by rising depth, so "high" with 20 comes before "low" with 50, while late
        // frames follow the order of creation. The slice drops the lines before the late frames.
        Assert.Equal(
            ["low late frame", "high late frame", "all", "high before cull", "high before render", "low before cull", "low before render", "end"],
            lines[Array.IndexOf(lines, "low late frame")..]);

        static void Note() => Recorder.Lines.Add("all");

        static IEnumerator End()
        {
            yield return Wait.EndOfFrame;
            Recorder.Lines.Add("end");
        }
    }

    [Fact]
    public void Adding_and_enabling_a_component_run_its_hooks_immediately()
    {
        var thing = new GameObject("a");
        var part = thing.Add<Recorder>();
        Assert.Equal(["a created", "a enabled"], Recorder.Take());

        // Deactivating the object disables the component. Clearing Enabled after that adds no
        // line, nor does activating the object while the component is off.
        thing.SetActive(false);
        part.Enabled = false;
        thing.SetActive(true);
        Assert.Equal(["a disabled"], Recorder.Take());

        part.Enabled = true;
        // Setting the same value again must not run the hook twice.
        part.Enabled = true;
        EngineObject.DestroyNow(thing);
        Assert.Equal(["a enabled", "a disabled", "a destroyed"], Recorder.Take());
    }

    [Fact]
    public void Hooks_of_an_inactive_object_wait_for_its_first_activation()
    {
        var thing = new GameObject("a");
        thing.SetActive(false);
        thing.Add<Recorder>();
        // Even a whole frame does not create a component on an inactive object; activation runs
        // both hooks.
        Step();
        Assert.Empty(Recorder.Take());

        thing.SetActive(true);
        Assert.Equal(["a created", "a enabled"], Recorder.Take());
    }

    [Fact]
    public void A_parent_is_activated_before_its_children_and_hooks_may_change_the_tree()
    {
        var root = new GameObject("root");
        root.SetActive(false);
        foreach (var name in new[] { "x", "y", "z" })
        {
            var child = new GameObject(name);
            child.Transform.SetParent(root.Transform);
            child.Add<Recorder>();
        }
        // x switches y off before its turn, so y gets no hooks at all. z is destroyed while being
        // created, so it is never enabled and gets no "disabled" line. x and y remain as the two
        // children.
        Recorder.Reactions["x enabled"] = x => x.Transform.Parent!.Find("y")!.GameObject.SetActive(false);
        Recorder.Reactions["z created"] = z => EngineObject.DestroyNow(z.GameObject);

        root.SetActive(true);

        Assert.Equal(["x created", "x enabled", "z created", "z destroyed"], Recorder.Take());
        Assert.Equal(2, root.Transform.ChildCount);
    }

    [Theory]
    [InlineData("a disabled")]
    [InlineData("a destroyed")]
    public void A_hook_may_destroy_an_object_that_is_being_destroyed(string hook)
    {
        var part = new GameObject("a").Add<Recorder>();
        Recorder.Take();
        // The reaction stays registered, so a hook that ran again would call it again. Disabling,
        // destroying and enabling a dying component must therefore do nothing more.
        Recorder.Reactions[hook] = dying =>
        {
            dying.Enabled = false;
            EngineObject.DestroyNow(dying);
            dying.Enabled = true;
        };
        EngineObject.DestroyNow(part);
        Assert.Equal(["a disabled", "a destroyed"], Recorder.Take());
    }

    [Fact]
    public void A_new_behaviour_is_updated_from_the_next_frame_on()
    {
        new GameObject("a").Add<Recorder>();
        Recorder.Reactions["a frame"] = _ =>
        {
            // Clearing the reactions first keeps a from making another b in the next frame.
            Recorder.Reactions.Clear();
            new GameObject("b").Add<Recorder>();
        };
        Step(seconds: 0.01f);
        Assert.Equal(["a created", "a enabled", "a first frame", "a frame", "b created", "b enabled", "a late frame"], Recorder.Take());
        // The two frames add up to 0.015 s, less than one fixed step, so no fixed lines appear.
        // First frames run before the ordinary ones, which puts b's ahead of a's.
        Step(seconds: 0.005f);
        Assert.Equal(["b first frame", "a frame", "b frame", "a late frame", "b late frame"], Recorder.Take());
    }

    [Fact]
    public void A_failing_hook_is_logged_and_the_next_one_runs()
    {
        new GameObject("a").Add<Recorder>();
        new GameObject("b").Add<Recorder>();
        Recorder.Reactions["a frame"] = _ => throw new InvalidOperationException("broken on purpose");
        Step(seconds: 0.01f);
        Assert.Contains("b frame", Recorder.Take());
        // The logged message names the object and the component type whose hook failed.
        ExpectError("broken on purpose (in a (Recorder))");
    }

    [Fact]
    public void At_scale_zero_time_stops_and_frames_still_run()
    {
        new GameObject("a").Add<Recorder>();
        Step();
        var time = Clock.Time;
        Clock.Scale = 0f;
        Recorder.Take();
        // Two frames at scale zero run without fixed steps. With the earlier frame that makes
        // three of 0.1 s each in unscaled time, while Clock.Time stands still.
        Step(2);
        Assert.Equal(["a frame", "a late frame", "a frame", "a late frame"], Recorder.Take());
        Assert.Equal(time, Clock.Time);
        Assert.Equal(0.3f, Clock.UnscaledTime, 0.001f);
        Assert.Equal(3, Clock.Frame);
    }
}
