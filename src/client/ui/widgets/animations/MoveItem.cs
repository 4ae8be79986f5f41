namespace Mirad;

/// <summary>Slides its object out to the side, and back.</summary>
public sealed class MoveItem : Behaviour
{
    public float moveLegth = 20;

    /// <summary>Seconds for the whole way.</summary>
    public float moveTime = 0.2f;

    private Vector3 originVec3;

    /// <summary>0 at home, 1 out.</summary>
    private float _place, _goal;

    public void TurnOn() => _goal = 1;

    public void TurnOff() => _goal = 0;

    public void setAimPosX(float posX) => Transform.LocalPosition = originVec3 with { x = posX };

    protected override void OnFirstFrame() => originVec3 = Transform.LocalPosition;

    protected override void OnFrame()
    {
        if (_place == _goal) return;
        var step = moveTime > 0 ? Clock.Delta / moveTime : 1;
        _place = Math.Clamp(_goal, _place - step, _place + step);
        setAimPosX(originVec3.x + moveLegth * _place);
    }
}
