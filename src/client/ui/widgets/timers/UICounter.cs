namespace GBUI;

/// <summary>A countdown without a label: it tells of its start, of every second and of its end.</summary>
public sealed class UICounter : Behaviour
{
    private float mTime, mTimeBackup, mUpdateIntervalTime;
    private Func<float>? mComputeTimeAction;
    private bool mStarted;

    public Action? StartAction { private get; set; }

    public Action? EndAction { private get; set; }

    /// <summary>Gets the share of the time that is left.</summary>
    public Action<float>? UpdateActionF { private get; set; }

    /// <summary>Gets the seconds that are left.</summary>
    public Action<float>? UpdateActionU { private get; set; }

    [NotData] public bool Pause { get; set; }

    public bool IsStop => !mStarted;

    public void StartCountdown(float rTime)
    {
        mTimeBackup = rTime;
        Restart();
    }

    /// <param name="rComputeTime">Asked each frame for the seconds left.</param>
    public void StartCountdown(float rTime, Func<float>? rComputeTime)
    {
        if (!GameObject.ActiveSelf) return;
        StartCountdown(rTime);
        mComputeTimeAction = rComputeTime;
    }

    public void StartCountdown(float rTime, Action? rEndAction, Action? rStartAction)
    {
        StartCountdown(rTime);
        (EndAction, StartAction) = (rEndAction, rStartAction);
    }

    public void Restart()
    {
        (mTime, mUpdateIntervalTime) = (mTimeBackup, 0);
        if (mTimeBackup != 0) (mStarted, Pause, mComputeTimeAction) = (true, false, null);
    }

    /// <summary>Ends it early, which is told like any other end.</summary>
    public void Stop()
    {
        Restart();
        mStarted = false;
        EndAction?.Invoke();
    }

    public void Reset() => (mStarted, Pause, mTime, mTimeBackup, mUpdateIntervalTime) = (false, false, 0, 0, 0);

    /// <summary>Also forgets the listeners.</summary>
    public void ResetAll()
    {
        Reset();
        (StartAction, EndAction, UpdateActionF, UpdateActionU) = (null, null, null, null);
    }

    protected override void OnFrame()
    {
        if (!mStarted || Pause) return;
        if (mTime == mTimeBackup) StartAction?.Invoke();
        mUpdateIntervalTime -= Clock.Delta;
        if (mUpdateIntervalTime < 0)
        {
            mUpdateIntervalTime = 1;
            UpdateActionF?.Invoke(mTime / mTimeBackup);
            UpdateActionU?.Invoke(mTime);
        }
        mTime = mComputeTimeAction?.Invoke() ?? mTime - Clock.Delta;
        if (mTime >= 0) return;
        (mStarted, mTime) = (false, 0);
        EndAction?.Invoke();
    }
}
