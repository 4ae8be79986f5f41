namespace MapElement;

/// <summary>Fires repeatedly while anybody is inside.</summary>
public sealed class ContinuousTrigger : Trigger
{
    public float m_intervalTime = 1;

    private int m_currentContinuousTriggerCount;
    private float m_curIntervalTime;

    protected override void OnTriggerStay(Collider other)
    {
        if (m_totalTriggerCount >= 1 && m_currentContinuousTriggerCount >= m_totalTriggerCount) return;
        if (m_curIntervalTime > 0)
        {
            m_curIntervalTime -= Clock.Delta;
            return;
        }
        m_curIntervalTime = m_intervalTime;
        DoTriggerIn();
        m_currentContinuousTriggerCount++;
    }

    public override void DoTriggerOut()
    {
        m_currentTriggerCount = m_currentContinuousTriggerCount - 1;
        m_curIntervalTime = 0;
        base.DoTriggerOut();
    }
}
