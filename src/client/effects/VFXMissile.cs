using VeRazov;

namespace Mirad;

/// <summary>An effect that flies to a point, or after a character, and ends there.</summary>
public class VFXMissile : VFXffect
{
    private const float Arrived = 0.01f;

    /// <summary>Metres a second.</summary>
    public float m_speed = 10;
    protected Vector3 m_targetPosition;
    protected bool m_bStart;
    private Transform? m_target;
    private Character? m_targetCharacter;
    private float _flownUntil;

    public Vector3 myPos => transform != null ? transform.Position : Vector3.Zero;

    protected override void OnCreate(bool useVFXHighQuality)
    {
        base.OnCreate(useVFXHighQuality);
        m_bStart = false;
    }

    public void SetTargetPosition(Vector3 target)
    {
        m_targetPosition = target;
        SetDir(target);
    }

    /// <summary>The place that it aims at while the character there lives.</summary>
    public void SetTargetObject(Transform? target)
    {
        m_target = target;
        if (target != null) SetTargetPosition(target.Position);
    }

    public void SetTarget(Character? character) => m_targetCharacter = character;

    /// <summary>Where it comes from, for kinds that return.</summary>
    public virtual void SetOwn(Transform? own) { }

    public virtual void Start()
    {
        m_bStart = true;
        _flownUntil = Common.GameTime.CurTime;
    }

    /// <summary>Seconds since the last step.</summary>
    protected float Step()
    {
        float now = Common.GameTime.CurTime, step = now - _flownUntil;
        _flownUntil = now;
        return step;
    }

    public override void Tick(float time)
    {
        if (!m_bStart)
        {
            base.Tick(time);
            return;
        }
        if (transform == null)
        {
            Finish(true);
            return;
        }
        if (m_target != null && m_targetCharacter?.IsDead() == false) m_targetPosition = m_target.Position;
        SetDir(m_targetPosition);
        transform.Position = NormalUpdate(Step());
        if (Vector2.Distance(myPos.ToVector2(), m_targetPosition.ToVector2()) < Arrived) Finish(true);
    }

    /// <summary>Where a straight flight is after so many seconds: never past the target.</summary>
    protected Vector3 NormalUpdate(float step)
    {
        var way = m_targetPosition - myPos;
        float length = step * m_speed;
        return way.Length <= length ? m_targetPosition : myPos + way.Normalized * length;
    }
}

public enum ReturnMissileState { Normal = 0, Deceleration = 1, Stay = 2, Return = 3 }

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

    public void ChangeState(ReturnMissileState state) => (m_curState, _inState) = (state, 0);

    private void Change(ReturnMissileState state)
    {
        ChangeState(state);
        m_changeState?.Invoke(state);
    }

    public override void Start()
    {
        base.Start();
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
                bool passed = Vector3.Dot((m_targetPosition - next).SetY(0), m_curDir) <= 0;
                transform.Position = passed ? m_targetPosition : next;
                if (passed) Change(ReturnMissileState.Deceleration);
                break;
            case ReturnMissileState.Deceleration:
                float speed = m_speed * (1 - Math.Min(_inState / BrakeSeconds, 1));
                transform.Position = myPos + m_curDir * (step * speed);
                if (speed == 0) Change(ReturnMissileState.Stay);
                break;
            case ReturnMissileState.Stay:
                if (_inState >= m_stayConfig) Change(ReturnMissileState.Return);
                break;
            case ReturnMissileState.Return:
                m_targetPosition = m_own.Position;
                transform.Position = NormalUpdate(step);
                if (Vector2.Distance(myPos.ToVector2(), m_targetPosition.ToVector2()) < Home) Finish(true);
                break;
        }
    }
}
