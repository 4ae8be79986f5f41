/*
 * Moves saturation, contrast and brightness from their present values to new ones over a given
 * time, then calls a listener once. Set starts the change, OnUpdate carries it on, and Prepare
 * writes the present values into the compose material.
 */
namespace VisualEffect.PostProcessing;

/// <summary>How strong the colours of the picture are, how far apart light and dark, and how bright it is. 1 is as usual.</summary>
public sealed class ScreenComponent : PostProcessingComponentBase
{
    private static readonly int s_saturation = Shader.PropertyId("_Saturation"), s_contrast = Shader.PropertyId("_Contrast"), s_brightness = Shader.PropertyId("_Brightness");

    /// <summary>
    /// x is saturation, y contrast and z brightness. A new change starts from _now, so interrupting
    /// one causes no jump.
    /// </summary>
    private Vector3 _now = Vector3.One, _from = Vector3.One, _to = Vector3.One;
    private float m_changeTime, m_curTime;
    private Action? m_onScreenChangeOver;

    /// <param name="seconds">How long the change takes; 0 for at once.</param>
    public void Set(float seconds, float saturation, float contrast, float brightness, Action? done)
    {
        (_from, _to) = (_now, new Vector3(saturation, contrast, brightness));
        (m_changeTime, m_curTime, m_onScreenChangeOver) = (seconds, 0, done);
        if (seconds > 0) return;
        _now = _to;
        CallOnce(ref m_onScreenChangeOver);
    }

    public override void Enable(bool enable)
    {
        base.Enable(enable);
        // Back to neutral, and with a change time of 0 an interrupted change doesn't go on when
        // the effect is enabled again.
        if (!enable) (_now, m_changeTime) = (Vector3.One, 0);
    }

    public override void OnUpdate(float dt)
    {
        // The listener is called one update after the end is reached. For 1 second in steps of
        // 0.4, three updates bring m_curTime to 1.2 and the fourth makes the call.
        if (m_curTime >= m_changeTime)
        {
            CallOnce(ref m_onScreenChangeOver);
            return;
        }
        m_curTime += dt;
        _now = Vector3.Lerp(_from, _to, m_curTime / m_changeTime);
    }

    public override void Prepare(RenderTexture source, Material compose, Camera camera)
    {
        compose.EnableKeyword("USE_CONTRAST_SATURATION_BRIGHT");
        compose.Set(s_saturation, _now.x);
        compose.Set(s_contrast, _now.y);
        compose.Set(s_brightness, _now.z);
    }
}
