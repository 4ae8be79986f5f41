namespace Curves3D;

public enum InterpolationMode { Hermite, Bezier, BSpline }

/// <summary>A kind of cubic curve: the four nodes of a segment, and the polynomials for their weights.</summary>
/// <param name="coefficientMatrix">A row for each node: its cubic, quadratic, linear and constant coefficient.</param>
/// <param name="nodeIndices">The index of each node relative to the segment's first.</param>
public class CurvesInterpolator(double[] coefficientMatrix, int[] nodeIndices)
{
    public CurvesInterpolator() : this([], []) { }

    public double[] CoefficientMatrix { get => coefficientMatrix; set => coefficientMatrix = value; }
    public int[] NodeIndices { get => nodeIndices; set => nodeIndices = value; }

    /// <summary>The transposed coefficients, with a column for each node.</summary>
    public Matrix4x4 CoefficientMatrix4x4
    {
        get
        {
            var matrix = Matrix4x4.Zero;
            for (var i = 0; i < coefficientMatrix.Length; i++) matrix[i] = (float)coefficientMatrix[i];
            return matrix;
        }
        set
        {
            for (var i = 0; i < coefficientMatrix.Length; i++) coefficientMatrix[i] = value[i];
        }
    }

    /// <summary>Null for a number that is no mode.</summary>
    public static CurvesInterpolator? For(InterpolationMode mode) => mode switch
    {
        InterpolationMode.Hermite => new HermiteInterpolator(),
        InterpolationMode.Bezier => new BezierInterpolator(),
        InterpolationMode.BSpline => new BSplineInterpolator(),
        _ => null,
    };

    /// <summary>Wraps around on a closed curve, and clamps to the ends of an open one.</summary>
    public static int GetNodeIndex(bool autoClose, int arrayLength, int index, int offset)
    {
        if (arrayLength <= 0) throw new InvalidOperationException("A curve without nodes has no points.");
        return autoClose ? ((index + offset) % arrayLength + arrayLength) % arrayLength : Math.Clamp(index + offset, 0, arrayLength - 1);
    }

    public (T, T, T, T) GetNodeData<T>(IReadOnlyList<T> list, int index, bool autoClose)
    {
        return (At(0), At(1), At(2), At(3));

        T At(int input) => list[GetNodeIndex(autoClose, list.Count, index, nodeIndices[input])];
    }

    /// <param name="derivationOrder">0 for the point, 1 and 2 for its derivatives.</param>
    public Vector4 GetCoefficients(double t, int derivationOrder) => derivationOrder switch
    {
        0 => Weigh(t * t * t, t * t, t, 1),
        1 => GetCoefficientsFirstDerivative(t),
        2 => GetCoefficientsSecondDerivative(t),
        _ => default,
    };

    public Vector4 GetCoefficientsFirstDerivative(double t) => Weigh(3 * t * t, 2 * t, 1, 0);

    public Vector4 GetCoefficientsSecondDerivative(double t) => Weigh(6 * t, 2, 0, 0);

    private Vector4 Weigh(double cubic, double quadratic, double linear, double constant)
    {
        var m = coefficientMatrix;
        return new(Row(0), Row(4), Row(8), Row(12));

        float Row(int at) => (float)(m[at] * cubic + m[at + 1] * quadratic + m[at + 2] * linear + m[at + 3] * constant);
    }

    public Vector3 InterpolateVector(double t, Vector3 v0, Vector3 v1, Vector3 v2, Vector3 v3, int derivationOrder)
    {
        var weights = GetCoefficients(t, derivationOrder);
        return v0 * weights.x + v1 * weights.y + v2 * weights.z + v3 * weights.w;
    }

    public virtual Vector3 InterpolateVector(double t, int index, bool autoClose, IReadOnlyList<Vector3> points, int derivationOrder)
    {
        var (d0, d1, d2, d3) = GetNodeData(points, index, autoClose);
        return InterpolateVector(t, d0, d1, d2, d3, derivationOrder);
    }

    public virtual Vector3 InterpolateVector(
        double t, int index, bool autoClose, IReadOnlyList<CurveNode> nodes, int derivationOrder, bool perNodeTension, float tension)
    {
        var (d0, d1, d2, d3) = GetNodeData(nodes, index, autoClose);
        return InterpolateVector(t, d0.Position, d1.Position, d2.Position, d3.Position, derivationOrder);
    }
}
