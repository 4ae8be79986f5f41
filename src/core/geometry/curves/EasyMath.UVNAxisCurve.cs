using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>The arc lies in a frame that looks from the start to the target, and the flight gathers speed.</summary>
    public class UVNAxisCurve : ConstCurve
    {
        private Quaternion _frame;

        public UVNAxisCurve(float totalCurveTime, Vector3 startPos, Vector3 targetPos, float rotation,
            float missileArcSize_x = Width, float missileArcSize_y = Height, float missileArcSize_z = 0f)
            : base(totalCurveTime, startPos, targetPos, rotation, missileArcSize_x, missileArcSize_y, missileArcSize_z) => LookAtTarget();

        protected float m_zDistance { get; private set; }

        public override void ResetTargetVector(Vector3 targetPos, Vector3? startPos = null)
        {
            base.ResetTargetVector(targetPos);
            LookAtTarget();
        }

        /// <summary>The place if the arc lay along the axes of the world and the speed were even. Null outside 0 to 1.</summary>
        public Vector3? BaseUpdateCurvePosByNormalizedTime(float normalizedTime) =>
            normalizedTime is >= 0f and <= 1f ? ArcPositionAt(normalizedTime) : null;

        protected override Vector3? PositionAt(float time) => InFrame(EvaluateCurve(time), time);

        protected Vector3 InFrame(Vector3 offset, float time) => m_startPos + _frame * (offset + new Vector3(0f, 0f, m_zDistance * time * time));

        private void LookAtTarget()
        {
            _frame = Quaternion.Look(targetVector);
            m_zDistance = targetVector.Length;
        }
    }

    /// <summary>As its base; once cleared it has no place any more.</summary>
    public sealed class LocalAxisCurve(float totalCurveTime, Vector3 startPos, Vector3 targetPos, float rotation)
        : UVNAxisCurve(totalCurveTime, startPos, targetPos, rotation)
    {
        private bool _isCleared;

        public override void Clear() => _isCleared = true;

        protected override Vector3? PositionAt(float time) => _isCleared ? null : base.PositionAt(time);
    }

    /// <summary>Swings from side to side once every three metres, less and less.</summary>
    public sealed class UVNAxisCurve_Serpentine(float totalCurveTime, Vector3 startPos, Vector3 targetPos)
        : UVNAxisCurve(totalCurveTime, startPos, targetPos, 0f, ms_xValue, 0f)
    {
        private const float ms_xValue = 3f;

        /// <summary>Moves the arc to both sides of the straight way.</summary>
        public Vector3 AdjustXPos(Vector3 offsetPos) => offsetPos - new Vector3(m_arcScale * ms_xValue / 2f, 0f, 0f);

        protected override Vector3? PositionAt(float time) => InFrame(AdjustXPos(EvaluateCurve(m_zDistance / 3f * time % 1f)) * (1f - time), time);
    }

    /// <summary>A high arc with a late peak. Curves that are made after one of these have their peak as late.</summary>
    public sealed class UVNAxisCurve_Rainbow : UVNAxisCurve
    {
        private const float PeakHeight = 5f;
        private const float Overshot = 0.1f;

        public UVNAxisCurve_Rainbow(float totalCurveTime, Vector3 startPos, Vector3 targetPos, float rotation)
            : base(totalCurveTime, startPos, targetPos, rotation)
        {
            ms_preCurveNormalizedTime = 0.7f;
            InitCurves(rotation, 0f, PeakHeight, 0f);
            SetArcZ(new(new(0f, 0f), new(ms_preCurveNormalizedTime, 0f), new(1f, Overshot)));
        }

        protected override Vector3? PositionAt(float time) => ArcPositionAt(time);
    }

    /// <summary>Flies three times as fast after the first third, and waits at the target.</summary>
    public sealed class UVNAxisCurve_Accelerate : UVNAxisCurve
    {
        private const float ms_preCurveTime = 0.3f;
        private const float m_evaluateTime = ms_preCurveTime + 0.05f;

        public UVNAxisCurve_Accelerate(float totalCurveTime, Vector3 startPos, Vector3 targetPos, float rotation)
            : base(totalCurveTime, startPos, targetPos, rotation) => ResetCurve(rotation);

        public void ResetCurve(float rotation)
        {
            SetArc(Peak(MathF.Cos(rotation) * m_arcScale * Width), Peak(MathF.Abs(MathF.Sin(rotation) * m_arcScale * Height)), Curve.Constant(0f));

            // Rises smoothly and falls in a straight line.
            static Curve Peak(float value)
            {
                var slope = -value / (1f - ms_preCurveTime);
                return new(new(0f, 0f), new(ms_preCurveTime, value, 0f, slope), new(1f, 0f, slope, 0f));
            }
        }

        protected override Vector3? PositionAt(float time) =>
            ArcPositionAt(time > m_evaluateTime ? MathF.Min(3f * time - 2f * m_evaluateTime, 1f) : time);
    }

    /// <summary>Sweeps across the straight way once every three metres, less and less.</summary>
    public sealed class UVNAxisCurve_Cyclone : UVNAxisCurve
    {
        private const float SweepWidth = 2f;

        public UVNAxisCurve_Cyclone(float totalCurveTime, Vector3 startPos, Vector3 targetPos)
            : base(totalCurveTime, startPos, targetPos, 0f, SweepWidth, SweepWidth) => ResetCurves();

        public void ResetCurves()
        {
            var width = SweepWidth * m_arcScale;
            var sweep = new Curve(new(0f, -width), new(0.5f, 0f), new(1f, width));
            SetArc(sweep, sweep, Curve.Constant(0f));
        }

        protected override Vector3? PositionAt(float time) => InFrame(EvaluateCurve(m_zDistance / 3f * time % 1f) * (1f - time), time);
    }
}
