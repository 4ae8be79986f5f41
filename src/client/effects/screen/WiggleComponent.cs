/*
 * Feeds size, range, centre and phase of a wave to the compose material, in one of two modes.
 * SetRangeWiggle starts a lasting wave with fixed values, whose phase runs on in OnUpdate.
 * SetDynmicWiggle starts a single swell from zero, which OnUpdate raises for half its time and
 * lowers for the other half before it switches the effect off. Each of the two setters replaces
 * the mode and listeners of the other.
 */
using Mirad;

namespace VisualEffect.PostProcessing;

/// <summary>The air wavers: always in one part of the picture, or once all over it, swelling and calming down.</summary>
public sealed class WiggleComponent : PostProcessingComponentBase
{
    private static readonly int s_size = Shader.PropertyId("_WiggleSize"), s_range = Shader.PropertyId("_WiggleRange"),
        s_center = Shader.PropertyId("_WiggleCenter"), s_phase = Shader.PropertyId("_WiggleTimer");

    private float _size = 20, _intensity = 100, _range = 0.5f;
    private Vector2 _center = new(0.5f, 0.5f);
    private float m_wiggleTimer;
    // The one swell.
    private bool m_enabelDynamic;
    private float m_changeTime, m_maxIntensity, m_maxTime, m_maxSize;
    private Action? m_startRevertCall, m_overCall;
    private Action<float>? m_perFrameCall;

    // Times of this effect count in these, one in a frame.
    private static float Step => GameSceneManager.Instance.GameFPS / 1000f;

    /// <param name="center">0 to 1 over the picture.</param>
    public void SetRangeWiggle(float intensity, float size, Vector2 center, float range)
    {
        (_intensity, _size, _center, _range) = (intensity, size, center, range);
        (m_enabelDynamic, m_changeTime) = (false, 0);
        (m_perFrameCall, m_startRevertCall, m_overCall) = (null, null, null);
    }

    /// <param name="maxTime">One frame is a thousandth of the frame rate.</param>
    public void SetDynmicWiggle(float maxIntensity, float maxTime, float maxSize, Action<float>? perFrame, Action? startRevert, Action? over)
    {
        (_intensity, _size, _center, _range) = (0, 0, new(0.5f, 0.5f), 0);
        (m_maxIntensity, m_maxTime, m_maxSize) = (maxIntensity, maxTime, maxSize);
        (m_enabelDynamic, m_changeTime) = (true, 0);
        (m_perFrameCall, m_startRevertCall, m_overCall) = (perFrame, startRevert, over);
    }

    /// <summary>
    /// Leaves dt unused: progress depends on the number of updates and on the frame rate setting,
    /// not on the time that has really passed.
    /// </summary>
    public override void OnUpdate(float dt)
    {
        float step = Step;
        if (!m_enabelDynamic)
        {
            // Wrapped at a full turn, so the phase stays small however long the effect runs.
            m_wiggleTimer = (m_wiggleTimer + step * _intensity) % MathF.Tau;
            return;
        }
        if (m_changeTime >= m_maxTime)
        {
            // Switched off before the listener is called, so that a new wiggle started and enabled
            // by the listener isn't switched off again right here.
            m_enabelDynamic = false;
            Enable(false);
            CallOnce(ref m_overCall);
            return;
        }
        m_changeTime += step;
        bool calms = m_changeTime > m_maxTime / 2;
        // The share of the maxima by which one update changes the values. At 50 frames per second
        // and an m_maxTime of 2 it is 2 / 100, so each update adds 2% of them, and takes 2% away
        // in the second half.
        float part = 2 / (m_maxTime * GameSceneManager.Instance.GameFPS) * (calms ? -1 : 1);
        _size += m_maxSize * part;
        _intensity += m_maxIntensity * part;
        m_perFrameCall?.Invoke(m_changeTime);
        // Happens in the first update past the middle; later ones find the listener already
        // cleared.
        if (calms) CallOnce(ref m_startRevertCall);
        // Set from the present intensity and not summed up as in the lasting mode, so the phase
        // sinks again as the swell calms down.
        m_wiggleTimer = step * _intensity;
    }

    public override void Prepare(RenderTexture source, Material compose, Camera camera)
    {
        compose.EnableKeyword("USE_WIGGLE");
        compose.Set(s_size, _size);
        compose.Set(s_range, _range);
        compose.Set(s_center, new Vector4(_center.x, _center.y, 0, 0));
        compose.Set(s_phase, m_wiggleTimer);
    }
}
