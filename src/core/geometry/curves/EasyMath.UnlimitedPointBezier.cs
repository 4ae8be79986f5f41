/*
 * Adds up the control points, each weighted with its binomial coefficient and its power term. The
 * constructor chooses the list and the point type, and InterpolationPos uses that type to pick the
 * list again. Sum is shared by both vector types and gets the arithmetic as a delegate.
 */
using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>A Bézier curve with up to 17 control points. The list isn't copied.</summary>
    public sealed class UnlimitedPointBezier
    {
        public enum PointType { PointVec2, PointVec3 }

        private readonly IReadOnlyList<Vector2> pointListVec2 = [];
        private readonly IReadOnlyList<Vector3> pointListVec3 = [];

        /// <summary>
        /// Null becomes an empty list, which is only rejected when a position is requested.
        /// </summary>
        public UnlimitedPointBezier(IReadOnlyList<Vector2>? points) => (pointListVec2, pointType) = (points ?? [], PointType.PointVec2);

        public UnlimitedPointBezier(IReadOnlyList<Vector3>? points) => (pointListVec3, pointType) = (points ?? [], PointType.PointVec3);

        public PointType pointType { get; }

        /// <summary>The position at 0 to 1, with the same vector type as the points.</summary>
        public object InterpolationPos(float interpolation)
        {
            if (pointType == PointType.PointVec2)
                return Sum(pointListVec2, default(Vector2), (sum, point, weight) => sum + point * weight, interpolation);
            return Sum(pointListVec3, default(Vector3), (sum, point, weight) => sum + point * weight, interpolation);
        }

        private static T Sum<T>(IReadOnlyList<T> points, T sum, Func<T, T, float, T> add, float interpolation)
        {
            // Must come before the subtraction, because an unsigned zero minus one would wrap
            // around to a huge degree.
            ArgumentOutOfRangeException.ThrowIfZero(points.Count);
            // The degree is one less than the number of points: four points have the coefficients
            // 1, 3, 3, 1.
            var n = (uint)points.Count - 1;
            for (var i = 0u; i <= n; i++)
                sum = add(sum, points[(int)i], Binomial.C(n, i) * Binomial.BinomialNormalizeExpansion(interpolation, n, i));
            return sum;
        }
    }
}
