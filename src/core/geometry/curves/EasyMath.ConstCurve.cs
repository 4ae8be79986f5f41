using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>Flies from a start to a target in a fixed time, in an arc that rises from nothing and falls back to nothing.</summary>
    public class ConstCurve
    {
        protected const float Width = 4f;
        protected const float Height = 3f;

        // Shorter flights get a flatter arc.
        private const float m_comparisonDis = 64f;

        private readonly float m_totalCurveTime;
        private float m_elapsedTime;
        private (Curve X, Curve Y, Curve Z)? _arc;

        /// <param name="rotation">In radians: 0 lays the arc sideways, a quarter turn upright.</param>
        public ConstCurve(float totalCurveTime, Vector3 startPos, Vector3 targetPos, float rotation,
            float missileArcSize_x = Width, float missileArcSize_y = Height, float missileArcSize_z = 0f)
        {
            (m_totalCurveTime, m_startPos, targetVector) = (totalCurveTime, startPos, targetPos - startPos);
            InitCurves(rotation, missileArcSize_x, missileArcSize_y, missileArcSize_z);
        }

        public Vector3 targetVector { get; protected set; }

        /// <summary>Where the arcs of the curves that are made from now on have their peak, from 0 to 1.</summary>
        protected static float ms_preCurveNormalizedTime { get; set; } = 0.5f;

        protected Vector3 m_startPos { get; set; }

        /// <summary>From 0 to 1.</summary>
        protected float m_arcScale { get; private set; }

        public void InitCurves(float rotation, float missileArcSize_x, float missileArcSize_y, float missileArcSize_z)
        {
            m_arcScale = MathF.Min(targetVector.LengthSquared / m_comparisonDis, 1f);
            SetArc(
                Hump(MathF.Cos(rotation) * m_arcScale * missileArcSize_x),
                Hump(MathF.Abs(MathF.Sin(rotation) * m_arcScale * missileArcSize_y)),
                Hump(m_arcScale * missileArcSize_z));

            static Curve Hump(float peak) => new(new(0f, 0f), new(ms_preCurveNormalizedTime, peak), new(1f, 0f));
        }

        /// <summary>How far the arc lies beside the straight way.</summary>
        public Vector3 EvaluateCurve(float normalizedTime) => _arc is { } arc && normalizedTime is >= 0f and <= 1f
            ? new(arc.X.Evaluate(normalizedTime), arc.Y.Evaluate(normalizedTime), arc.Z.Evaluate(normalizedTime))
            : default;

        /// <summary>Turns to another target in flight.</summary>
        public virtual void ResetTargetVector(Vector3 targetPos, Vector3? startPos = null) => targetVector = targetPos - m_startPos;

        /// <summary>Flies on. Null once the time is over.</summary>
        public virtual Vector3? UpdateCurvePosByDeltaTime(float deltaTime)
        {
            if (m_elapsedTime + deltaTime >= m_totalCurveTime)
                return null;
            m_elapsedTime += deltaTime;
            return UpdateCurvePosByNormalizedTime(m_elapsedTime / m_totalCurveTime);
        }

        /// <summary>The place at a share of the time, without flying there. Null outside 0 to 1.</summary>
        public Vector3? UpdateCurvePosByNormalizedTime(float normalizedTime) => normalizedTime is >= 0f and <= 1f ? PositionAt(normalizedTime) : null;

        /// <summary>Drops the arc.</summary>
        public virtual void Clear() => _arc = null;

        protected void SetArc(Curve x, Curve y, Curve z) => _arc = (x, y, z);

        protected void SetArcZ(Curve z) => _arc = _arc!.Value with { Z = z };

        protected virtual Vector3? PositionAt(float time) => ArcPositionAt(time);

        protected Vector3 ArcPositionAt(float time) => m_startPos + targetVector * time + EvaluateCurve(time);
    }

    /// <summary>No arc. Over time it always tells the point one step ahead of the start, for callers that move the start along.</summary>
    public sealed class Straightline(float totalCurveTime, Vector3 startPos, Vector3 targetPos, float speed = 10f)
        : ConstCurve(totalCurveTime, startPos, targetPos, 0f, 0f, 0f)
    {
        public override void ResetTargetVector(Vector3 targetPos, Vector3? startPos = null)
        {
            m_startPos = startPos ?? m_startPos;
            base.ResetTargetVector(targetPos);
        }

        public override Vector3? UpdateCurvePosByDeltaTime(float deltaTime) => m_startPos + targetVector.Normalized * deltaTime * speed;
    }

    /// <summary>Bobs up and down once every four metres.</summary>
    public sealed class SerpentineCurve(float totalCurveTime, Vector3 startPos, Vector3 targetPos)
        : ConstCurve(totalCurveTime, startPos, targetPos, 0f, 3f, 0f)
    {
        protected override Vector3? PositionAt(float time) =>
            m_startPos + targetVector * time + new Vector3(0f, EvaluateCurve(targetVector.Length * 0.25f * time % 1f).x, 0f);
    }
}
