/*
 * Turns a fraction of the curve's length into a segment and a parameter within it. LengthData cuts
 * each segment into pieces, adds up short chords for each, and stores the results as fractions of
 * the whole. RecalculateParameter looks up the piece and interpolates linearly inside it. The
 * table is built on first use and kept, so ReparameterizeCurve must be called after a change to
 * the nodes.
 */
namespace Curves3D;

/// <summary>Measures the curve, so that equal fractions are equal distances.</summary>
public sealed partial class CurvesData
{
    /// <summary>The number of pieces in which a segment is measured.</summary>
    public const int interpolationAccuracy = 5;
    public const double InvertedAccuracy = 1d / interpolationAccuracy;
    /// <summary>
    /// Makes 25 chords for each segment, with a parameter step of 0.04.
    /// </summary>
    private const int ChordsOfAPiece = 5;

    private LengthData? lengthData;

    private LengthData Lengths => lengthData ??= LengthData.Calculate(this);

    public float GetCurvesLength() => (float)Lengths.length;

    public void ReparameterizeCurve() => lengthData = LengthData.Calculate(this);

    public SegmentParameter RecalculateParameter(double param)
    {
        if (param <= 0) return new(0, 0);
        var end = new SegmentParameter(MaxNodeIndex, 1);
        if (param > 1) return end;
        var (starts, lengths) = (Lengths.subSegmentPosition, Lengths.subSegmentLength);
        // Searches from the end for the last piece that starts before param. With 10 equal pieces
        // on a Hermite curve, 0.75 finds piece 7, which is segment 1, piece 2 within it; halfway
        // through, this gives (2 + 0.5) * 0.2 = 0.5 from node 1.
        int piece = starts.Length - 1;
        while (piece >= 0 && starts[piece] >= param) piece--;
        // There is no piece if the curve has no segments. A length of 0 would divide by zero; it
        // occurs when all nodes coincide, or in a surplus Bezier segment at the end.
        if (piece < 0 || lengths[piece] == 0) return end;
        var (segment, within) = Math.DivRem(piece, interpolationAccuracy);
        int first = NodesPerSegment * segment;
        return first >= ControlNodeCount - 1 ? end : new(first, (within + (param - starts[piece]) / lengths[piece]) * InvertedAccuracy);
    }

    public double GetSegmentLengthInternal(int idxFirstPoint, double startValue, double endValue, double step)
    {
        var last = GetPositionInternal(new SegmentParameter(idxFirstPoint, startValue));
        double sum = 0;
        // Half a step of tolerance keeps rounding errors in t from dropping the last chord or
        // adding another.
        for (double t = startValue + step; t < endValue + step / 2; t += step)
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
            for (int i = 0; i < lengths.Length; i++)
            {
                var (segment, piece) = Math.DivRem(i, interpolationAccuracy);
                // The segment number is turned into a node index, so segment 1 of a Bezier curve
                // starts at node 3. On an open curve with 4 nodes that is the last one, and the
                // segment measures 0.
                whole += lengths[i] = curve.GetSegmentLengthInternal(
                    segment * curve.NodesPerSegment, piece * InvertedAccuracy, (piece + 1) * InvertedAccuracy, InvertedAccuracy / ChordsOfAPiece);
            }
            // A curve without length keeps zeros instead of dividing by zero, and
            // RecalculateParameter then returns the end for any fraction above 0.
            for (int i = 0; i < lengths.Length && whole > 0; i++)
            {
                lengths[i] /= whole;
                if (i + 1 < starts.Length) starts[i + 1] = starts[i] + lengths[i];
            }
            return new(lengths, starts, whole);
        }
    }
}
