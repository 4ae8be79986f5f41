namespace Curves3D;

/// <summary>A path that returns the position at a fraction of its length. After changing its nodes, call <see cref="ReparameterizeCurve"/>.</summary>
public sealed class CurvesData
{
    public List<CurveNode> curvesNodesInternal = [];
    public InterpolationMode interpolationMode;
    public bool perNodeTension;
    public float tension = HermiteInterpolator.DefaultTension;
    public bool autoClose;
    public string name = "";

    /// <summary>The speed at each fraction of the path, for <see cref="SpeedAt"/>. Copies of a curve share it.</summary>
    public Curve speedScale = EvenSpeed();

    /// <summary>False for a curve that was created at its final position, which must not be moved again.</summary>
    public bool m_needUpdate = true;

    private CurvesInterpolator? curvesInterpolator;
    private InterpolationMode _modeOfInterpolator;

    /// <summary>The number of pieces in which a segment is measured.</summary>
    public const int interpolationAccuracy = 5;
    public const double InvertedAccuracy = 1d / interpolationAccuracy;
    private const int ChordsOfAPiece = 5;

    private const float SlowestSpeed = 0.05f;

    private LengthData? lengthData;

    public CurvesData() { }

    public CurvesData(CurvesData other)
    {
        curvesNodesInternal = other.curvesNodesInternal.ConvertAll(node => new CurveNode(node.Position, node.tension));
        (interpolationMode, perNodeTension, tension, autoClose) = (other.interpolationMode, other.perNodeTension, other.tension, other.autoClose);
        (speedScale, name) = (other.speedScale, other.name);
        ReparameterizeCurve();
    }

    public CurvesData(Curves shown)
    {
        curvesNodesInternal = shown.curvesNodesArray.ConvertAll(node => new CurveNode(node));
        (interpolationMode, perNodeTension, tension, autoClose) = (shown.interpolationMode, shown.perNodeTension, shown.tension, shown.autoClose);
        (speedScale, name) = (shown.speedScale, shown.Name);
        ReparameterizeCurve();
    }

    public bool IsBezier => interpolationMode == InterpolationMode.Bezier;
    public int ControlNodeCount => curvesNodesInternal.Count + (autoClose ? 1 : 0);
    public int NodesPerSegment => IsBezier ? 3 : 1;

    /// <summary>One for each node but the last. A Bezier curve needs fewer; its surplus segments have no length.</summary>
    public int SegmentCount => Math.Max(ControlNodeCount - 1, 0);

    /// <summary>The first node of the last segment.</summary>
    public int MaxNodeIndex => Math.Max(ControlNodeCount - 1 - NodesPerSegment, 0);

    internal static Curve EvenSpeed() => new(new CurveKey(0, 1), new CurveKey(1, 1));

    public CurveNode GetNode(int idxNode, int idxOffset) =>
        curvesNodesInternal[CurvesInterpolator.GetNodeIndex(autoClose, curvesNodesInternal.Count, idxNode, idxOffset)];

    public CurveNode GetStartNode() => curvesNodesInternal[0];

    public CurveNode GetEndNode() => curvesNodesInternal[^1];

    public CurvesInterpolator GetInterpolator()
    {
        // The mode may have been changed after the interpolator was created.
        if (curvesInterpolator != null && _modeOfInterpolator == interpolationMode) return curvesInterpolator;
        _modeOfInterpolator = interpolationMode;
        curvesInterpolator = CurvesInterpolator.For(interpolationMode);
        return curvesInterpolator ?? throw new InvalidOperationException($"The curve \"{name}\" has the unknown mode {interpolationMode}.");
    }

    /// <param name="param">The fraction of the length, from 0 to 1.</param>
    public Vector3 GetPositionInternal(float param) => GetPositionInternal(RecalculateParameter(param));

    public Vector3 GetPositionInternal(SegmentParameter at) =>
        GetInterpolator().InterpolateVector(at.normalizedParam, at.normalizedIndex, autoClose, curvesNodesInternal, 0, perNodeTension, tension);

    /// <summary>Rotates and moves a curve that runs from the origin along z, so that it starts here and points to the target.</summary>
    public void UpdateCurve(Vector3 self, Vector3 target)
    {
        if (!m_needUpdate) return;
        Place(self, target, 1);
        ReparameterizeCurve();
    }

