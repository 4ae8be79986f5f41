/*
 * Replaces the base class's timing and lengths so that a single movement fills the whole duration,
 * which puts the fade window, 1 to 1.6, behind its end.
 */
namespace Mirad;

public static partial class EasyMath
{
    /// <summary>Starts lower, keeps sinking and never fades.</summary>
    public sealed class PreSettingAnimeCurveUpgrade : PreSettingAnimeCurve
    {
        private const float ms_startY = -150f;

        public PreSettingAnimeCurveUpgrade(float totalCurveTime, float rotation) : base(totalCurveTime)
        {
            (m_upCurveTime, m_downCurveTime, ms_lenX, ms_lenY) = (1f, 0f, 150f, -100f);
            InitCurves(rotation);
        }

        public override void InitCurves(float rotation)
        {
            // ms_lenY is negative, so Lift lowers too: -250 for rotation 0, -350 for π/2.
            var end = ms_startY + ms_lenY + Lift(rotation);
            SetCurves(rotation, ms_startY, end, end);
        }
    }
}
