/*
 * Slides the object's local x between its place on the first frame and an offset from it. TurnOn
 * and TurnOff only choose the goal; OnFrame approaches it from the current x, so a reversal midway
 * doesn't jump.
 */
namespace Mirad;

/// <summary>Moves its object to the side and back.</summary>
public sealed class MoveItem : Behaviour
{
    public float moveLegth = 20;

    /// <summary>The duration in seconds.</summary>
    public float moveTime = 0.2f;

    private Vector3 originVec3;

    private float curPosX;
    private bool bPlayOnAnim, bPlayOffAnim;

    private float originPosX => originVec3.x;
    private float aimPosX => originPosX + moveLegth;
    /// <summary>
    /// The absolute value keeps the step positive for a negative length, as the clamp in OnFrame
    /// needs its bounds in order.
    /// </summary>
    private float moveSpeed => moveTime > 0 ? MathF.Abs(moveLegth) / moveTime : float.MaxValue;

    public void TurnOn() => (bPlayOnAnim, bPlayOffAnim) = (true, false);
    public void TurnOff() => (bPlayOnAnim, bPlayOffAnim) = (false, true);

    public void setAimPosX(float posX) => Transform.LocalPosition = originVec3 with { x = posX };

    protected override void OnFirstFrame() => (originVec3, curPosX) = (Transform.LocalPosition, Transform.LocalPosition.x);

    protected override void OnFrame()
    {
        if (!bPlayOnAnim && !bPlayOffAnim) return;
        var (goal, step) = (bPlayOnAnim ? aimPosX : originPosX, moveSpeed * Clock.Delta);
        // Lands exactly on the goal, which the comparison below relies on: with goal 20 and step
        // 3, 15 becomes 18, then 20.
        curPosX = Math.Clamp(goal, curPosX - step, curPosX + step);
        setAimPosX(curPosX);
        if (curPosX == goal) bPlayOnAnim = bPlayOffAnim = false;
    }
}
