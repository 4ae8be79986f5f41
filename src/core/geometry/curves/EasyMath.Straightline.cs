using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>A path without an arc. Always returns the point one step ahead of the start, for callers that update the start.</summary>
    public sealed class Straightline(float totalCurveTime, Vector3 startPos, Vector3 targetPos, float speed = 10f)
        : ConstCurve(totalCurveTime, startPos, targetPos, 0f, 0f, 0f)
    {
        private readonly float m_speed = speed;

        public override void ResetTargetVector(Vector3 targetPos, Vector3? startPos = null)
        {
            m_startPos = startPos ?? m_startPos;
            base.ResetTargetVector(targetPos);
        }

        public override Vector3? UpdateCurvePosByDeltaTime(float deltaTime) => m_startPos + m_targetVector.Normalized * deltaTime * m_speed;
    }
}
