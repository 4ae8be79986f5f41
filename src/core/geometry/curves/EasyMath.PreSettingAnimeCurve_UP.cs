/*
 * Lets the caller choose when the rise ends; the fade starts at that moment and is complete only
 * if upCurveTime is at most 0.4.
 */
namespace Mirad;

public static partial class EasyMath
{
    /// <summary>Rises higher and stays there.</summary>
    public sealed class PreSettingAnimeCurve_UP : PreSettingAnimeCurve
    {
        public PreSettingAnimeCurve_UP(float totalCurveTime, float rotation, float upCurveTime) : base(totalCurveTime)
        {
            (m_upCurveTime, m_downCurveTime) = (upCurveTime, 1f - upCurveTime);
            InitCurves(rotation);
        }

        public override void InitCurves(float rotation)
        {
            // 60 for rotation 0, 100 for π/2.
            var top = ms_lenY * 1.5f + Lift(rotation);
            SetCurves(rotation, 0f, top, top);
        }
    }
}
