/*
 * Flies a missile through four states: straight out to the target, a short braking, a wait, and
 * the way back to its owner. Tick moves it and goes from one state to the next, while ChangeState
 * lets a caller force a state without the callback. Owner and target must be set before Start,
 * which fixes the direction of the way out.
 */
using Curves3D;
using VeRazov;

namespace Mirad;

/// <summary>A missile that flies out, stays for a while, and comes back.</summary>
public sealed class VFXReturnMissile : VFXMissile
{
    private const float BrakeSeconds = 0.2f, Home = 0.5f;

    private Transform? m_own;
    private Action<ReturnMissileState>? m_changeState;
    private ReturnMissileState m_curState;
    private Vector3 m_curDir;
    private float m_stayConfig, _inState;

    public override void SetOwn(Transform? own) => m_own = own;
    public void SetStayTime(float seconds) => m_stayConfig = seconds;

    /// <summary>Hears of the changes that the flight makes by itself.</summary>
    public void SetChangeState(Action<ReturnMissileState>? callback) => m_changeState = callback;

    public ReturnMissileState GetCurState() => m_curState;

    /// <summary>
    /// The time in the state starts again at 0, which the braking and the wait both measure from.
    /// </summary>
    public void ChangeState(ReturnMissileState state) => (m_curState, _inState) = (state, 0);

    private void Change(ReturnMissileState state)
    {
        // The state is set before the callback runs, so a listener that reads or changes it has
        // the last word.
        ChangeState(state);
        m_changeState?.Invoke(state);
    }

    public override void Start()
    {
        base.Start();
        // The direction is level and is taken once, so a target set later doesn't turn the way
        // out.
        m_curDir = (m_targetPosition - myPos).SetY(0).Normalized;
        ChangeState(ReturnMissileState.Normal);
    }

    public override void Tick(float time)
    {
        if (!m_bStart) return;
        if (transform == null || m_own == null)
        {
            Finish(true);
            return;
        }
        float step = Step();
        _inState += step;
        switch (m_curState)
        {
            case ReturnMissileState.Normal:
                var next = myPos + m_curDir * (step * m_speed);
                // Negative once the target lies behind: at 10 metres ahead, a step to 10.4 gives
                // -0.4, and the missile is put on the target instead of past it.
                bool passed = Vector3.Dot((m_targetPosition - next).SetY(0), m_curDir) <= 0;
                transform.Position = passed ? m_targetPosition : next;
                if (passed) Change(ReturnMissileState.Deceleration);
                break;
            case ReturnMissileState.Deceleration:
                // Falls evenly to 0: with m_speed 10, it is 7.5 after 0.05 seconds and 0 from 0.2
                // seconds on, which ends the state.
                float speed = m_speed * (1 - Math.Min(_inState / BrakeSeconds, 1));
                transform.Position = myPos + m_curDir * (step * speed);
                if (speed == 0) Change(ReturnMissileState.Stay);
                break;
            case ReturnMissileState.Stay:
                if (_inState >= m_stayConfig) Change(ReturnMissileState.Return);
                break;
            case ReturnMissileState.Return:
                // Read anew in each step, so the missile follows an owner who walks on.
                m_targetPosition = m_own.Position;
                transform.Position = NormalUpdate(step);
                if (Vector2.Distance(myPos.ToVector2(), m_targetPosition.ToVector2()) < Home) Finish(true);
                break;
        }
    }
}
