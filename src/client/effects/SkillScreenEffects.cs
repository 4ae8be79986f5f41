/*
 * Adds the centre and the timed run of the radial blur, and two more picture effects. The methods
 * only call Unbuilt.Report, while blurStrength is a plain stored value that starts at 0.
 */
namespace VisualEffect.PostProcessing;

public sealed partial class RadiaBlurComponent
{
    public void SetRadiaCenter(float x, float y) => Unbuilt.Report();
    public void SetRadiaBlurParams(float start, float end, int frameTime, bool sustain) => Unbuilt.Report();
}

public sealed partial class MotionBlurComponent : PostProcessingComponentBase
{
    public float blurStrength { get; set; }
}

public sealed partial class FadeComponent : PostProcessingComponentBase
{
    public void SetFade(float start, float end, Color color, float fadeTime, float lifeTime) => Unbuilt.Report();
}
