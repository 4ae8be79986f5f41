using Method = Mirad.TweenBase.Method;

namespace Mirad;

/// <summary>A wheel that a finger turns. Let go, it spins on a little and comes to rest at 0 or 180 degrees.</summary>
public sealed class RotateImage : Behaviour, IBeginDrag, IDrag, IEndDrag
{
    private enum Motion { None, Spin, Settle, Guide }

    private const float Half = 180, Full = 360, SpinAngle = 100;

    /// <summary>The step of the tutorial that asks the player to turn it.</summary>
    private const int TurningLesson = 1931;

    private const string Sound = "Sounds/UI/ui_lunpan";

    /// <summary>The curve and the seconds of coming to rest.</summary>
    public Method m_endType = Method.EaseOut;
    public float m_endFadeTime = 0.2f;

    /// <summary>The curve and the seconds of the spin.</summary>
    public Method m_endDeltaType = Method.EaseOut;
    public float m_endDeltaTime = 0.2f;

    /// <summary>A turn of up to so many degrees was a slip of the finger.</summary>
    public float m_limitAngle = 3;
    public float m_showGuideTime = 1;

    private Motion _motion;
    private float _from, _to, _time;
    private float _angleAtPress;
    private Vector2 _lastMove;
    private bool m_needRotate;

    /// <summary>The wheel has begun to spin.</summary>
    public Action? StartDrag { get; set; }

    /// <summary>It rests at the angle given. Not told before its first spin, when it cannot have left its half.</summary>
    public Action<float>? EndDrag { get; set; }

    private float Angle
    {
        get => Numbers.Repeat(Transform.LocalEulerAngles.z, Full);
        set => Transform.LocalRotation = Quaternion.Euler(0, 0, value);
    }

    private float RestAngle => Numbers.Repeat(_to, Full);

    public static float Sample(float t, Method type) => Easing.Sample(t, type);

    /// <summary>Puts it there at once.</summary>
    public void SetAngle(float angle) => (_motion, Angle) = (Motion.None, angle);

    /// <summary>Turns to the other half, to show that it can.</summary>
    public void PlayGuideAnim()
    {
        if (Angle < Half / 2) Start(Motion.Guide, Full, Half);
        else Start(Motion.Guide, Angle, Angle > Half ? Full : 0);
    }

    public void OnBeginDrag(PointerEvent e) => (_motion, _angleAtPress) = (Motion.None, Angle);

    public void OnDrag(PointerEvent e) => SetDraggedRotation(e);

    public void SetDraggedRotation(PointerEvent e)
    {
        if (e.PressCamera is not { } camera) return;
        var finger = e.Position - (Vector2)camera.WorldToScreen(Transform.Position);
        Angle += Vector2.SignedAngle(finger - e.Delta, finger);
        _lastMove = e.Delta;
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (CSGuideManager.Instance.ShownGuideId == TurningLesson) CSGuideManager.Instance.FinishCur();
        if (MathF.Abs(Numbers.DeltaAngle(_angleAtPress, Angle)) <= m_limitAngle)
        {
            StartEnd();
            return;
        }
        Start(Motion.Spin, Angle, Angle + (_lastMove.x + _lastMove.y > 0 ? -SpinAngle : SpinAngle));
        m_needRotate = true;
        StartDrag?.Invoke();
    }

    /// <summary>Lets the wheel settle at the nearer of its two places.</summary>
    public void StartEnd()
    {
        Start(Motion.Settle, Angle, Angle switch { <= Half / 2 => 0, <= Full - Half / 2 => Half, _ => Full });
        SFXManager.Instance.Play2DSound(Sound);
    }

    protected override void OnFrame()
    {
        switch (_motion)
        {
            case Motion.Spin:
                if (Advance(m_endDeltaTime, m_endDeltaType)) StartEnd();
                break;
            case Motion.Settle:
                if (Advance(m_endFadeTime, m_endType) && m_needRotate) EndDrag?.Invoke(RestAngle);
                break;
            case Motion.Guide:
                Advance(m_showGuideTime, m_endType);
                // The other half shows while it is still coming round.
                if (_time >= m_endFadeTime) EndDrag?.Invoke(RestAngle);
                break;
        }
    }

    private void Start(Motion motion, float from, float to) => (_motion, _from, _to, _time) = (motion, from, to, 0);

    /// <returns>Whether the motion is over.</returns>
    private bool Advance(float seconds, Method curve)
    {
        _time += Clock.Delta;
        var over = _time >= seconds;
        Angle = over ? _to : Numbers.Lerp(_from, _to, Sample(_time / seconds, curve));
        if (over) _motion = Motion.None;
        return over;
    }
}
