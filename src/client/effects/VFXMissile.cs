using Curves3D;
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
    private CurvesData? CurveData;
    // Seconds that the curve takes, and how many of them are flown; then the rest of the way is straight.
    private float m_lifeTime, m_elapsedTime;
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
        if (CurveData == null) return;
        // The curve is turned to the target, not stretched to it.
        CurveData.UpdateCurve(myPos, target);
        m_lifeTime = m_speed > 0 ? CurveData.GetCurvesLength() / m_speed : 0;
    }

    /// <summary>Before the target is set. It flies straight when the store has no such curve.</summary>
    public void SetCurves(string name) => SetCurves(CurvesPlayer.Instance.GetCurvesData(name));

    public void SetCurves(CurvesData? data) => CurveData = data;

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
        var next = m_elapsedTime < m_lifeTime ? CurveUpdate(Step()) : NormalUpdate(Step());
        if (next != myPos) SetDir(next);
        transform.Position = next;
        if (Vector2.Distance(myPos.ToVector2(), m_targetPosition.ToVector2()) < Arrived) Finish(true);
    }

    private Vector3 CurveUpdate(float step)
    {
        m_elapsedTime += step * Math.Max(CurveData!.speedScale.Evaluate(m_elapsedTime / m_lifeTime), 0);
        return CurveData.GetPositionInternal(Math.Min(m_elapsedTime / m_lifeTime, 1));
    }

    /// <summary>Where a straight flight is after so many seconds: never past the target.</summary>
    protected Vector3 NormalUpdate(float step)
    {
        var way = m_targetPosition - myPos;
        float length = step * m_speed;
        return way.Length <= length ? m_targetPosition : myPos + way.Normalized * length;
    }
}
