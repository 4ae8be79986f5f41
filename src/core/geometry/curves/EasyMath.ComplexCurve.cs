/*
 * Moves a point from start to target in a fixed time, easing x and z together and y on its own.
 * Split divides both positions into a ground and a height vector; each update advances the time,
 * eases the two parts with CaculateByCurve and adds them. UpdateScale reuses the progress of the
 * last update, so call it afterwards. The progress stays below 1, because the step that would
 * reach the end gives null; placing the point exactly on the target is up to the caller.
 */
using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>Movement with separate easing for the ground plane and the height.</summary>
    public sealed class ComplexCurve
    {
        public enum TweenType { DEFAULT = -1, linear, easeOutBounce, easeOutQuad, easeInQuad, rolling }

        private const float BounceSpeed = 1.3f;

        private readonly TweenType m_tweenTypeXZ, m_tweenTypeY;
        private readonly float m_totalCurveTime;

        // The direction of the roll.
        private readonly int m_specialVar = Dice.Range(1, 3);
        private Vector3 m_startPos_XZ, m_startPos_Y, m_endPos_XZ, m_endPos_Y;
        /// <summary>
        /// A part with DEFAULT easing is never written, so it adds zero to the sum, not its start
        /// position.
        /// </summary>
        private Vector3 curXZPos, curYPos;
        private float m_startScale = 1f;
        private float m_tagScale = 1f;
        private float m_elapsedTime;
        private float m_normalizedTime;

        public ComplexCurve(float totalCurveTime, Vector3 startPos, Vector3 targetPos, TweenType curveTypeXZ, TweenType curveTypeY)
        {
            (m_totalCurveTime, m_tweenTypeXZ, m_tweenTypeY) = (totalCurveTime, curveTypeXZ, curveTypeY);
            ResetTargetVector(targetPos, startPos);
        }

        /// <summary>Null after the end. A part without easing stays at 0.</summary>
        public Vector3? UpdateCurvePosByDeltaTime(float deltaTime)
        {
            // Tested before anything is advanced, so a refused step leaves time, position and
            // scale as they were.
            if (m_elapsedTime + deltaTime >= m_totalCurveTime) return null;
            m_elapsedTime += deltaTime;
            m_normalizedTime = m_elapsedTime / m_totalCurveTime;
            if (m_tweenTypeXZ != TweenType.DEFAULT)
                curXZPos = CaculateByCurve(m_startPos_XZ, m_endPos_XZ, m_tweenTypeXZ, m_normalizedTime);
            if (m_tweenTypeY != TweenType.DEFAULT)
                curYPos = CaculateByCurve(m_startPos_Y, m_endPos_Y, m_tweenTypeY, m_normalizedTime);
            return curXZPos + curYPos;
        }

        /// <summary><see cref="TweenType.rolling"/> spirals towards the end.</summary>
        public Vector3 CaculateByCurve(Vector3 startPos, Vector3 endPos, TweenType curveType, float value) => curveType == TweenType.rolling
            ? endPos + rollingY(endPos - startPos, value * value * value, m_specialVar)
            : Vector3.Lerp(startPos, endPos, SwitchTweenCurve(curveType, value));

        /// <summary>
        /// At 0.5, easeOutQuad gives 0.75 and easeInQuad 0.25. The bounce runs ahead: its input
        /// passes 1 after 1 / 1.3, about 77% of the time.
        /// </summary>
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

        /// <summary>
        /// The elapsed time isn't reset, so a new target makes the position jump: halfway on a
        /// linear path from 0 to 10, a target of 20 moves it from 5 to 10.
        /// </summary>
        public void ResetTargetVector(Vector3 targetPos, Vector3? startPos = null)
        {
            (m_endPos_XZ, m_endPos_Y) = Split(targetPos);
            if (startPos is { } start) (m_startPos_XZ, m_startPos_Y) = Split(start);
        }

        private static (Vector3 Ground, Vector3 Height) Split(Vector3 point) => (new(point.x, 0f, point.z), new(0f, point.y, 0f));
    }
}
