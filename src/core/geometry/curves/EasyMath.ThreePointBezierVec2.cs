/*
 * Evaluates cubic Bézier curves whose first control point is zero, so three stored points describe
 * one. CurveFree passes its points to the shared formula, and the ready-made curves are built once
 * from four offsets. Static fields are initialised from top to bottom, so the offsets must stay
 * above the curves.
 */
using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>Cubic Bézier curves that start at the origin.</summary>
    public static class ThreePointBezierVec2
    {
        private static readonly Vector2 mc_directUp = new(0f, 50f);
        private static readonly Vector2 mc_directRight = new(100f, 0f);
        private static readonly Vector2 mc_directDown = -mc_directUp;
        private static readonly Vector2 mc_directLeft = -mc_directRight;

        /// <summary>
        /// Ends at four offsets instead of three, so it speeds up: halfway it is at y = 81.25 of
        /// 200.
        /// </summary>
        public static readonly CurveFree CurveUp = new(mc_directUp, 2f * mc_directUp, 4f * mc_directUp);
        public static readonly CurveFree CurveDown = Straight(mc_directDown);
        public static readonly CurveFree CurveLeft = Straight(mc_directLeft);
        public static readonly CurveFree CurveRight = Straight(mc_directRight);
        public static readonly CurveFree CurveLeftUp = Turning(mc_directLeft, mc_directUp);
        public static readonly CurveFree CurveLeftDown = Turning(mc_directLeft, mc_directDown);
        public static readonly CurveFree CurveRightUp = Turning(mc_directRight, mc_directUp);
        public static readonly CurveFree CurveRightDown = Turning(mc_directRight, mc_directDown);

        public static Vector2 GetPointWithNormalizedInterpolation(Vector2 point1, Vector2 point2, Vector2 point3, float interpolation)
        {
            // Values outside 0 to 1 give the origin or point3.
            var t = Numbers.Clamp01(interpolation);
            var rest = 1f - t;
            return 3f * t * rest * rest * point1 + 3f * t * t * rest * point2 + t * t * t * point3;
        }

        /// <summary>
        /// Even spacing makes the speed constant: the formula shrinks to 3 * t * offset.
        /// </summary>
        private static CurveFree Straight(Vector2 offset) => new(offset, 2f * offset, 3f * offset);

        /// <summary>
        /// Leaves along the offset and arrives along the turn; CurveRightUp ends at (100, 150).
        /// </summary>
        private static CurveFree Turning(Vector2 offset, Vector2 turn) => new(offset, offset + turn, offset + 3f * turn);

        public sealed class CurveFree(Vector2 p1, Vector2 p2, Vector2 p3)
        {
            public Vector2 point1 => p1;
            public Vector2 point2 => p2;
            public Vector2 point3 => p3;

            public Vector2 InterpolationPos(float interpolation) => GetPointWithNormalizedInterpolation(p1, p2, p3, interpolation);
        }
    }
}
