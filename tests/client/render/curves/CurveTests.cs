/*
 * Checks how curves are stored, looked up, measured and reshaped, from the binary store down to
 * single interpolators. Many cases go through Load, which turns the Store text into bytes, writes
 * them as the curve file and has CurvesPlayer take them up; Near then compares points. The
 * expected coordinates follow from the nodes in Store, so changing a node there changes several
 * tests.
 */
using Curves3D;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

public sealed class CurveTests : ClientTest
{
    private const string Store = """
        curve Line Hermite
        node 0 0 0
        node 0 0 1
        node 0 0 5
        speed 0 1  1 3
        curve Ring Hermite closed
        node 1 0 0
        node 0 0 1
        node -1 0 0
        node 0 0 -1
        curve Hump Bezier
        node 0 0 0
        node 0 4 0
        node 0 4 5
        node 0 0 5
        curve Soft BSpline
        node 0 0 0
        node 6 0 0
        node 6 0 6
        """;

    private CurvesPlayer Load(int bytesLost = 0)
    {
        // With bytesLost 0 the range [..^0] keeps the whole array; 9 drops the last nine bytes.
        // The file has to be there before Create is called.
        Write("AnimCurves/CurvesBin.bin", CurveStoreFile.FromText("curves.txt", Store)[..^bytesLost]);
        CurvesPlayer.Create();
        return CurvesPlayer.Instance;
    }

    private static void Near(Vector3 expected, Vector3 actual, float within = 0.02f) =>
        Assert.True(Vector3.Distance(expected, actual) <= within, $"{actual} is not {expected}");

    /// <summary>
    /// Fractions outside 0 to 1 stop at the ends of Line. Hump at 0.5 has the Bezier weights 1/8,
    /// 3/8, 3/8, 1/8, so y = 4 * 3/4 = 3. Soft at 0.5 is (P0 + 4 * P1 + P2) / 6, so x = (24 + 6) /
    /// 6 = 5; with its first node repeated it begins at x = 6 / 6 = 1, not on the node.
    /// </summary>
    [Theory]
    [InlineData("Line", -1, 0, 0, 0)]
    [InlineData("Line", 0.5f, 0, 0, 2.5f)] // by length, although the nodes are uneven
    [InlineData("Line", 7, 0, 0, 5)]
    [InlineData("Ring", 0.75f, 0, 0, -1)]
    [InlineData("Ring", 1, 1, 0, 0)]
    [InlineData("Hump", 0.5f, 0, 3, 2.5f)]
    [InlineData("Hump", 1, 0, 0, 5)]
    [InlineData("Soft", 0, 1, 0, 0)]
    [InlineData("Soft", 0.5f, 5, 0, 1)]
    public void A_stored_curve_tells_the_point_at_a_fraction_of_its_length(string name, float fraction, float x, float y, float z) =>
        Near(new(x, y, z), Load().GetCurvesData(name)!.GetPositionInternal(fraction));

    [Fact]
    public void Fitting_changes_only_the_callers_copy()
    {
        var store = Load();
        var (from, to) = (new Vector3(10, 0, 10), new Vector3(20, 0, 10));
        // Each call has to give its own copy, or the three fits would pile up on one curve. Hump
        // spans 5 and the two points are 10 apart, so ScaleCurve doubles it and lifts its middle
        // from 3 to 6, while UpdateCurve keeps the length and ends 5 from the start.
        var (stretched, turned, moved) = (store.GetCurvesData("Hump")!, store.GetCurvesData("Hump")!, store.GetCurvesData("Hump")!);
        stretched.ScaleCurve(from, to);
        turned.UpdateCurve(from, to);
        moved.UpdateCurve(from);
        Near(new(15, 6, 10), stretched.GetPositionInternal(0.5f), 0.05f);
        Near(new(15, 0, 10), turned.GetPositionInternal(1));
        Near(new(10, 0, 15), moved.GetPositionInternal(1));
        Assert.Equal(2 * moved.GetCurvesLength(), stretched.GetCurvesLength(), 0.01f);
        Assert.Equal(2, store.GetCurvesData("Line")!.speedScale.Evaluate(0.5f), 0.001f);
        Assert.Null(store.GetCurvesData("Nowhere"));
    }

    [Fact]
    public void A_copy_that_is_switched_to_another_kind_follows_that_kind()
    {
        var curve = Load().GetCurvesData("Ring")!;
        (curve.interpolationMode, curve.autoClose) = (InterpolationMode.Bezier, false);
        // Must follow the change of mode, before a point is asked for. The closed ring would end
        // at its first node; as one open Bezier it ends at its fourth.
        curve.ReparameterizeCurve();
        Near(new(0, 0, -1), curve.GetPositionInternal(1));
    }

