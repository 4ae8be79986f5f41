/*
 * Tests lines that stretch towards a target, in the world and in a panel, and the shaking of the
 * camera. The world line is started once and then measured three times, so its later lengths build
 * on the earlier ones. The panel line and the shaker run on whole frames through Step.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;
using ZuzOzidi;
using ZuzOzidi.VFX;

namespace Mirad.Tests;

public sealed class LineTests : EffectTest
{
    /// <summary>
    /// The target is 9 away for the first two lengths and 3 away for the last. Unpenetrate reaches
    /// 9 and is cut back to 3, Penetrate stays at 6 wherever the target is, and None never grows.
    /// </summary>
    [Theory]
    [InlineData(VFXEffectTraction.TractionType.Unpenetrate, 4, 9, 3)] // it follows a target that comes nearer
    [InlineData(VFXEffectTraction.TractionType.Penetrate, 4, 6, 6)]
    [InlineData(VFXEffectTraction.TractionType.None, 0, 0, 0)]
    public void A_line_grows_towards_its_target(VFXEffectTraction.TractionType type, float early, float late, float whenNear)
    {
        Resource("Prefabs/VFX/chain.tree.xml", """<Node><Node name="Line"/></Node>""");
        var (from, to) = (new GameObject("from").Transform, new GameObject("to").Transform);
        var chain = VFXManager.Instance.RequireLoad<VFXEffectTraction>("chain")!;
        chain.SetTractionType(type);
        chain.SetMaxLineLength(5);
        chain.SetTarget(from, to);
        chain.Play(true);
        Assert.Equal([early, late, whenNear], [MetresAfter(2, 9), MetresAfter(9, 9), MetresAfter(1, 3)]);

        float MetresAfter(int frames, float distance)
        {
            to.Position = new(distance, 0, 0);
            // The first part of the loop runs one whole frame after the target has moved; the
            // rounds then update the effects alone.
            for (Step(); frames > 0; frames--) Pass(0.1f);
            // The scale of the line counts in units of its picture, and the ratio turns it into
            // metres.
            return MathF.Round(chain.transform!.Child(0).LocalScale.y * VFXEffectTraction.lengthScaleRatio, 2);
        }
    }

    [Fact]
    public void A_line_in_a_panel_stops_at_the_rim_of_its_widget()
    {
        Resource("UI/Chart.ui.xml", """<Node><Node wh="20 20"/><Node xy="0 100" wh="40 40"/><VFXLineHelper/></Node>""");
        var chart = EngineObject.Clone(PackagedResources.Load<GameObject>("UI/Chart")!).Transform;
        var line = chart.Child(2);
        line.GameObject.Get<VFXLineHelper>()!.StartTransPos(chart.Child(0), chart.Child(1), null, scaleFactor: 0.5f, speed: 30, offsetScaleX: 1,
            bMaxLine: false);
        Step();
        Assert.Equal(14, line.LocalScale.x);
        Step(5);
        Assert.Equal(39, line.LocalScale.x, 0.01f);
        // The target lies straight above the start, so the line's own x axis, along which it is
        // scaled, has to point up.
        Near(Vector3.Up, line.Right);
    }

    [Fact]
    public void The_shakes_of_a_template_add_up_and_leave_the_camera_on_its_parent()
    {
        var shaker = Eye.GameObject.Add<VFXCameraShaker>();
        Eye.Transform.LocalPosition = Vector3.One;
        shaker.AddTask(new(VFXCameraShaker.Type.Vertical, Curve.Constant(1), 0.01f, power: 2));
        shaker.AddTask(new(VFXCameraShaker.Type.Horizontal, Curve.Constant(1), 1));
        Step();
        // From (1, 1, 1) the sideways shake adds 1 to x, and the vertical one adds 1 times its
        // power of 2 to y. The vertical shake lasts 0.01 s, so a frame later y is back at 1.
        Near(new(2, 3, 1), Eye.Transform.LocalPosition);
        Step();
        Near(new(2, 1, 1), Eye.Transform.LocalPosition);
        Step(60);
        // When both shakes are over the camera sits at zero, not at the (1, 1, 1) it started from.
        Near(Vector3.Zero, Eye.Transform.LocalPosition);
    }
}
