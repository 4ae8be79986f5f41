using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>Eases the way over the ground and the way up on their own.</summary>
    public sealed class ComplexCurve(float totalCurveTime, Vector3 startPos, Vector3 targetPos, ComplexCurve.TweenType curveTypeXZ, ComplexCurve.TweenType curveTypeY)
    {
        public enum TweenType { DEFAULT = -1, linear, easeOutBounce, easeOutQuad, easeInQuad, rolling }

        private const float BounceSpeed = 1.3f;

        private readonly int _rollDirection = Random.Shared.Next(1, 3);
        private (Vector3 Start, Vector3 End) _ground = (Ground(startPos), Ground(targetPos));
        private (Vector3 Start, Vector3 End) _height = (Height(startPos), Height(targetPos));
        private float m_startScale = 1f;
        private float m_tagScale = 1f;
        private float m_elapsedTime;
        private float m_normalizedTime;

        /// <summary>Null once the time is over. A part without an easing stays at 0.</summary>
        public Vector3? UpdateCurvePosByDeltaTime(float deltaTime)
        {
            if (m_elapsedTime + deltaTime >= totalCurveTime)
                return null;
            m_elapsedTime += deltaTime;
            m_normalizedTime = m_elapsedTime / totalCurveTime;
            return Part(_ground, curveTypeXZ) + Part(_height, curveTypeY);

            Vector3 Part((Vector3 Start, Vector3 End) way, TweenType type) =>
                type == TweenType.DEFAULT ? default : CaculateByCurve(way.Start, way.End, type, m_normalizedTime);
        }

        /// <summary><see cref="TweenType.rolling"/> spirals into the end.</summary>
        public Vector3 CaculateByCurve(Vector3 startPos, Vector3 endPos, TweenType curveType, float value) => curveType == TweenType.rolling
            ? endPos + rollingY(endPos - startPos, value * value * value, _rollDirection)
            : Vector3.Lerp(startPos, endPos, SwitchTweenCurve(curveType, value));

        public static float SwitchTweenCurve(TweenType type, float normalized) => type switch
        {
            TweenType.linear => linear(0f, 1f, normalized),
            TweenType.easeOutBounce => easeOutBounce(0f, 1f, normalized * BounceSpeed),
            TweenType.easeOutQuad => normalized * (2f - normalized),
            TweenType.easeInQuad => normalized * normalized,
            _ => normalized,
        };

        public float UpdateScale() => Numbers.Lerp(m_startScale, m_tagScale, m_normalizedTime);

        public void ResetScale(float tagetSclae, float startScale) => (m_startScale, m_tagScale) = (startScale, tagetSclae);

        public void ResetTargetVector(Vector3 targetPos, Vector3? startPos = null)
        {
            _ground = (startPos is { } ground ? Ground(ground) : _ground.Start, Ground(targetPos));
            _height = (startPos is { } height ? Height(height) : _height.Start, Height(targetPos));
        }

        private static Vector3 Ground(Vector3 point) => new(point.x, 0f, point.z);

        private static Vector3 Height(Vector3 point) => new(0f, point.y, 0f);
    }
}