    [Fact]
    public void A_closed_Bezier_curve_is_run_through_once()
    {
        var loop = new CurvesData
        {
            interpolationMode = InterpolationMode.Bezier, autoClose = true,
            curvesNodesInternal = [new(), new(new(4, 0, 4), 1), new(new(-4, 0, 4), 1)],
        };
        // The three nodes and the first one again are the control points of a single cubic. At its
        // middle the side nodes weigh 3/8 each, so z = 2 * 4 * 3/8 = 3 and x cancels out.
        loop.ReparameterizeCurve();
        Near(new(0, 0, 3), loop.GetPositionInternal(0.5f));
        Near(default, loop.GetPositionInternal(1));
    }

    [Fact]
    public void A_curve_of_an_unknown_kind_is_left_out()
    {
        // A fixed index into the bytes made from Store; if the layout before it changes, the test
        // overwrites something else.
        const int KindOfLine = 56;
        var file = CurveStoreFile.FromText("curves.txt", Store);
        file[KindOfLine] = 7;
        Write("AnimCurves/CurvesBin.bin", file);
        CurvesPlayer.Create();
        ExpectError("\"Line\" has the unknown mode 7");
        Assert.Null(CurvesPlayer.Instance.GetCurvesData("Line"));
        Assert.NotNull(CurvesPlayer.Instance.GetCurvesData("Ring"));
    }

    [Fact]
    public void A_store_that_is_cut_off_keeps_the_curves_before_the_cut()
    {
        var store = Load(bytesLost: 9);
        ExpectError("broken after 3 curves");
        Assert.NotNull(store.GetCurvesData("Hump"));
        Assert.Null(store.GetCurvesData("Soft"));
    }

    [Fact]
    public void Curves_made_by_rule_lie_where_they_were_asked_for()
    {
        var (store, end) = (CurvesPlayer.Instance, new Vector3(8, 1, 0));
        var arc = store.CreateRandomBezier(Vector3.One, end, 2, 3, addEnd: true);
        arc.UpdateCurve(Vector3.Zero);
        Near(Vector3.One, arc.GetPositionInternal(0));
        Near(end, arc.GetPositionInternal(1));

        var spiral = store.CreateTornadoCurves(Vector3.Zero, new(1, 9, 0), radius: 2, hight: 5, delta: 1);
        Near(new(-2, 0, 0), spiral.GetStartNode().Position);
        Near(new(-2, 8, 0), spiral.GetPositionInternal(1));
        Assert.Throws<ArgumentOutOfRangeException>(() => store.CreateTornadoCurves(Vector3.Zero, Vector3.Forward, 2, 5, delta: 0));
    }

    [Theory]
    [InlineData(InterpolationMode.Hermite)]
    [InlineData(InterpolationMode.Bezier)]
    [InlineData(InterpolationMode.BSpline)]
    public void Derivatives_are_the_slopes_of_the_points(InterpolationMode mode)
    {
        const double T = 0.3, Step = 0.01;
        Vector3[] points = [new(0, 0, 0), new(1, 3, 0), new(4, 1, 2), new(5, 0, 7), new(9, 2, 2)];
        var kind = CurvesInterpolator.For(mode)!;
        // A central difference, here between 0.29 and 0.31, checks the first derivative against
        // the points, then the second against the first.
        for (var order = 0; order < 2; order++)
            Near(At(T, order + 1), (At(T + Step, order) - At(T - Step, order)) / (float)(2 * Step));

        Vector3 At(double t, int order) => kind.InterpolateVector(t, 1, false, points, order);
    }

    [Fact]
    public void A_curve_is_reshaped_by_moving_and_destroying_its_objects()
    {
        var shown = new GameObject("Mine").Add<Curves>();
        shown.InitData(Load().GetCurvesData("Line")!);
        shown.AddNode().Transform.Position = new(0, 0, 9);
        // Nodes at z 0, 1 and 5 have gained one at 9 and now lose the one at 1; UpdateCurves
        // renumbers the names without a gap.
        EngineObject.DestroyNow(shown.CurveNodes[1].GameObject);
        shown.UpdateCurves();
        Assert.Equal(["0", "1", "2"], shown.CurveNodes.Select(node => node.Name));
        Near(new(0, 0, 9), shown.GetPositionInternal(new(shown.MaxNodeIndex, 1)));
        Assert.Equal(9, new CurvesData(shown).GetCurvesLength(), 0.01f);
    }

    [Fact]
    public void A_curve_that_is_saved_again_replaces_the_one_of_its_name()
    {
        var (store, table) = (Load(), new CurvesTable());
        var (line, ring, again) = (store.GetCurvesData("Line")!, store.GetCurvesData("Ring")!, store.GetCurvesData("Line")!);
        table.SaveData(line);
        Assert.Equal((true, false), (table.Repeat(again), table.Repeat(ring)));
        table.SaveData(ring);
        // This separate copy has the name of line, so it takes the place of line at the head of
        // the list instead of being appended. InitData comes after the saves and before the lookup
        // by name.
        table.SaveData(again);
        table.InitData();
        Assert.Equal([again, ring], table.m_curvesList);
        Assert.Same(again, table.m_DataTable["Line"]);
    }
}
