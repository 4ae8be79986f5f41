using Mirad;

namespace VeRazov;

public partial class Character
{
    protected sealed class Events
    {
        public Action? BirthEnd, Dead, Delete, StandUp, Idle, ModelInitFinish, Revive;
        public Action<long, HPUpdateType>? HPUpdate;
        public Action<uint>? SkillEnd;
        public Action<int>? ReachWayPoint;
    }

    /// <summary>Those who listen to this life; to the local player, on this map.</summary>
    protected Events _listeners = new();

    public event Action BirthEnd { add => _listeners.BirthEnd += value; remove => _listeners.BirthEnd -= value; }

    /// <summary>Before the health takes the value.</summary>
    public event Action<long, HPUpdateType> HPUpdate { add => _listeners.HPUpdate += value; remove => _listeners.HPUpdate -= value; }

    public event Action DeadCallBack { add => _listeners.Dead += value; remove => _listeners.Dead -= value; }

    /// <summary>Called at the end of a death, when the character is hidden; never for the local player.</summary>
    public event Action DeleteCallBack { add => _listeners.Delete += value; remove => _listeners.Delete -= value; }

    /// <summary>With the skill's id.</summary>
    public event Action<uint> SkillEnd { add => _listeners.SkillEnd += value; remove => _listeners.SkillEnd -= value; }

    public event Action StandUp { add => _listeners.StandUp += value; remove => _listeners.StandUp -= value; }

    /// <summary>Called with the way point's index, on every step within 0.1 units of it.</summary>
    public event Action<int> ReachWayPoint { add => _listeners.ReachWayPoint += value; remove => _listeners.ReachWayPoint -= value; }

    public event Action Idle { add => _listeners.Idle += value; remove => _listeners.Idle -= value; }

    public event Action ModelInitFinish { add => _listeners.ModelInitFinish += value; remove => _listeners.ModelInitFinish -= value; }

    public event Action Revive { add => _listeners.Revive += value; remove => _listeners.Revive -= value; }

    public Action? BirthEndAction { get => _listeners.BirthEnd; set => _listeners.BirthEnd = value; }

    public Action? StandUpAction => _listeners.StandUp;

    public Action? IdleAction => _listeners.Idle;
}
