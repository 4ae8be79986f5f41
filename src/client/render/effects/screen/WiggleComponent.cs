/*
 * Drives a wavering of the picture in two modes that share the same settings. SetRangeWiggle fixes
 * the shape and lets only the phase run on, while SetDynmicWiggle starts from nothing and lets
 * size and intensity rise and fall. Neither enables the effect. OnUpdate turns the elapsed time
 * into a number of frames and calls Advance for each, and Prepare passes the settings and the
 * phase to the material.
 */
using Mirad;

namespace VisualEffect.PostProcessing;

/// <summary>The air wavers: either permanently in one area, or once over the whole picture, rising and fading.</summary>
public sealed class WiggleComponent : PostProcessingComponentRenderTexture<WiggleModel>
{
    private static readonly int s_size = Shader.PropertyId("_WiggleSize"), s_range = Shader.PropertyId("_WiggleRange"),
        s_center = Shader.PropertyId("_WiggleCenter"), s_phase = Shader.PropertyId("_WiggleTimer");

    private float m_wiggleTimer;
    private bool m_enabelDynamic;
    private float m_changeTime, m_maxIntensity, m_maxTime, m_maxSize;
    private VisualEffectAction? m_startRevertCall, m_overCall;
    private VisualEffectActionPerFrame? m_perFrameCall;

    // The time that this effect adds each frame; its durations are in these units.
    /// <summary>Whether the single rise and fall goes on. A permanent wavering ends it.</summary>
    internal bool IsPassing => active && m_enabelDynamic;

    /// <summary>
    /// At 50 frames per second this is 0.05, so a maxTime of 1 lasts about 20 frames.
    /// </summary>
    private static float m_defaultDeltaTime => GameSceneManager.Instance.GameFPS / 1000f;

    private ref WiggleModel.Settings Settings => ref model.m_Settings;

    /// <param name="center">0 to 1 over the picture.</param>
    public void SetRangeWiggle(float intensity, float size, Vector2 center, float range)
    {
        Shape(intensity, size, center, range);
        (m_enabelDynamic, m_changeTime) = (false, 0);
        (m_perFrameCall, m_startRevertCall, m_overCall) = (null, null, null);
    }

    /// <param name="maxTime">One frame counts as the frame rate / 1000.</param>
    public void SetDynmicWiggle(
        float maxIntensity, float maxTime, float maxSize, VisualEffectActionPerFrame? perFrame, VisualEffectAction? startRevert,
        VisualEffectAction? over)
    {
        // Size and intensity start at 0 because Advance only adds to them.
        Shape(0, 0, new(0.5f, 0.5f), 0);
        (m_maxIntensity, m_maxTime, m_maxSize) = (maxIntensity, maxTime, maxSize);
        (m_enabelDynamic, m_changeTime) = (true, 0);
        (m_perFrameCall, m_startRevertCall, m_overCall) = (perFrame, startRevert, over);
    }

    /// <summary>
    /// Replaces the whole struct, so nothing remains of the template's values or of the other mode.
    /// </summary>
    private void Shape(float intensity, float size, Vector2 center, float range) =>
        model.settings = new() { wiggleIntensity = intensity, wiggleSize = size, wiggleCenter = center, wiggleRangeLimit = range };

    public override void OnUpdate(float dt)
    {
        for (var frames = GameSceneManager.Instance.UsualFrames(dt); frames > 0; frames--) Advance();
    }

    private void Advance()
    {
        var step = m_defaultDeltaTime;
        if (!m_enabelDynamic)
        {
            // Kept within one full turn, so that the phase does not grow and lose precision over a
            // long time.
            m_wiggleTimer = (m_wiggleTimer + step * Settings.wiggleIntensity) % MathF.Tau;
            return;
        }
        if (m_changeTime >= m_maxTime)
        {
            // The callback comes last, so that a wavering started by the listener is not switched
            // off here.
            m_enabelDynamic = false;
            Enable(false);
            CallOnce(ref m_overCall);
            return;
        }
        m_changeTime += step;
        var calms = m_changeTime > m_maxTime / 2;
        // Added in the first half and taken away in the second. With a maxTime of 2 at 50 frames
        // per second it is 2 / (2 * 50) = 0.02, so a maxSize of 10 changes the size by 0.2 per
        // frame.
        var part = 2 / (m_maxTime * GameSceneManager.Instance.GameFPS) * (calms ? -1 : 1);
        Settings.wiggleSize += m_maxSize * part;
        Settings.wiggleIntensity += m_maxIntensity * part;
        m_perFrameCall?.Invoke(m_changeTime);
        // Reached in each frame of the second half, but CallOnce clears the callback, so it is
        // called once.
        if (calms) CallOnce(ref m_startRevertCall);
        m_wiggleTimer = step * Settings.wiggleIntensity;
    }

    public override void Prepare(RenderTexture source, Material uberMaterial, Camera camera)
    {
        uberMaterial.EnableKeyword("USE_WIGGLE");
        uberMaterial.Set(s_size, Settings.wiggleSize);
        uberMaterial.Set(s_range, Settings.wiggleRangeLimit);
        uberMaterial.Set(s_center, new Vector4(Settings.wiggleCenter.x, Settings.wiggleCenter.y, 0, 0));
        uberMaterial.Set(s_phase, m_wiggleTimer);
    }
}
