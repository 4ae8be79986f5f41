using Curves3D;
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>Routes with rounded corners for cars, and the commands that move them.</summary>
public static class CarrierUtils
{
    /// <summary>Distance from a corner, in metres, at which a car begins to turn.</summary>
    public const float ChangeDirOfDistance = 4;

    /// <summary>A curve from the first way point to the last with rounded corners.</summary>
    /// <param name="horizontalOffset">Metres to the right of the route.</param>
    public static CCruiseCurvesData CreateMoveCurveData(IReadOnlyList<Vector3> points, float horizontalOffset, float changeDirOfDistance)
    {
        if (horizontalOffset != 0 && points.Count > 1) points = Beside(points, horizontalOffset);
        var corner = changeDirOfDistance > 0 ? changeDirOfDistance : ChangeDirOfDistance;
        List<CurveNode> nodes = [new(points[0], 1), .. Corners(points, corner, corner).Select(point => new CurveNode(point, 0))];
        // Twice, so that the curve is drawn to its end.
        if (points.Count > 1) nodes.AddRange(new(points[^1], 0), new(points[^1], 0));
        return Measured(new() { curvesNodesInternal = nodes, perNodeTension = true }, Length(points));
    }

    /// <summary>The same for a car that first has to drive to the route from its current position.</summary>
    public static CCruiseCurvesData CreateApproachCurveData(Vector3 car, IReadOnlyList<Vector3> points)
    {
        List<Vector3> way = [car];
        var approach = Vector3.Distance(car, points[0]);
        if (points.Count > 1)
        {
            if (approach > ChangeDirOfDistance) way.Add(Vector3.MoveTowards(points[0], car, ChangeDirOfDistance));
            way.Add(points[0]);
            way.AddRange(Corners(points, ChangeDirOfDistance, 2 * ChangeDirOfDistance));
        }
        way.Add(points[^1]);
        return Measured(new() { curvesNodesInternal = way.ConvertAll(point => new CurveNode(point, 1)) }, approach + Length(points));
    }

    /// <summary>Orders a character to move one second's worth in a direction. Called every frame, this steers it.</summary>
    public static void Write_MoveCmd(Character character, Vector2 dir)
    {
        if (!character.HasFlag(ECharacterFlag.Active) || character.actionCmdController is not { } controller) return;
        if (!character.IsCanMove())
        {
            character.CurrentSkill?.SetDir(dir);
            return;
        }
        controller.StopAction();
        controller.HoldCmdData(true);
        var cmd = controller.GetCmd();
        ActionCmdEx.SetId(cmd, EActionCmdId.Move);
        var at = character.position2d;
        cmd.CreateWriter().Write(2).Write(at).Write(at + dir * character.Speed).Write(0f);
        character.RefreshMove(false);
    }

    /// <summary>The direction to the right of a line between two points.</summary>
    public static Vector3 RightOf(Vector3 from, Vector3 to) => new Vector3(to.z - from.z, 0, from.x - to.x).Normalized;

    /// <summary>Where the turns end and begin on each stretch but the last; a stretch too short for both only gets its middle.</summary>
    private static IEnumerable<Vector3> Corners(IReadOnlyList<Vector3> points, float corner, float shortStretch)
    {
        for (var i = 1; i < points.Count - 1; i++)
        {
            var (from, to) = (points[i - 1], points[i]);
            if (Vector3.Distance(from, to) > shortStretch)
            {
                yield return Vector3.MoveTowards(from, to, corner);
                yield return Vector3.MoveTowards(to, from, corner);
            }
            else yield return (from + to) / 2;
        }
    }

    private static List<Vector3> Beside(IReadOnlyList<Vector3> points, float offset)
    {
        var beside = new List<Vector3>(points.Count);
        for (var i = 0; i < points.Count; i++)
        {
            int arriving = Math.Max(i, 1), leaving = Math.Min(i + 1, points.Count - 1);
            var right = (RightOf(points[arriving - 1], points[arriving]) + RightOf(points[leaving - 1], points[leaving])) / 2;
            beside.Add(points[i] + right * offset);
        }
        return beside;
    }

    private static float Length(IReadOnlyList<Vector3> points) => points.Zip(points.Skip(1), (from, to) => Vector3.Distance(from, to)).Sum();

    private static CCruiseCurvesData Measured(CurvesData curve, float length)
    {
        curve.interpolationMode = InterpolationMode.BSpline;
        curve.ReparameterizeCurve();
        return new(curve, length);
    }
}
