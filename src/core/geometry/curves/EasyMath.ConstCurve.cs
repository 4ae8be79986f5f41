using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>A projectile path with a fixed duration, in an arc between start and target.</summary>
    public class ConstCurve
    {
        // Shorter paths have a flatter arc.
        private const float m_comparisonDis = 64f;

        /// <summary>The fractions of the duration in which the arc rises and falls, for curves created from now on.</summary>
        private protected static float ms_preCurveNormalizedTime = 0.5f, ms_rearCurveNormalizedTime = 0.5f;

        protected readonly float m_missileArcSize_x, m_missileArcSize_y, m_missileArcSize_z;
        protected Curve? m_preCurveX, m_rearCurveX, m_preCurveY, m_rearCurveY, m_preCurveZ, m_rearCurveZ;
        protected Vector3 m_targetVector;
        protected Vector3 m_startPos;
        protected float m_arcScale;

        private readonly float m_totalCurveTime;
        private float m_elapsedTime;

        /// <param name="rotation">The rotation of the arc in radians: 0 is sideways, π/2 upright.</param>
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

        /// <summary>The arc's offset from the straight line.</summary>
        public Vector3 EvaluateCurve(float normalizedTime)
        {
            return normalizedTime is >= 0f and <= 1f ? new(At(m_preCurveX, m_rearCurveX), At(m_preCurveY, m_rearCurveY),
                At(m_preCurveZ, m_rearCurveZ)) : default;

            float At(Curve? rise, Curve? fall) => (normalizedTime <= rise?.Length ? rise : fall)?.Evaluate(normalizedTime) ?? 0f;
        }

        /// <summary>Changes the target during the flight.</summary>
        public virtual void ResetTargetVector(Vector3 targetPos, Vector3? startPos = null) => m_targetVector = targetPos - m_startPos;

        /// <summary>Advances the time. Null after the end.</summary>
        public virtual Vector3? UpdateCurvePosByDeltaTime(float deltaTime)
        {
            if (m_elapsedTime + deltaTime >= m_totalCurveTime) return null;
            m_elapsedTime += deltaTime;
            return UpdateCurvePosByNormalizedTime(m_elapsedTime / m_totalCurveTime);
        }

        /// <summary>The position at a fraction of the duration, without advancing. Null outside 0 to 1.</summary>
        public Vector3? UpdateCurvePosByNormalizedTime(float normalizedTime) => normalizedTime is >= 0f and <= 1f ? PositionAt(normalizedTime) : null;

        /// <summary>Removes the arc.</summary>
        public virtual void Clear() => m_preCurveX = m_rearCurveX = m_preCurveY = m_rearCurveY = m_preCurveZ = m_rearCurveZ = null;

        protected Vector2 Peak(float rotation, float width, float height) =>
            new Vector2(MathF.Cos(rotation) * width, MathF.Abs(MathF.Sin(rotation) * height)) * m_arcScale;

        protected virtual Vector3? PositionAt(float time) => ArcPositionAt(time);

        protected Vector3 ArcPositionAt(float time) => m_startPos + m_targetVector * time + EvaluateCurve(time);
    }
}
