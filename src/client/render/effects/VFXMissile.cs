using Common;
using Curves3D;
using VeRazov;

namespace Mirad;

/// <summary>An effect that flies to a point or follows a character, and ends there.</summary>
public class VFXMissile : VFXffect
{
    private const float Arrived = 0.01f;
    // In seconds. Longer frames are flown in several steps.
    private const float LongestStep = 1f / SkillConfigData.FramesPerSecond;

    /// <summary>Metres a second.</summary>
    public float m_speed = 10;

    protected Vector3 m_targetPosition;
    protected bool m_bStart;

    private Transform? m_target;
    private Character? m_targetCharacter;
    private ulong _targetCode;
    private Vector3 m_startPos, m_myLastPos;
    private CurvesData? CurveData;

    // Duration of the curve, and the time flown so far. After the curve the missile flies straight.
    private float m_lifeTime = 0.5f, m_elapsedTime;
    private bool m_isCurve;
    private double _flownUntil;

    /// <summary>Called on the way, where a slow frame would carry it past somebody.</summary>
    public Action? OnPass { get; set; }

    public Vector3 myPos => transform != null ? transform.Position : Vector3.Zero;
    public Vector3 LastPos => m_myLastPos;
    public Vector3 myDir => (myPos - m_myLastPos).Normalized;
    public float lifeTime { set => m_lifeTime = value; }

    // Its layers limit its flight. Otherwise it only ends at its target, even if its particles have ended before.
    public override bool HasEnd => HasLayers;

    protected float GroundDistanceLeft => Vector2.Distance(myPos.ToVector2(), m_targetPosition.ToVector2());

    protected override void OnCreate(bool useVFXHighQuality)
    {
        base.OnCreate(useVFXHighQuality);
        _flownUntil = GameTime.CurTime;
    }

    public override void OnRelease()
    {
        base.OnRelease();
        (m_target, m_targetPosition, m_elapsedTime) = (null, Vector3.Zero, 0);
    }

    public override bool Finish(bool notify)
    {
        var target = m_targetPosition;
        var changed = base.Finish(notify);
        SetPosition(target);
        return changed;
    }

    /// <summary>To be called before setting the target. Without a curve of that name the missile flies straight.</summary>
    public void SetCurves(string name) => SetCurves(CurvesPlayer.Instance.GetCurvesData(name));

    public void SetCurves(CurvesData? data) => (CurveData, m_isCurve) = (data, data != null);

    public void SetTargetPosition(Vector3 target)
    {
        (m_targetPosition, m_startPos, m_myLastPos) = (target, myPos, Vector3.Zero);
        UpdateDirection();
        CheckCurveData();
    }

    /// <summary>The transform that it follows as long as the character there is alive.</summary>
    public void SetTargetObject(Transform? target)
    {
        m_target = target;
        if (target != null) SetTargetPosition(target.Position);
    }

    public void SetTarget(Character? character) => (m_targetCharacter, _targetCode) = (character, character?.code ?? 0);

    /// <summary>The object to which it returns, for derived classes that do.</summary>
    public virtual void SetOwn(Transform? own) { }

    public virtual void Start() => m_bStart = true;

    public void CheckCurveData()
    {
        UpdateCurve();
        CalcLifeTime();
    }

    /// <summary>Rotates the curve towards the target, without scaling it.</summary>
    public virtual void UpdateCurve() => CurveData?.UpdateCurve(m_startPos, m_targetPosition);

    public void CalcLifeTime()
    {
        if (CurveData != null) m_lifeTime = m_speed > 0 ? CurveData.GetCurvesLength() / m_speed : 0;
    }

    public void UpdateDirection() => UpdateDirection(m_targetPosition - myPos);

    public void UpdateDirection(Vector3 dir)
    {
        if (transform != null && dir != Vector3.Zero) transform.Rotation = Quaternion.Look(dir);
    }

    public override void Tick(double time)
    {
        base.Tick(time);
        if (!m_bStart || IsFinished || !IsNewStep(time)) return;
        var whole = Step();
        var steps = Math.Max((int)MathF.Round(whole / LongestStep), 1);
        for (var left = steps; left > 0 && !IsFinished; left--)
        {
            if (left < steps) OnPass?.Invoke();
            if (!IsFinished) Fly(whole / steps);
        }
    }

    /// <summary>Moves on by this many seconds.</summary>
    protected virtual void Fly(float step)
    {
        if (transform == null)
        {
            Finish(true);
            return;
        }
        // Who has left the view may be somebody else by now, with the same body.
        if (m_target != null && m_targetCharacter?.code == _targetCode && !m_targetCharacter.IsDead()) m_targetPosition = m_target.Position;
        m_myLastPos = myPos;
        transform.Position = m_isCurve && m_lifeTime > 0 ? AlongCurve(step) : NormalUpdate(step);
        UpdateDirection(myPos - m_myLastPos);
        if (GroundDistanceLeft < Arrived) Finish(true);
    }

    /// <summary>Seconds of flight since the last step.</summary>
    private float Step()
    {
        var step = (float)(GameTime.CurTime - _flownUntil);
        _flownUntil = GameTime.CurTime;
        return IsAtRest ? 0 : step;
    }

    private Vector3 AlongCurve(float step)
    {
        var flown = Math.Clamp(m_elapsedTime / m_lifeTime, 0, 1);
        m_elapsedTime += step * CurveData!.SpeedAt(flown);
        m_isCurve = flown < 1;
        return CurveData.GetPositionInternal(flown);
    }

    /// <summary>The position of a straight flight after this many seconds; never past the target. Without a speed it is there at once, since its
    /// cast waits for it.</summary>
    protected Vector3 NormalUpdate(float step) => m_speed > 0 ? Vector3.MoveTowards(myPos, m_targetPosition, step * m_speed) : m_targetPosition;
}
