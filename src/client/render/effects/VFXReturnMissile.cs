/*
 * Flies a missile out to a fixed point, lets it glide to a halt and wait, then chases its owner
 * until it is close enough to finish. The inherited Tick calls Fly for each step, which runs the
 * current state's method, and that method decides when the next state begins. The target must be
 * set before Start, which derives the outward direction from it, and SetOwn called before the
 * first step.
 */
namespace Mirad;

public enum ReturnMissileState { Normal = 0, Deceleration = 1, Stay = 2, Return = 3 }

/// <summary>A missile that flies out, stays for a while, and comes back.</summary>
public sealed class VFXReturnMissile : VFXMissile
{
    private const float BrakeSeconds = 0.2f, Home = 0.5f;

    private Transform? m_own;
    private ReturnMissileState m_curState;
    private Action<ReturnMissileState>? m_changeState;
    private Vector2 m_curDir;
    private float m_curSpeed, m_stayTime, m_decelerationTime, m_stayConfig;

    /// <summary>
    /// Particles or layers that run out must not stop it midway.
    /// </summary>
    public override bool HasEnd => false;

    public override void SetOwn(Transform? own) => m_own = own;

    public void SetStayTime(float seconds) => m_stayConfig = seconds;

    /// <summary>The callback for state changes during the flight.</summary>
    public void SetChangeState(Action<ReturnMissileState>? callback) => m_changeState = callback;

    public ReturnMissileState GetCurState() => m_curState;

    public void ChangeState(ReturnMissileState state) => m_curState = state;

    public override void Start()
    {
        base.Start();
        (m_curDir, m_curState, m_curSpeed) = ((m_targetPosition - myPos).ToVector2().Normalized, ReturnMissileState.Normal, m_speed);
    }

    /// <summary>Is the target still ahead of this point?</summary>
    public bool CheckPosition(Vector3 point) => Vector2.Dot(m_curDir, (m_targetPosition - point).ToVector2()) > 0;

    protected override void Fly(float step)
    {
        // The cast waits for the missile to end, so it must also end when its owner is gone.
        if (transform == null || m_own == null)
        {
            Finish(true);
            return;
        }
        switch (m_curState)
        {
            case ReturnMissileState.Normal: FlyOut(step); break;
            case ReturnMissileState.Deceleration: Brake(step); break;
            case ReturnMissileState.Stay: Stay(step); break;
            case ReturnMissileState.Return: FlyHome(m_own.Position, step); break;
        }
    }

    private Vector3 Ahead(float step) => myPos + m_curDir.ToVector3() * (step * m_curSpeed);

    private void FlyOut(float step)
    {
        // At speed 10 a step of 0.1 s covers 1 m; with 0.8 m left that would overshoot, so the
        // missile is put exactly on the target.
        var isOnItsWay = m_speed > 0 && CheckPosition(Ahead(step));
        SetPosition(isOnItsWay ? Ahead(step) : m_targetPosition);
        if (!isOnItsWay) ChangeStateCall(ReturnMissileState.Deceleration);
    }

    private void Brake(float step)
    {
        m_decelerationTime += step;
        // Falls linearly, from 10 to 5 after 0.1 s. The cap at 1 yields exactly 0 in the end,
        // which the test below relies on.
        m_curSpeed = m_speed * (1 - Math.Min(m_decelerationTime / BrakeSeconds, 1));
        SetPosition(Ahead(step));
        if (m_curSpeed != 0) return;
        m_stayTime = m_stayConfig;
        ChangeStateCall(ReturnMissileState.Stay);
    }

    private void Stay(float step)
    {
        if ((m_stayTime -= step) <= 0) ChangeStateCall(ReturnMissileState.Return);
    }

    private void FlyHome(Vector3 home, float step)
    {
        // Set anew in each step because the owner may move; NormalUpdate, the distance check and
        // Finish all read it.
        m_targetPosition = home;
        SetPosition(NormalUpdate(step));
        if (GroundDistanceLeft < Home) Finish(true);
    }

    private void ChangeStateCall(ReturnMissileState state)
    {
        // Set first, so that the callback already sees the new state.
        ChangeState(state);
        m_changeState?.Invoke(state);
    }
}