    /// <summary>The same, but also scales the curve, so that it ends at the target.</summary>
    public void ScaleCurve(Vector3 self, Vector3 target)
    {
        if (!m_needUpdate || curvesNodesInternal.Count == 0) return;
        var span = Vector3.Distance(GetEndNode().Position, GetStartNode().Position);
        Place(self, target, span > 0 ? Vector3.Distance(target, self) / span : 1);
        GetEndNode().Position = target;
        ReparameterizeCurve();
    }

    /// <summary>Moves the curve so that it starts here.</summary>
    public void UpdateCurve(Vector3 begin)
    {
        if (!m_needUpdate || curvesNodesInternal.Count == 0) return;
        var shift = begin - GetStartNode().Position;
        foreach (var node in curvesNodesInternal) node.Position += shift;
        ReparameterizeCurve();
    }

    private void Place(Vector3 self, Vector3 target, float scale)
    {
        var turn = Quaternion.Look(target - self);
        foreach (var node in curvesNodesInternal) node.Position = self + turn * node.Position * scale;
    }

    /// <summary>Never 0, since whoever stands still on the way would never arrive.</summary>
    public float SpeedAt(float flown) => speedScale.Keys.Count == 0 ? 1 : Math.Max(speedScale.Evaluate(flown), SlowestSpeed);

    private LengthData Lengths => lengthData ??= LengthData.Calculate(this);

    public float GetCurvesLength() => (float)Lengths.length;

    public void ReparameterizeCurve() => lengthData = LengthData.Calculate(this);

    public SegmentParameter RecalculateParameter(double param)
    {
        if (param <= 0) return new(0, 0);
        var end = new SegmentParameter(MaxNodeIndex, 1);
        if (param > 1) return end;
        var (starts, lengths) = (Lengths.subSegmentPosition, Lengths.subSegmentLength);
        var piece = starts.Length - 1;
        while (piece >= 0 && starts[piece] >= param) piece--;
        if (piece < 0 || lengths[piece] == 0) return end;
        var (segment, within) = Math.DivRem(piece, interpolationAccuracy);
        var first = NodesPerSegment * segment;
        return first >= ControlNodeCount - 1 ? end : new(first, (within + (param - starts[piece]) / lengths[piece]) * InvertedAccuracy);
    }

    public double GetSegmentLengthInternal(int idxFirstPoint, double startValue, double endValue, double step)
    {
        var last = GetPositionInternal(new SegmentParameter(idxFirstPoint, startValue));
        double sum = 0;
        for (var t = startValue + step; t < endValue + step / 2; t += step)
        {
            var next = GetPositionInternal(new SegmentParameter(idxFirstPoint, t));
            double x = (double)next.x - last.x, y = (double)next.y - last.y, z = (double)next.z - last.z;
            sum += Math.Sqrt(x * x + y * y + z * z);
            last = next;
        }
        return sum;
    }

    /// <summary>Length and start of each piece as fractions of the total length, which is in metres.</summary>
    private sealed record LengthData(double[] subSegmentLength, double[] subSegmentPosition, double length)
    {
        public static LengthData Calculate(CurvesData curve)
        {
            var lengths = new double[curve.SegmentCount * interpolationAccuracy];
            var starts = new double[lengths.Length];
            double whole = 0;
            for (var i = 0; i < lengths.Length; i++)
            {
                var (segment, piece) = Math.DivRem(i, interpolationAccuracy);
                // The surplus segments of a closed Bezier curve would run over it again.
                if (segment * curve.NodesPerSegment >= curve.ControlNodeCount - 1) break;
                whole += lengths[i] = curve.GetSegmentLengthInternal(
                    segment * curve.NodesPerSegment, piece * InvertedAccuracy, (piece + 1) * InvertedAccuracy, InvertedAccuracy / ChordsOfAPiece);
            }
            for (var i = 0; i < lengths.Length && whole > 0; i++)
            {
                lengths[i] /= whole;
                if (i + 1 < starts.Length) starts[i + 1] = starts[i] + lengths[i];
            }
            return new(lengths, starts, whole);
        }
    }
}
