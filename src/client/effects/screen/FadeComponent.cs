namespace VisualEffect.PostProcessing;

/// <summary>Lays a colour over the picture, which fades and then stays for a while.</summary>
public sealed class FadeComponent : PostProcessingComponent<FadeModel>
{
    private static readonly int s_color = Shader.PropertyId("_FadeColor");

    private float m_time, m_lifeTime;
    private Color m_fadeColor;

    public override void Init(PostProcessingContext pcontext, FadeModel pmodel)
    {
        base.Init(pcontext, pmodel);
        (m_lifeTime, m_fadeColor) = (model.lifeTime, model.fadeColor);
    }

    /// <param name="lifeTime">How long the colour stays once it has faded, in seconds. Then the effect ends.</param>
    public void SetFade(float start, float end, Color color, float fadeTime, float lifeTime)
    {
        (model.startAlpha, model.endAlpha, model.fadeColor, model.fadeTime, model.lifeTime) = (start, end, color, fadeTime, lifeTime);
        (m_time, m_lifeTime, m_fadeColor) = (0, lifeTime, color);
    }

    public override void OnUpdate(float dt)
    {
        if (m_time < model.fadeTime)
        {
            m_time += dt;
            m_fadeColor.a = model.startAlpha + (model.endAlpha - model.startAlpha) * Math.Clamp(m_time / model.fadeTime, 0, 1);
        }
        else if (m_lifeTime > 0) m_lifeTime -= dt;
        else
        {
            m_time = 0;
            Enable(false);
        }
    }

    public override void Prepare(RenderTexture source, Material compose, Camera camera)
    {
        compose.EnableKeyword("USE_FADE");
        compose.Set(s_color, m_fadeColor);
    }
}
