/*
 * Moves the target's anchored x at constant speed in fixed steps and reverses at the bounds, but
 * only while IsBegin is set and the target is a RectTransform.
 */
namespace Mirad;

/// <summary>Moves a widget back and forth between two bounds.</summary>
public sealed class LoopSliderRoll : Behaviour
{
    public float m_minPosX, m_maxPosX;

    /// <summary>Units per second.</summary>
    public float m_speed = 1;
    public Transform? m_targetTrans;

    private RectTransform? m_targetRtf;
    private bool m_isBegin, m_isToLeft = true;

    public bool IsBegin { get => m_isBegin; set => m_isBegin = value; }

    /// <summary>
    /// Must be called again after m_targetTrans changes, because the cast result is kept.
    /// </summary>
    public void Init() => m_targetRtf = m_targetTrans as RectTransform;

    protected override void OnCreated() => Init();

    protected override void OnFixedStep()
    {
        if (!m_isBegin || m_targetRtf == null) return;
        var x = m_targetRtf.AnchoredPosition.x;
        // A step that turns doesn't move, and x can pass a bound by up to one step.
        if (m_isToLeft ? x < m_minPosX : x > m_maxPosX) m_isToLeft = !m_isToLeft;
        else m_targetRtf.AnchoredPosition += (m_isToLeft ? Vector2.Left : Vector2.Right) * (m_speed * Clock.FixedDelta);
    }
}
