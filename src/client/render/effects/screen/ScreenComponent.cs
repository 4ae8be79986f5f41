/*
 * Changes the colours of the picture, at once or over some time. Set stores the target values,
 * OnUpdate moves the model's settings towards them, and Prepare passes the current settings to the
 * material. Disabling the effect puts the settings back to 1.
 */
namespace VisualEffect.PostProcessing;

/// <summary>Saturation, contrast and brightness of the picture; 1 leaves it unchanged.</summary>
public sealed class ScreenComponent : PostProcessingComponentRenderTexture<ScreenModel>
{
    private static readonly int s_saturation = Shader.PropertyId("_Saturation"), s_contrast = Shader.PropertyId("_Contrast"),
        s_brightness = Shader.PropertyId("_Brightness");

    private float m_saturation = 1, m_contrast = 1, m_brightness = 1;
    private float m_changeTime, m_curTime;
    private VisualEffectAction? m_onScreenChangeOver;

    private ref ScreenModel.Settings Settings => ref model.m_Settings;

    /// <param name="changeTime">Duration of the change in seconds, fastest at the start; 0 for immediately.</param>
    public void Set(float saturation, float contrast, float brightness, float changeTime, VisualEffectAction? overCall)
    {
        (m_saturation, m_contrast, m_brightness) = (saturation, contrast, brightness);
        (m_changeTime, m_curTime, m_onScreenChangeOver) = (changeTime, 0, overCall);
        if (changeTime > 0) return;
        model.Set(saturation, contrast, brightness);
        CallOnce(ref m_onScreenChangeOver);
    }

    public override void OnDisable()
    {
        model.Set(1, 1, 1);
        // Ends a running change, so that OnUpdate does not move the values to the old targets
        // again.
        m_changeTime = 0;
    }

    public override void OnUpdate(float dt)
    {
        // Reached in the update after the last step, so the final values are set before the
        // callback comes.
        if (m_curTime >= m_changeTime)
        {
            CallOnce(ref m_onScreenChangeOver);
            return;
        }
        // The growing share applies to the current values, not to those at the start. From 1 to 0
        // in four steps of a quarter, the values are 0.75, 0.375, 0.09375 and 0.
        var share = (m_curTime += dt) / m_changeTime;
        model.Set(Numbers.Lerp(Settings.saturation, m_saturation, share), Numbers.Lerp(Settings.contrast, m_contrast, share),
            Numbers.Lerp(Settings.brightness, m_brightness, share));
    }

    public override void Prepare(RenderTexture source, Material uberMaterial, Camera camera)
    {
        uberMaterial.EnableKeyword("USE_CONTRAST_SATURATION_BRIGHT");
        uberMaterial.Set(s_saturation, Settings.saturation);
        uberMaterial.Set(s_contrast, Settings.contrast);
        uberMaterial.Set(s_brightness, Settings.brightness);
    }
}
