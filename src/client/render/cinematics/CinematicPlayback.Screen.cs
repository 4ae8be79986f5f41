/*
 * Switches one post-processing effect on or off and notes its type in m_postProcessList, from
 * which ReleaseEffects later turns it off.
 */
using Mirad;
using VisualEffect;
using VisualEffect.PostProcessing;

namespace UniCinematic;

// The command that switches post-processing effects. It has six numbers, which each effect interprets in its own way.
public abstract partial class CinematicPlayback
{
    private const int SwitchOff = 1;

    private void SetPostProcess(CinematicParameters p)
    {
        // Returns before anything is noted, so under low memory even a command to switch off is
        // ignored.
        if (OptimizeManager.Instance.OnLowMemory()) return;
        var type = (CVisualEffectType)p.Int();
        // All six are read even if the effect uses fewer, because the switch comes after them in
        // the data.
        var (a, b, c, d, e, f) = (p.Float(), p.Float(), p.Float(), p.Float(), p.Float(), p.Float());
        var on = p.Int() != SwitchOff;
        var effect = VisualEffectManager.Instance.EnableVisualEffect(type, on);
        // For these two effects the sixth number, if above 0, asks for the assist camera;
        // switching off always releases it.
        if (effect is GrayComponent or FadeComponent) Cameras.EnableAssistCamera(Holder.Cinematic, on && f > 0);
        if (!m_postProcessList.Contains(type)) m_postProcessList.Add(type);
        if (!on) return;
        switch (effect)
        {
            case ScreenComponent screen: screen.Set(saturation: a, contrast: b, brightness: c, changeTime: d, overCall: null); break;
            case BlurComponent blur: blur.Set(pixelOffset: a, downSampeLevel: (int)b); break;
            case GrayComponent gray: gray.SetGraySpeed(a); break;
            case RadiaBlurComponent radial: radial.SetRadiaBlurParams(start: a, end: b, frameTime: (int)c, sustain: false); break;
            case DepthOfFieldComponent focus: focus.Set(piexlOffset: a, sampleLevel: (int)b, focusDistance: c, range: d, intensify: e); break;
            case MotionBlurComponent motion: motion.blurStrength = a; break;
            case FadeComponent fade: fade.SetFade(start: a, end: b, FadeColor(e), fadeTime: c, lifeTime: d); break;
        }
    }

    /// <summary>
    /// For example, 0 gives black, 1 white and 2 green.
    /// </summary>
    private static Color FadeColor(float choice) => choice >= 2 ? Color.Green : choice > 0 ? Color.White : Color.Black;
}
