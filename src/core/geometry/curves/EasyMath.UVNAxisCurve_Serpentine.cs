using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>Swings from side to side with decreasing amplitude.</summary>
    public sealed class UVNAxisCurve_Serpentine(float totalCurveTime, Vector3 startPos, Vector3 targetPos)
        : UVNAxisCurve(totalCurveTime, startPos, targetPos, 0f, ms_xValue, 0f)
    {
        private const float ms_xValue = 3f;

        /// <summary>Centres the arc on the straight line.</summary>
        public Vector3 AdjustXPos(Vector3 offsetPos) => offsetPos - new Vector3(m_arcScale * ms_xValue / 2f, 0f, 0f);

        protected override Vector3? PositionAt(float time) => InFrame(AdjustXPos(Swing(time)) * (1f - time), time);
    }
}
