namespace MapElement;

/// <summary>Fires repeatedly while anybody is inside.</summary>
public sealed class ContinuousTrigger : Trigger
{
    public float m_intervalTime = 1;

    private int m_currentContinuousTriggerCount;
    private float m_curIntervalTime;
    private float _lastStep;

    // Called for each collider inside, and several times in a long frame.
    protected override void OnInside(Collider other)
    {
        // What it posts while the world rests would all be carried out at once when that goes on.
        if (_lastStep == Clock.FixedTime || Scene.IsAtRest) return;
        _lastStep = Clock.FixedTime;
        if (m_totalTriggerCount >= 1 && m_currentContinuousTriggerCount >= m_totalTriggerCount) return;
        if (m_curIntervalTime > 0)
        {
            m_curIntervalTime -= Clock.FixedDelta;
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
