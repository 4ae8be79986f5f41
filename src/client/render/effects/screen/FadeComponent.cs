/*
 * Runs a fade in two phases, first the change of alpha over fadeTime, then a hold for m_lifeTime,
 * after which the effect disables itself. SetFade or a new model supplies the values, OnUpdate
 * advances them, and Prepare hands the current colour to the compose material.
 */
namespace VisualEffect.PostProcessing;

/// <summary>Fades the picture to a colour, which then stays for a while.</summary>
public sealed class FadeComponent : PostProcessingComponentRenderTexture<FadeModel>
{
    private static readonly int s_color = Shader.PropertyId("_FadeColor");

    private float m_time, m_lifeTime;
    private Color m_fadeColor;

    private ref FadeModel.Settings Settings => ref model.m_Settings;

    public override void Init(PostProcessingContext pcontext, FadeModel pmodel)
    {
        // Init is called again for each frame, so the values are taken only from a different
        // model; otherwise the hold would start over each time.
        if (model != pmodel) (m_lifeTime, m_fadeColor) = (pmodel.settings.lifeTime, pmodel.settings.fadeColor);
        base.Init(pcontext, pmodel);
    }

    /// <param name="lifeTime">How long the colour stays once it has faded, in seconds. Then the effect ends.</param>
    public void SetFade(float start, float end, Color color, float fadeTime, float lifeTime)
    {
        model.settings = new() { startAlpha = start, endAlpha = end, fadeColor = color, fadeTime = fadeTime, lifeTime = lifeTime };
        (m_time, m_lifeTime, m_fadeColor) = (0, lifeTime, fadeTime > 0 ? color.WithAlpha(start) : color);
    }

    public override void OnUpdate(float dt)
    {
        if (m_time < Settings.fadeTime)
        {
            m_time += dt;
            // From alpha 0 to 1 in 2 seconds, 0.5 seconds give 0.25. The clamp stops a long last
            // step from overshooting endAlpha. A fadeTime of 0 never gets here, so nothing is
            // divided by zero.
            m_fadeColor.a = Settings.startAlpha + (Settings.endAlpha - Settings.startAlpha) * Math.Clamp(m_time / Settings.fadeTime, 0, 1);
        }
        else if (m_lifeTime > 0) m_lifeTime -= dt;
        else
        {
            m_time = 0;
            Enable(false);
        }
    }

    public override void Prepare(RenderTexture source, Material uberMaterial, Camera camera)
    {
        uberMaterial.EnableKeyword("USE_FADE");
        uberMaterial.Set(s_color, m_fadeColor);
    }
}
