/*
 * Replaces the inherited x and y curves with sweeps from minus to plus the reach, which Swing
 * repeats along the way and InFrame turns towards the target.
 */
using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>Crosses the straight line repeatedly, with decreasing amplitude.</summary>
    public sealed class UVNAxisCurve_Cyclone : UVNAxisCurve
    {
        private const float ms_xValue = 2f;
        private const float ms_yValue = 2f;

        public UVNAxisCurve_Cyclone(float totalCurveTime, Vector3 startPos, Vector3 targetPos)
            : base(totalCurveTime, startPos, targetPos, 0f, ms_xValue, ms_yValue) => ResetCurves();

        public void ResetCurves()
        {
            (m_preCurveX, m_rearCurveX) = Sweep(ms_xValue * m_arcScale);
            (m_preCurveY, m_rearCurveY) = Sweep(ms_yValue * m_arcScale);

            static (Curve, Curve) Sweep(float reach) => (Blend(0f, -reach, 0.5f, 0f), Blend(0.5f, 0f, 1f, reach));
        }

        /// <summary>
        /// The factor brings the offset to zero at time 1, so the path ends at the target whatever
        /// the phase of the swing.
        /// </summary>
        protected override Vector3? PositionAt(float time) => InFrame(Swing(time) * (1f - time), time);
    }
}
