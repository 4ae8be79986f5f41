using Method = Mirad.TweenBase.Method;

namespace Mirad;

/// <summary>A wheel that is rotated by dragging. When released, it spins a little and stops at 0 or 180 degrees.</summary>
public sealed class RotateImage : Behaviour, IBeginDrag, IDrag, IEndDrag
{
    private enum Motion { None, Spin, Settle, Guide }

    private const float Half = 180, Full = 360, SpinAngle = 100;

    /// <summary>The tutorial step that asks the player to rotate it.</summary>
    private const int TurningGuide = 1931;

    private const string Sound = "Sounds/UI/ui_lunpan";

    /// <summary>The easing and duration of the final movement.</summary>
    public Method m_endType = Method.EaseOut;
    public float m_endFadeTime = 0.2f;

    /// <summary>The easing and duration of the spin.</summary>
    public Method m_endDeltaType = Method.EaseOut;
    public float m_endDeltaTime = 0.2f;

    /// <summary>Rotations up to this angle in degrees are ignored.</summary>
    public float m_limitAngle = 3;
    public float m_showGuideTime = 1;

    private Motion _motion;

    /// <summary>The rotations at the start of the drag, of the spin and of the final movement.</summary>
    private Quaternion m_startRotation, m_deltaRotation, m_endRotation;

    /// <summary>The elapsed time of the spin and of the final movement, in seconds.</summary>
    private float m_deltaTime, m_fadeTime;

    /// <summary>In degrees: the clockwise angle of the spin, and the final angle.</summary>
    private float m_endDelta, m_targetAngle;

    /// <summary>From the finger to the centre, before and after the finger's last movement.</summary>
    private Vector2 m_directionFrom, m_directionTo;

    private bool m_needRotate;
    private Action? m_startDrag;
    private Action<float>? m_endDrag;

    /// <summary>Called at the start of the spin.</summary>
    public Action? StartDrag { get => m_startDrag; set => m_startDrag = value; }

    /// <summary>Called with the angle at which the wheel stops, but not before the first spin.</summary>
    public Action<float>? EndDrag { get => m_endDrag; set => m_endDrag = value; }

    private bool isShowGuide => _motion == Motion.Guide;

    private float Angle => Numbers.Repeat(Transform.LocalEulerAngles.z, Full);

    public static float Sample(float t, Method type) => Easing.Sample(t, type);

    /// <summary>Sets the angle without an animation.</summary>
    public void SetAngle(float angle) => (_motion, Transform.LocalRotation) = (Motion.None, Turned(angle));

    /// <summary>Rotates to the other half, as a hint that this is possible.</summary>
    public void PlayGuideAnim()
    {
        (_motion, m_fadeTime) = (Motion.Guide, 0);
        // Slightly less than a full rotation, so that the interpolation to the other half runs clockwise.
        (m_targetAngle, m_endRotation) = Angle < Half / 2 ? (Half, Turned(Full - 0.01f)) : (0, Transform.LocalRotation);
    }

    public void OnBeginDrag(PointerEvent e) => (_motion, m_startRotation) = (Motion.None, Transform.LocalRotation);

    public void OnDrag(PointerEvent e) => SetDraggedRotation(e);

    public void SetDraggedRotation(PointerEvent e)
    {
        if (e.PressCamera is not { } camera) return;
        m_directionTo = (Vector2)camera.WorldToScreen(Transform.Position) - e.Position;
        m_directionFrom = m_directionTo + e.Delta;
        Transform.LocalRotation *= Turned(Vector2.SignedAngle(m_directionFrom, m_directionTo));
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (CSGuideManager.Instance.ShownGuideId == TurningGuide) CSGuideManager.Instance.FinishShown();
        if (Quaternion.Angle(m_startRotation, Transform.LocalRotation) <= m_limitAngle)
        {
            StartEnd();
            return;
        }
        var move = m_directionFrom - m_directionTo;
        m_endDelta = move.x + move.y > 0 ? SpinAngle : -SpinAngle;
        (_motion, m_deltaTime, m_deltaRotation) = (Motion.Spin, 0, Transform.LocalRotation);
        m_needRotate = true;
        m_startDrag?.Invoke();
    }

    /// <summary>Starts the final movement to the nearer of the two angles.</summary>
    public void StartEnd()
    {
        m_targetAngle = Angle is > Half / 2 and <= Full - Half / 2 ? Half : 0;
        (_motion, m_fadeTime, m_endRotation) = (Motion.Settle, 0, Transform.LocalRotation);
        SFXManager.Instance.Play2DSound(Sound);
    }

    protected override void OnFrame()
    {
        if (isShowGuide) Guide();
        if (_motion == Motion.Spin) Spin();
        if (_motion == Motion.Settle && Fade(m_endFadeTime) && m_needRotate) m_endDrag?.Invoke(m_targetAngle);
    }

    private void Guide()
    {
        Fade(m_showGuideTime);
        // Called before the wheel has stopped, so that the other half is visible while it rotates.
        if (m_fadeTime >= m_endFadeTime) m_endDrag?.Invoke(m_targetAngle);
    }

    private void Spin()
    {
        m_deltaTime += Clock.Delta;
        Turn(m_deltaRotation, m_deltaRotation * Turned(-m_endDelta), m_deltaTime, m_endDeltaTime, m_endDeltaType);
        if (m_deltaTime >= m_endDeltaTime) StartEnd();
    }

    /// <returns>True when it has stopped.</returns>
    private bool Fade(float seconds)
    {
        m_fadeTime += Clock.Delta;
        Turn(m_endRotation, Turned(m_targetAngle), m_fadeTime, seconds, m_endType);
        if (m_fadeTime >= seconds) _motion = Motion.None;
        return _motion == Motion.None;
    }

    private void Turn(Quaternion from, Quaternion to, float time, float seconds, Method curve) =>
        Transform.LocalRotation = time >= seconds ? to : Quaternion.Lerp(from, to, Sample(time / seconds, curve));

    private static Quaternion Turned(float degrees) => Quaternion.Euler(0, 0, degrees);
}
