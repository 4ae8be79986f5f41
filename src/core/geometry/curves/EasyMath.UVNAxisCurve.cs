using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>An accelerating path whose arc is relative to the direction from start to target.</summary>
    public class UVNAxisCurve : ConstCurve
    {
        private const float SwingLength = 3f;

        private float m_zDistance;
        private Matrix4x4 m_localToWorld;

        public UVNAxisCurve(float totalCurveTime, Vector3 startPos, Vector3 targetPos, float rotation,
            float? missileArcSize_x = null, float? missileArcSize_y = null, float? missileArcSize_z = null)
            : base(totalCurveTime, startPos, targetPos, rotation, missileArcSize_x, missileArcSize_y, missileArcSize_z) =>
            InitAxis(startPos, targetPos);

        /// <summary>Sets the local axes at a point, looking from the start to the target.</summary>
        public void InitAxis(Vector3 startPos, Vector3 targetPos)
        {
            base.ResetTargetVector(targetPos);
            m_localToWorld = Matrix4x4.Trs(startPos, Quaternion.Look(m_targetVector), Vector3.One);
            m_zDistance = m_targetVector.Length;
        }

        public override void ResetTargetVector(Vector3 targetPos, Vector3? startPos = null) =>
            InitAxis(m_localToWorld.MultiplyPoint(default), targetPos);

        /// <summary>The position with the arc along the world's axes and at constant speed. Null outside 0 to 1.</summary>
        public Vector3? BaseUpdateCurvePosByNormalizedTime(float normalizedTime) =>
            normalizedTime is >= 0f and <= 1f ? ArcPositionAt(normalizedTime) : null;

        protected override Vector3? PositionAt(float time) => InFrame(EvaluateCurve(time), time);

        protected Vector3 InFrame(Vector3 offset, float time) =>
            m_localToWorld.MultiplyPoint(offset + new Vector3(0f, 0f, m_zDistance * time * time));

        /// <summary>The arc, repeated every three metres.</summary>
        protected Vector3 Swing(float time) => EvaluateCurve(m_zDistance / SwingLength * time % 1f);
    }
}
