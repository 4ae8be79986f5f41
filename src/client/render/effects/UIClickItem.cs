namespace Mirad;

/// <summary>A widget that shrinks while it is pressed, and bounces back when it is released.</summary>
public sealed class UIClickItem(RectTransform control, float[] downs, float[] ups)
{
    private readonly RectTransform m_Trans = control;
    private readonly Vector3 m_SourceScale = control.LocalScale;
    private readonly float[] m_Downs = downs, m_Ups = ups;
    private int m_Frame;
    private bool m_IsDown = true, m_IsFinish;

    public RectTransform AttackedObj => m_Trans;
    public bool CanRelease => m_IsFinish && !m_IsDown;

    /// <summary>Updates one frame. The widget keeps its last size as long as it is pressed.</summary>
    public void Update()
    {
        if (m_Trans == null)
        {
            (m_IsDown, m_IsFinish) = (false, true);
            return;
        }
        if (m_IsFinish) return;
        var scales = m_IsDown ? m_Downs : m_Ups;
        m_Trans.LocalScale = m_SourceScale * scales[m_Frame++];
        m_IsFinish = m_Frame == scales.Length;
    }

    public void OnFingerDownAgain() => Start(true);
    public void OnFingerUp() => Start(false);

    private void Start(bool down) => (m_Frame, m_IsDown, m_IsFinish) = (0, down, false);
}
