using Mirad;

namespace VeRazov;

public partial class Character
{
    protected Action? m_birthEnd, m_deadCall, m_deleteCall, m_standUp, m_idle, m_modelInitFinish, m_revive;
    protected Action<long, HPUpdateType>? m_hpUpdate;
    protected Action<uint>? m_skillEnd;
    protected Action<int>? m_reachWayPoint;

    public event Action BirthEnd { add => m_birthEnd += value; remove => m_birthEnd -= value; }

    /// <summary>Before the health takes the value.</summary>
    public event Action<long, HPUpdateType> HPUpdate { add => m_hpUpdate += value; remove => m_hpUpdate -= value; }

    public event Action DeadCallBack { add => m_deadCall += value; remove => m_deadCall -= value; }

    /// <summary>Called at the end of a death, when the character is hidden; never for the local player.</summary>
    public event Action DeleteCallBack { add => m_deleteCall += value; remove => m_deleteCall -= value; }

    /// <summary>With the skill's id.</summary>
    public event Action<uint> SkillEnd { add => m_skillEnd += value; remove => m_skillEnd -= value; }

    public event Action StandUp { add => m_standUp += value; remove => m_standUp -= value; }

    /// <summary>Called with the way point's index, on every step within 0.1 units of it.</summary>
    public event Action<int> ReachWayPoint { add => m_reachWayPoint += value; remove => m_reachWayPoint -= value; }

    public event Action Idle { add => m_idle += value; remove => m_idle -= value; }

    public event Action ModelInitFinish { add => m_modelInitFinish += value; remove => m_modelInitFinish -= value; }

    public event Action Revive { add => m_revive += value; remove => m_revive -= value; }

    public Action? BirthEndAction { get => m_birthEnd; set => m_birthEnd = value; }

    public Action? StandUpAction => m_standUp;

    public Action? IdleAction => m_idle;

    // Listeners for a deletion are removed when the character is used again, those for a revival remove themselves.
    private void ForgetListeners()
    {
        m_birthEnd = m_deadCall = m_standUp = m_idle = m_modelInitFinish = null;
        m_hpUpdate = null;
        m_skillEnd = null;
        m_reachWayPoint = null;
    }
}
