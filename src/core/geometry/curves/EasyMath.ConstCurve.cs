using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>Flies from a start to a target in a fixed time, in an arc that rises from nothing and falls back to nothing.</summary>
    public class ConstCurve
    {
        // Shorter flights get a flatter arc.
        private const float m_comparisonDis = 64f;

        /// <summary>The shares of the time in which the arcs of the curves that are made from now on rise and fall.</summary>
        private protected static float ms_preCurveNormalizedTime = 0.5f, ms_rearCurveNormalizedTime = 0.5f;

        protected readonly float m_missileArcSize_x, m_missileArcSize_y, m_missileArcSize_z;
        protected Curve? m_preCurveX, m_rearCurveX, m_preCurveY, m_rearCurveY, m_preCurveZ, m_rearCurveZ;
        protected Vector3 m_targetVector;
        protected Vector3 m_startPos;
        protected float m_arcScale;

        private readonly float m_totalCurveTime;
        private float m_elapsedTime;

        /// <param name="rotation">In radians: 0 lays the arc sideways, a quarter turn upright.</param>
        public ConstCurve(float totalCurveTime, Vector3 startPos, Vector3 targetPos, float rotation,
            float? missileArcSize_x = null, float? missileArcSize_y = null, float? missileArcSize_z = null)
        {
            (m_totalCurveTime, m_startPos, m_targetVector) = (totalCurveTime, startPos, targetPos - startPos);
            (m_missileArcSize_x, m_missileArcSize_y, m_missileArcSize_z) = (missileArcSize_x ?? 4f, missileArcSize_y ?? 3f, missileArcSize_z ?? 0f);
            InitCurves(rotation, m_missileArcSize_x, m_missileArcSize_y, m_missileArcSize_z);
        }

        public Vector3 targetVector => m_targetVector;

        public void InitCurves(float rotation, float missileArcSize_x, float missileArcSize_y, float missileArcSize_z)
        {
            m_arcScale = MathF.Min(m_targetVector.LengthSquared / m_comparisonDis, 1f);
            var peak = Peak(rotation, missileArcSize_x, missileArcSize_y);
            (m_preCurveX, m_rearCurveX) = Hump(peak.x);
            (m_preCurveY, m_rearCurveY) = Hump(peak.y);
            (m_preCurveZ, m_rearCurveZ) = Hump(m_arcScale * missileArcSize_z);

            static (Curve, Curve) Hump(float top) => (
                Blend(0f, 0f, ms_preCurveNormalizedTime, top),
                Blend(ms_preCurveNormalizedTime, top, ms_preCurveNormalizedTime + ms_rearCurveNormalizedTime, 0f));
        }

        /// <summary>How far the arc lies beside the straight way.</summary>
        public Vector3 EvaluateCurve(float normalizedTime)
        {
            return normalizedTime is >= 0f and <= 1f ? new(At(m_preCurveX, m_rearCurveX), At(m_preCurveY, m_rearCurveY),
                At(m_preCurveZ, m_rearCurveZ)) : default;

            float At(Curve? rise, Curve? fall) => (normalizedTime <= rise?.Length ? rise : fall)?.Evaluate(normalizedTime) ?? 0f;
        }

        /// <summary>Turns to another target in flight.</summary>
        public virtual void ResetTargetVector(Vector3 targetPos, Vector3? startPos = null) => m_targetVector = targetPos - m_startPos;

        /// <summary>Flies on. Null once the time is over.</summary>
        public virtual Vector3? UpdateCurvePosByDeltaTime(float deltaTime)
        {
            if (m_elapsedTime + deltaTime >= m_totalCurveTime) return null;
            m_elapsedTime += deltaTime;
            return UpdateCurvePosByNormalizedTime(m_elapsedTime / m_totalCurveTime);
        }

        /// <summary>The place at a share of the time, without flying there. Null outside 0 to 1.</summary>
        public Vector3? UpdateCurvePosByNormalizedTime(float normalizedTime) => normalizedTime is >= 0f and <= 1f ? PositionAt(normalizedTime) : null;

        /// <summary>Drops the arc.</summary>
        public virtual void Clear() => m_preCurveX = m_rearCurveX = m_preCurveY = m_rearCurveY = m_preCurveZ = m_rearCurveZ = null;

        protected Vector2 Peak(float rotation, float width, float height) =>
            new Vector2(MathF.Cos(rotation) * width, MathF.Abs(MathF.Sin(rotation) * height)) * m_arcScale;

        protected virtual Vector3? PositionAt(float time) => ArcPositionAt(time);

        protected Vector3 ArcPositionAt(float time) => m_startPos + m_targetVector * time + EvaluateCurve(time);
    }
}
