/*
 * Counts a duration down frame by frame and reports through delegates. Each start goes through
 * Restart, which reloads the time from the stored duration; OnFrame then calls the start, update
 * and end callbacks in that order. The time comes from the frame delta, or from a compute function
 * if one was given.
 */
namespace GBUI;

/// <summary>A countdown without a label, with callbacks for its start, every second and its end.</summary>
public sealed class UICounter : Behaviour
{
    private float mTime, mTimeBackup, mUpdateIntervalTime;
    private Func<float>? mComputeTimeAction;
    private Action? mStartAction, mEndAction;
    private Action<float>? mUpdateActionF, mUpdateActionU;
    private bool mStarted, mPaused;

    public Action? StartAction { set => mStartAction = value; }

    public Action? EndAction { set => mEndAction = value; }

    /// <summary>Called with the fraction of the time left.</summary>
    public Action<float>? UpdateActionF { set => mUpdateActionF = value; }

    /// <summary>Called with the seconds left.</summary>
    public Action<float>? UpdateActionU { set => mUpdateActionU = value; }

    [NotData] public bool Pause { get => mPaused; set => mPaused = value; }

    public bool IsStop => !mStarted;

    public void StartCountdown(float rTime)
    {
        mTimeBackup = rTime;
        Restart();
    }

    /// <param name="rComputeTime">Called in every frame; returns the seconds left.</param>
    public void StartCountdown(float rTime, Func<float>? rComputeTime)
    {
        if (!GameObject.ActiveSelf) return;
        StartCountdown(rTime);
        // Assigned after the start, because Restart clears the function.
        mComputeTimeAction = rComputeTime;
    }

    public void StartCountdown(float rTime, Action? rEndAction, Action? rStartAction)
    {
        StartCountdown(rTime);
        (mEndAction, mStartAction) = (rEndAction, rStartAction);
    }

    public void Restart()
    {
        (mTime, mUpdateIntervalTime) = (mTimeBackup, 0);
        // With a duration of 0 the flags stay as they are, so a stopped counter stays stopped.
        if (mTimeBackup != 0) (mStarted, mPaused, mComputeTimeAction) = (true, false, null);
    }

    /// <summary>Ends it early, with the callback for the end.</summary>
    public void Stop()
    {
        Restart();
        // Cleared before the callback, which may therefore start a new countdown.
        mStarted = false;
        mEndAction?.Invoke();
    }

    public void Reset() => (mStarted, mPaused, mTime, mTimeBackup, mUpdateIntervalTime) = (false, false, 0, 0, 0);

    /// <summary>Also removes the callbacks.</summary>
    public void ResetAll()
    {
        Reset();
        (mStartAction, mEndAction, mUpdateActionF, mUpdateActionU) = (null, null, null, null);
    }

    protected override void OnFrame()
    {
        if (!mStarted || mPaused) return;
        // The time still equals the duration in the first frame, so a start callback assigned
        // after StartCountdown is still called.
        if (mTime == mTimeBackup) mStartAction?.Invoke();
        mUpdateIntervalTime -= Clock.Delta;
        // The interval starts at 0, so the first update comes in the first frame with a positive
        // delta, and later ones about a second apart.
        if (mUpdateIntervalTime < 0)
        {
            mUpdateIntervalTime = 1;
            mUpdateActionF?.Invoke(mTime / mTimeBackup);
            mUpdateActionU?.Invoke(mTime);
        }
        mTime = mComputeTimeAction?.Invoke() ?? mTime - Clock.Delta;
        if (mTime >= 0) return;
        (mStarted, mTime) = (false, 0);
        mEndAction?.Invoke();
    }
}
