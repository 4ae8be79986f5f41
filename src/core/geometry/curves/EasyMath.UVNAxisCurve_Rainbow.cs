/*
 * Moves the split of the arc to 0.7 before building its curves, and uses ArcPositionAt instead of
 * the inherited local frame with its quadratic progress.
 */
using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>A high arc with a late peak. Curves created afterwards have the same late peak.</summary>
    public sealed class UVNAxisCurve_Rainbow : UVNAxisCurve
    {
        private const float PeakHeight = 5f;
        private const float Overshot = 0.1f;

        public UVNAxisCurve_Rainbow(float totalCurveTime, Vector3 startPos, Vector3 targetPos, float rotation)
            : base(totalCurveTime, startPos, targetPos, rotation)
        {
            (ms_preCurveNormalizedTime, ms_rearCurveNormalizedTime) = (0.7f, 0.3f);
            InitCurves(rotation, 0f, PeakHeight, 0f);
            // The z offset grows from 0 at time 0.7 to 0.1 at the end.
            m_rearCurveZ = Blend(ms_preCurveNormalizedTime, 0f, 1f, Overshot);
        }

        protected override Vector3? PositionAt(float time) => ArcPositionAt(time);
    }
}
