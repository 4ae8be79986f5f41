using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>A number that pops up, moves aside, settles and fades. Times are shares of the whole.</summary>
    public class PreSettingAnimeCurve
    {
        private const float ms_alphaCurveTime = 0.6f;
        private const float ms_scaleCurveTime = 0.6f;

        private static readonly Curve s_scaleCurve = new(new(0f, 1f), new(0.1f, 3f), new(ms_scaleCurveTime, 1.2f));

        private readonly float m_totalCurveTime;
        private readonly float m_upCurveTime;
        private readonly Curve _x;
        private readonly Curve _y;
        private readonly Curve _alpha;
        private float m_elapsedTime;

        /// <param name="rotation">In radians: where the number moves to.</param>
        public PreSettingAnimeCurve(float totalCurveTime, float rotation)
            : this(totalCurveTime, 0.3f, 100f * MathF.Cos(rotation), (0f, Rise(40f, 40f, rotation), 0f)) { }

        private protected PreSettingAnimeCurve(float totalCurveTime, float upCurveTime, float aside, (float Start, float Top, float End) height)
        {
            (m_totalCurveTime, m_upCurveTime) = (totalCurveTime, upCurveTime);
            _x = new(new(0f, 0f), new(upCurveTime, aside), new(1f, aside));
            _y = new(new(0f, height.Start), new(upCurveTime, height.Top), new(1f, height.End));
            _alpha = new(new(upCurveTime, 1f), new(upCurveTime + ms_alphaCurveTime, 0f));
        }

        public bool UpdatePos(float normalizedTime, ref Vector2 pos)
        {
            if (normalizedTime is not (>= 0f and <= 1f))
                return false;
            pos = new(_x.Evaluate(normalizedTime), _y.Evaluate(normalizedTime));
            return true;
        }

        /// <summary>False before and after the fade.</summary>
        public bool UpdateAlpha(float normalizedTime, ref float alpha)
        {
            if (!(normalizedTime >= m_upCurveTime && normalizedTime <= m_upCurveTime + ms_alphaCurveTime))
                return false;
            alpha = _alpha.Evaluate(normalizedTime);
            return true;
        }

        public bool UpdateScale(float normalizedTime, ref float scale)
        {
            if (normalizedTime is not (>= 0f and <= ms_scaleCurveTime))
                return false;
            scale = s_scaleCurve.Evaluate(normalizedTime);
            return true;
        }

        /// <summary>Moves on. False once the time is over.</summary>
        public bool UpdateAllCurve(float deltaTime, ref Vector2 pos, ref float alpha, ref float scale)
        {
            if (m_elapsedTime + deltaTime >= m_totalCurveTime)
                return false;
            m_elapsedTime += deltaTime;
            var time = m_elapsedTime / m_totalCurveTime;
            UpdateAlpha(time, ref alpha);
            UpdateScale(time, ref scale);
            return UpdatePos(time, ref pos);
        }

        private protected static float Rise(float always, float more, float rotation) => always + MathF.Abs(MathF.Sin(rotation) * more);
    }

    /// <summary>Stays up.</summary>
    public sealed class PreSettingAnimeCurve_UP(float totalCurveTime, float rotation, float upCurveTime)
        : PreSettingAnimeCurve(totalCurveTime, upCurveTime, 100f * MathF.Cos(rotation), (0f, Rise(60f, 40f, rotation), Rise(60f, 40f, rotation)));

    /// <summary>Starts lower, sinks all the time and never fades.</summary>
    public sealed class PreSettingAnimeCurveUpgrade(float totalCurveTime, float rotation)
        : PreSettingAnimeCurve(totalCurveTime, 1f, 150f * MathF.Cos(rotation), (-150f, -150f - Rise(100f, 100f, rotation), -150f - Rise(100f, 100f, rotation)));
}
