namespace VisualEffect.PostProcessing;

/// <summary>Blurs the picture towards a point. The strength may rise and fall over some frames.</summary>
public sealed class RadiaBlurComponent : PostProcessingComponentRenderTexture<RadiaBlurModel>
{
    private static readonly int s_center = Shader.PropertyId("_Center"), s_strength = Shader.PropertyId("_Strength");

    private float m_startRange, m_endRange;
    private int m_changeFrameTime, m_currentFrameTime;
    private bool m_sustain;
    private VisualEffectAction? m_startRevertCall, m_overCall;
    private VisualEffectActionPerFrame? m_perFrameCall;

    private ref RadiaBlurModel.Settings Settings => ref model.m_Settings;

    public Vector2 center => new(Settings.centerX, Settings.centerY);
    public Vector2 strength => new(Settings.strength, Settings.strength);

    /// <summary>0 to 1 over the picture.</summary>
    public void SetRadiaCenter(float centerX, float centerY) => (Settings.centerX, Settings.centerY) = (centerX, centerY);

    /// <summary>Stays at this strength; a change that still goes on ends.</summary>
    public void SetRadiaBlurStrength(float strength) => (Settings.strength, m_currentFrameTime) = (strength, m_changeFrameTime);

    /// <param name="sustain">Stays at the end value; otherwise the strength returns to its start value over the frames.</param>
    /// <param name="perFrame">Called with the number of frames so far, until the strength starts to return.</param>
    public void SetRadiaBlurParams(
        float start, float end, int frameTime, bool sustain,
        VisualEffectAction? over = null, VisualEffectActionPerFrame? perFrame = null, VisualEffectAction? startRevert = null)
    {
        (m_startRange, m_endRange, m_changeFrameTime, m_currentFrameTime, m_sustain) = (start, end, frameTime, 0, sustain);
        (m_overCall, m_perFrameCall, m_startRevertCall) = (over, perFrame, startRevert);
    }

    public override void OnUpdate(float dt)
    {
        for (var frames = Mirad.GameSceneManager.Instance.UsualFrames(dt); frames > 0; frames--) Advance();
    }

    private void Advance()
    {
        if (m_currentFrameTime >= m_changeFrameTime) return;
        int frame = ++m_currentFrameTime, rise = m_sustain ? m_changeFrameTime : m_changeFrameTime / 2;
        m_perFrameCall?.Invoke(frame);
        var way = frame <= rise ? (float)frame / rise : rise == 0 ? 0 : 1 - Math.Min((float)(frame - rise) / rise, 1);
        Settings.strength = m_startRange + (m_endRange - m_startRange) * way;
        if (frame == rise)
        {
            m_perFrameCall = null;
            CallOnce(ref m_startRevertCall);
        }
        if (frame != m_changeFrameTime) return;
        m_perFrameCall = null;
        CallOnce(ref m_overCall);
    }

    public override void Prepare(RenderTexture source, Material uberMaterial, Camera camera)
    {
        uberMaterial.EnableKeyword("USE_RADIA_BLUR");
        uberMaterial.Set(s_center, new Vector4(center.x, center.y, 0, 0));
        uberMaterial.Set(s_strength, new Vector4(strength.x, strength.y, 0, 0));
    }
}
