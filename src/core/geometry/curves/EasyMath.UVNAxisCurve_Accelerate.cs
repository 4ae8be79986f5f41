/*
 * Replaces the inherited x and y curves with ones that peak at time 0.3, and remaps the time
 * before ArcPositionAt turns it into a position.
 */
using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>Triples its speed after the first third, and waits at the target.</summary>
    public sealed class UVNAxisCurve_Accelerate : UVNAxisCurve
    {
        private const float ms_preCurveTime = 0.3f;
        private const float m_evaluateTime = ms_preCurveTime + 0.05f;

        public UVNAxisCurve_Accelerate(float totalCurveTime, Vector3 startPos, Vector3 targetPos, float rotation)
            : base(totalCurveTime, startPos, targetPos, rotation) => ResetCurve(rotation);

        /// <summary>The arc rises smoothly and falls linearly.</summary>
        public void ResetCurve(float rotation)
        {
            var peak = Peak(rotation, m_missileArcSize_x, m_missileArcSize_y);
            (m_preCurveX, m_rearCurveX) = Ramp(peak.x);
            (m_preCurveY, m_rearCurveY) = Ramp(peak.y);

            static (Curve, Curve) Ramp(float top) => (Blend(0f, 0f, ms_preCurveTime, top), Curve.Linear((ms_preCurveTime, top), (1f, 0f)));
        }

        /// <summary>
        /// Subtracting twice the threshold avoids a jump, because both branches give 0.35 at 0.35.
        /// After that, 0.5 becomes 0.8, and from about 0.567 on the time stays 1.
        /// </summary>
        protected override Vector3? PositionAt(float time) =>
            ArcPositionAt(time > m_evaluateTime ? MathF.Min(3f * time - 2f * m_evaluateTime, 1f) : time);
    }
}
