namespace Mirad;

/// <summary>A wheel that a finger turns. Let go, it turns on to the next half and says which.</summary>
public sealed class RotateImage : Behaviour, IBeginDrag, IDrag, IEndDrag
{
    private const float Half = 180, SettleSeconds = 0.25f, GuideSeconds = 1;

    // A turn as small as this was a slip of the finger.
    private const float m_limitAngle = 3;

    private float _angle, _from, _to, _seconds, _time;
    private float _dragged;

    /// <summary>The wheel has begun to turn to its other half.</summary>
    [NotData] public Action? StartDrag { get; set; }

    /// <summary>It rests, at 0 or 180 degrees.</summary>
    [NotData] public Action<float>? EndDrag { get; set; }

    /// <summary>Puts it there at once.</summary>
    public void SetAngle(float angle)
    {
        _time = _seconds;
        Turn(angle);
    }

    /// <summary>Turns to the other half, to show that it can.</summary>
    public void PlayGuideAnim() => Settle(_angle < Half / 2 ? Half : 2 * Half, GuideSeconds);

    public void OnBeginDrag(PointerEvent e)
    {
        _time = _seconds;
        _dragged = 0;
    }

    public void OnDrag(PointerEvent e)
    {
        if (e.PressCamera is not { } camera) return;
        var middle = (Vector2)camera.WorldToScreen(Transform.Position);
        var turned = AngleOf(e.Position - middle) - AngleOf(e.Position - e.Delta - middle);
        turned = Numbers.Repeat(turned + Half, 2 * Half) - Half;
        _dragged += turned;
        Turn(_angle + turned);
    }

    public void OnEndDrag(PointerEvent e)
    {
        var begun = _angle - _dragged;
        if (MathF.Abs(_dragged) <= m_limitAngle)
        {
            Settle(begun, SettleSeconds);
            return;
        }
        StartDrag?.Invoke();
        Settle(begun + MathF.Sign(_dragged) * Half, SettleSeconds);
    }

    protected override void OnFrame()
    {
        if (_time >= _seconds) return;
        _time = MathF.Min(_time + Clock.Delta, _seconds);
        Turn(_from + (_to - _from) * MathF.Sin(_time / _seconds * MathF.PI / 2));
        if (_time < _seconds) return;
        Turn(Numbers.Repeat(MathF.Round(_to / Half) * Half, 2 * Half));
        EndDrag?.Invoke(_angle);
    }

    private void Settle(float to, float seconds) => (_from, _to, _seconds, _time) = (_angle, to, seconds, 0);

    private void Turn(float angle)
    {
        _angle = angle;
        Transform.LocalRotation = Quaternion.Euler(0, 0, angle);
    }

    private static float AngleOf(Vector2 direction) => MathF.Atan2(direction.y, direction.x) * Numbers.RadiansToDegrees;
}
