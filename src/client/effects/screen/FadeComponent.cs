namespace VisualEffect.PostProcessing;

/// <summary>Lays a colour over the picture, which fades and then stays for a while.</summary>
public sealed class FadeComponent : PostProcessingComponentBase
{
    private static readonly int s_color = Shader.PropertyId("_FadeColor");

    private float _startAlpha = 1, _endAlpha, _fadeTime = 5;
    private float m_time, m_lifeTime = 1;
    private Color m_fadeColor = Color.Black;

    /// <param name="lifeTime">How long the colour stays once it has faded, in seconds. Then the effect ends.</param>
    public void SetFade(float start, float end, Color color, float fadeTime, float lifeTime)
    {
        (_startAlpha, _endAlpha, _fadeTime) = (start, end, fadeTime);
        (m_time, m_lifeTime, m_fadeColor) = (0, lifeTime, color);
    }

    public override void OnUpdate(float dt)
    {
        if (m_time < _fadeTime)
        {
            m_time += dt;
            m_fadeColor.a = _startAlpha + (_endAlpha - _startAlpha) * Math.Clamp(m_time / _fadeTime, 0, 1);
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
