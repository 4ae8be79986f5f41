/*
 * Evaluates Bezier curves by adding up weighted points. ThreePointBezierVec2 holds ready-made
 * cubic curves that begin at the origin, and CurveFree passes its three points to the shared
 * formula. UnlimitedPointBezier takes a list of either vector kind; Sum runs through it and gets
 * each weight from Binomial, which builds its coefficients from the products in Factorial. The
 * curves keep no progress, so the same fraction gives the same point as long as the list isn't
 * changed.
 */
using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>Cubic curves from the origin.</summary>
    public static class ThreePointBezierVec2
    {
        /// <summary>
        /// Must stay above the curves: static fields are initialized in textual order, so the
        /// curves would otherwise be built from default values.
        /// </summary>
        private static readonly Vector2 mc_directUp = new(0f, 50f);
        private static readonly Vector2 mc_directRight = new(100f, 0f);

        /// <summary>
        /// Speeds up, unlike a Straight curve: the last point is 4 instead of 3 steps away, which
        /// adds t³ steps. Halfway it is at 1.625 * 50 = 81.25, at the end at 200.
        /// </summary>
        public static readonly CurveFree CurveUp = new(mc_directUp, 2f * mc_directUp, 4f * mc_directUp);
        public static readonly CurveFree CurveDown = Straight(-mc_directUp);
        public static readonly CurveFree CurveLeft = Straight(-mc_directRight);
        public static readonly CurveFree CurveRight = Straight(mc_directRight);
        public static readonly CurveFree CurveLeftUp = Turning(-mc_directRight, mc_directUp);
        public static readonly CurveFree CurveLeftDown = Turning(-mc_directRight, -mc_directUp);
        public static readonly CurveFree CurveRightUp = Turning(mc_directRight, mc_directUp);
        public static readonly CurveFree CurveRightDown = Turning(mc_directRight, -mc_directUp);

        public static Vector2 GetPointWithNormalizedInterpolation(Vector2 point1, Vector2 point2, Vector2 point3, float interpolation)
        {
            var t = Numbers.Clamp01(interpolation);
            var rest = 1f - t;
            // The origin's weight, rest³, is left out because it adds nothing. At 0.5 the other
            // weights are 0.375, 0.375 and 0.125.
            return 3f * t * rest * rest * point1 + 3f * t * t * rest * point2 + t * t * t * point3;
        }

        /// <summary>
        /// Evenly spaced points give a constant speed: the weighted sum shrinks to 3 * t * way.
        /// </summary>
        private static CurveFree Straight(Vector2 way) => new(way, 2f * way, 3f * way);

        /// <summary>
        /// Leaves the origin along way and arrives along turn. CurveRightUp ends at (100, 150).
        /// </summary>
        private static CurveFree Turning(Vector2 way, Vector2 turn) => new(way, way + turn, way + 3f * turn);

        public sealed class CurveFree(Vector2 p1, Vector2 p2, Vector2 p3)
        {
            public Vector2 point1 => p1;
            public Vector2 point2 => p2;
            public Vector2 point3 => p3;

            public Vector2 InterpolationPos(float interpolation) => GetPointWithNormalizedInterpolation(p1, p2, p3, interpolation);
        }
    }

    /// <summary>A curve over up to 17 points. The list stays the caller's.</summary>
    public sealed class UnlimitedPointBezier
    {
        public enum PointType { PointVec2, PointVec3 }

        private readonly IReadOnlyList<Vector2> pointListVec2 = [];
        private readonly IReadOnlyList<Vector3> pointListVec3 = [];

        public UnlimitedPointBezier(IReadOnlyList<Vector2> points) => (pointListVec2, pointType) = (points, PointType.PointVec2);

        public UnlimitedPointBezier(IReadOnlyList<Vector3> points) => (pointListVec3, pointType) = (points, PointType.PointVec3);

        public PointType pointType { get; }

        /// <summary>A vector of the points' own kind, for 0 to 1.</summary>
        public object InterpolationPos(float interpolation)
        {
            if (pointType == PointType.PointVec2)
                return Sum(pointListVec2, default(Vector2), (sum, point, weight) => sum + point * weight, interpolation);
            return Sum(pointListVec3, default(Vector3), (sum, point, weight) => sum + point * weight, interpolation);
        }

        private static T Sum<T>(IReadOnlyList<T> points, T sum, Func<T, T, float, T> add, float interpolation)
        {
            // Count - 1 is unsigned and would wrap around for an empty list.
            ArgumentOutOfRangeException.ThrowIfZero(points.Count);
            var n = (uint)points.Count - 1;
            for (var i = 0u; i <= n; i++)
                sum = add(sum, points[(int)i], Binomial.C(n, i) * Binomial.BinomialNormalizeExpansion(interpolation, n, i));
            return sum;
        }
    }

    public static class Binomial
    {
        /// <summary>How many ways there are to choose. Right up to n = 16.</summary>
        public static uint C(uint n, uint k)
        {
            if (n == 0)
                return 1;
            // Keeps the unsigned n - fixedPart from wrapping around.
            if (n < k)
                return 0;
            // Cancels k! or (n - k)! from the fraction to keep the product small: C(5, 2) is 5 * 4
            // * 3 / 3! = 10, C(5, 1) is 5 / 1! = 5.
            var fixedPart = k < n / 2 ? n - k : k;
            return Factorial.CalculateFactorialRange(n, fixedPart) / Factorial.CalculateFactorial(n - fixedPart);
        }

        /// <summary>The share of one point in a curve, without its <see cref="C"/>; -1 outside 0 to 1.</summary>
        public static float BinomialNormalizeExpansion(float t, uint n, uint k) =>
            t is >= 0f and <= 1f && n >= k ? MathF.Pow(t, k) * (n == k ? 1f : MathF.Pow(1f - t, n - k)) : -1f;
    }

    public static class Factorial
    {
        /// <summary>Right up to 12.</summary>
        public static uint CalculateFactorial(uint num) => CalculateFactorialRange(num, 0);

        /// <summary>The product of the numbers from n down to k + 1.</summary>
        public static uint CalculateFactorialRange(uint n, uint k)
        {
            // Stays 1 if n <= k, so 0! is 1 and C(n, n) becomes 1 / 1.
            var product = 1u;
            for (; n > k; n--)
                product *= n;
            return product;
        }
    }
}
