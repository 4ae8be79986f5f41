/*
 * Animates position, opacity and size from curves that are built once and then read by time.
 * InitCurves chooses the heights and SetCurves turns them into a curve pair per coordinate, split
 * at m_upCurveTime, plus the fade that starts there. UpdateAllCurve advances the clock and passes
 * the fraction to the three other update methods, which write to the caller's variables only
 * inside their own time window. Subclasses change the timing and lengths, then build the curves.
 */
using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>The animation of a damage number: pops up, moves sideways, settles and fades. Times are fractions of the duration.</summary>
    public class PreSettingAnimeCurve
    {
        /// <summary>
        /// A length, counted from m_upCurveTime, whereas the two scale times below are points in
        /// time.
        /// </summary>
        private const float ms_alphaCurveTime = 0.6f;
        private const float ms_preScaleCurveTime = 0.1f;
        private const float ms_scaleCurveTime = 0.6f;

        private static readonly Curve ms_preScaleCurve = Blend(0f, 1f, ms_preScaleCurveTime, 3f);
        private static readonly Curve ms_scaleCurve = Blend(ms_preScaleCurveTime, 3f, ms_scaleCurveTime, 1.2f);

        /// <summary>
        /// These four values are built into the curves, so a subclass has to set them before it
        /// calls InitCurves.
        /// </summary>
        protected float m_upCurveTime = 0.3f;
        protected float m_downCurveTime = 0.7f;
        protected float ms_lenX = 100f;
        protected float ms_lenY = 40f;

        private readonly float m_totalCurveTime;
        private Curve m_curveXUp = new(), m_curveYUp = new(), m_curveXDown = new(), m_curveYDown = new();
        private Curve ms_alphaCurve = Blend(0.3f, 1f, 0.3f + ms_alphaCurveTime, 0f);
        private float m_elapsedTime;

        /// <summary>Call <see cref="InitCurves"/> before use.</summary>
        public PreSettingAnimeCurve(float totalCurveTime) => m_totalCurveTime = totalCurveTime;

        /// <summary>
        /// Calls the virtual InitCurves, which would run before a subclass constructor could set
        /// its values. Subclasses therefore use the other constructor and call it themselves.
        /// </summary>
        public PreSettingAnimeCurve(float totalCurveTime, float rotation) : this(totalCurveTime) => InitCurves(rotation);

        /// <param name="rotation">The direction of the movement in radians.</param>
        public virtual void InitCurves(float rotation) => SetCurves(rotation, 0f, ms_lenY + Lift(rotation), 0f);

        public bool UpdatePos(float normalizedTime, ref Vector2 pos)
        {
            // The first curve has no keys until SetCurves has run.
            if (m_curveXUp.Keys.Count == 0 || normalizedTime is not (>= 0f and <= 1f)) return false;
            var (x, y) = normalizedTime <= m_upCurveTime ? (m_curveXUp, m_curveYUp) : (m_curveXDown, m_curveYDown);
            pos = new(x.Evaluate(normalizedTime), y.Evaluate(normalizedTime));
            return true;
        }

        /// <summary>False outside of the fade.</summary>
        public bool UpdateAlpha(float normalizedTime, ref float alpha)
        {
            if (!(normalizedTime >= m_upCurveTime && normalizedTime <= m_upCurveTime + ms_alphaCurveTime)) return false;
            alpha = ms_alphaCurve.Evaluate(normalizedTime);
            return true;
        }

        public bool UpdateScale(float normalizedTime, ref float scale)
        {
            // Later the scale keeps the last value written, close to 1.2.
            if (normalizedTime is not (>= 0f and <= ms_scaleCurveTime)) return false;
            scale = (normalizedTime < ms_preScaleCurveTime ? ms_preScaleCurve : ms_scaleCurve).Evaluate(normalizedTime);
            return true;
        }

        /// <summary>Advances the time. False after the end.</summary>
        public bool UpdateAllCurve(float deltaTime, ref Vector2 pos, ref float alpha, ref float scale)
        {
            if (m_elapsedTime + deltaTime >= m_totalCurveTime) return false;
            m_elapsedTime += deltaTime;
            var time = m_elapsedTime / m_totalCurveTime;
            // The results are ignored because leaving a window is normal. The caller must
            // therefore set a starting alpha: by default nothing is written to it before 0.3 or
            // after 0.9.
            UpdateAlpha(time, ref alpha);
            UpdateScale(time, ref scale);
            return UpdatePos(time, ref pos);
        }

        /// <summary>The smaller the sideways movement, the higher it rises.</summary>
        protected float Lift(float rotation) => MathF.Abs(MathF.Sin(rotation)) * ms_lenY;

        protected void SetCurves(float rotation, float startY, float topY, float endY)
        {
            // By default, rotation 0 ends 100 aside with a top of 40, and π/2 goes straight up to
            // 80. The two times should add up to 1, so that the curves cover the whole duration.
            float aside = MathF.Cos(rotation) * ms_lenX, end = m_upCurveTime + m_downCurveTime;
            (m_curveXUp, m_curveXDown) = (Blend(0f, 0f, m_upCurveTime, aside), Curve.Constant(aside));
            (m_curveYUp, m_curveYDown) = (Blend(0f, startY, m_upCurveTime, topY), Blend(m_upCurveTime, topY, end, endY));
            // Rebuilt because m_upCurveTime may have changed, and UpdateAlpha derives its window
            // from it.
            ms_alphaCurve = Blend(m_upCurveTime, 1f, m_upCurveTime + ms_alphaCurveTime, 0f);
        }
    }
}
