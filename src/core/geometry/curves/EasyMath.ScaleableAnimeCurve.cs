using System.Diagnostics.CodeAnalysis;
using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>Moves from the origin to a target, with a separate curve per coordinate.</summary>
    public sealed class ScaleableAnimeCurve
    {
        private const float ms_preCurveNormalizedTime = 0.7f;
        private const float ms_rearCurveNormalizedTime = 0.3f;
        private const float MinCoordinate = 0.1f;

        private readonly float ms_totalCurveTime;
        private readonly Vector3 m_innerPoint;
        private Curve m_preCurveX, m_rearCurveX, m_preCurveY, m_rearCurveY, m_preCurveZ, m_rearCurveZ;
        private Vector3 m_targetVector;
        private float m_elapsedTime;

        /// <param name="curveAssociate">The height of the arc.</param>
        /// <param name="curveRotate">Rotation around the view direction, in degrees.</param>
        public ScaleableAnimeCurve(float totalCurveTime, Vector3 targetVector, float curveAssociate, float curveRotate)
        {
            ms_totalCurveTime = totalCurveTime;
            m_innerPoint = Quaternion.AngleAxis(curveRotate, Vector3.Forward) * new Vector3(1f, curveAssociate, 0f);
            ResetTargetPos(targetVector);
            InitCurve();
        }

        /// <summary>Coordinates near 0 are moved away from it, because they couldn't be scaled.</summary>
        public void ResetTargetPos(Vector3 targetVector)
        {
            m_targetVector = new(KeepFromZero(targetVector.x), KeepFromZero(targetVector.y), KeepFromZero(targetVector.z));

            static float KeepFromZero(float value) => MathF.Abs(value) >= MinCoordinate ? value : value < 0f ? -MinCoordinate : MinCoordinate;
        }

        [MemberNotNull(nameof(m_preCurveX), nameof(m_rearCurveX), nameof(m_preCurveY), nameof(m_rearCurveY), nameof(m_preCurveZ),
            nameof(m_rearCurveZ))]
        public void InitCurve()
        {
            var middle = (Vector3)new UnlimitedPointBezier([default(Vector3), m_innerPoint, Vector3.One]).InterpolationPos(ms_preCurveNormalizedTime);
            (m_preCurveX, m_rearCurveX) = CurveThrough(middle.x);
            (m_preCurveY, m_rearCurveY) = CurveThrough(middle.y);
            (m_preCurveZ, m_rearCurveZ) = CurveThrough(middle.z);

            static (Curve, Curve) CurveThrough(float value) => (
                Blend(0f, 0f, ms_preCurveNormalizedTime, value),
                Blend(ms_preCurveNormalizedTime, value, ms_preCurveNormalizedTime + ms_rearCurveNormalizedTime, 1f));
        }

        /// <summary>From 0 to 1 in each coordinate; 0 again at the very end.</summary>
        public Vector3 EvaluateCurve(float normalizedTime) => normalizedTime switch
        {
            < ms_preCurveNormalizedTime => new(m_preCurveX.Evaluate(normalizedTime), m_preCurveY.Evaluate(normalizedTime),
                m_preCurveZ.Evaluate(normalizedTime)),
            < 1f => new(m_rearCurveX.Evaluate(normalizedTime), m_rearCurveY.Evaluate(normalizedTime), m_rearCurveZ.Evaluate(normalizedTime)),
            _ => default,
        };

        /// <summary>Null after the end.</summary>
        public Vector3? ScaleCurvePosByDeltaTime(float deltaTime) =>
            Advance(deltaTime) is { } time ? Vector3.Scale(EvaluateCurve(time), m_targetVector) : null;

        /// <summary>The position at a given time, without advancing.</summary>
        public Vector3? ScaleCurvePosByCurrentTime(float currentTime) =>
            currentTime < ms_totalCurveTime ? Vector3.Scale(EvaluateCurve(currentTime / ms_totalCurveTime), m_targetVector) : null;

        /// <summary>Advances the time. The position follows the squared target vector, plus the arc's offset from the
        /// straight line. Null after the end.</summary>
        public Vector3? OffsetCurvePosByDeltaTime(float deltaTime) =>
            Advance(deltaTime) is { } time ? Vector3.Scale(EvaluateCurve(time) - Vector3.One * time + m_targetVector * time, m_targetVector) : null;

        private float? Advance(float deltaTime)
        {
            if (m_elapsedTime + deltaTime >= ms_totalCurveTime) return null;
            m_elapsedTime += deltaTime;
            return m_elapsedTime / ms_totalCurveTime;
        }
    }
}
