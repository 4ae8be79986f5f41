/*
 * Turns the ring, frame by frame, in OnLateFrame. A drag changes the angle directly, and its end
 * starts inertia, which decays until Settle pulls the ring to an open career. A tap goes through
 * BeginTurn, which sets needrotate, and Turn then works it off. Both ways end on an exact multiple
 * of perRange and highlight the career there. The current angle lives in the Transform: SetRotate
 * writes it and Angle reads it back.
 */
namespace Mirad;

// Rotation by dragging, with inertia and snapping to a slot, or by tapping a slot.
public sealed partial class RotateSelf : IBeginDrag, IDrag, IEndDrag
{
    private const float DegreesPerUnit = 0.5f, DegreesPerSecond = 180;
    private const float FreeTurnStart = 0.3f, FreeTurnEnd = 0.2f, Settling = 0.1f, needTime = 0.03f;
    private const float SnapTolerance = 0.5f, SettleShare = 0.3f;

    private readonly Vector3[] tempcorners = new Vector3[4];
    private bool m_Dragging;

    // The inertia after a drag, in degrees per frame, and the time since it started to decrease.
    private float powerWithdelta, runtime;

    // The rotation to a slot, in degrees.
    private float toTarget, needrotate, rotated;
    private int toTargetIndex;

    // While the selected icon grows, taps are ignored.
    private bool selecting;
    private float selectRunTime;

    private float Angle => Numbers.Repeat(Transform.LocalEulerAngles.z, 360);

    /// <summary>
    /// Adding half a slot before cutting off gives the nearest step: 340 degrees gives 358 / 36, so
    /// 9, while 350 gives 368 / 36, so 10, which the remainder turns into 0.
    /// </summary>
    private int Step => (int)((Angle + perRange / 2) / perRange) % Slots;

    private bool AcceptsDrag => dragAble && IsActiveAndEnabled;

    public void OnBeginDrag(PointerEvent e)
    {
        if (!AcceptsDrag) return;
        m_Dragging = true;
        onBeginDragLuaCall?.Tell();
    }

    public void OnDrag(PointerEvent e)
    {
        // Dividing by the canvas scale turns pixels into canvas units: 100 pixels at scale 2 are
        // 50 units, or 25 degrees.
        if (AcceptsDrag) UpdateSelf(e.Delta.y / (Canvas.Above(Transform)?.ScaleFactor ?? 1) * DegreesPerUnit);
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (!dragAble) return;
        (powerWithdelta, m_Dragging) = (FreeTurnStart, false);
        onEndDragLuaCall?.Tell();
    }

    /// <summary>Rotates the ring by this angle in degrees.</summary>
    public void UpdateSelf(float y) => SetRotate(Angle + y);

    /// <summary>Sets the ring's angle. The icons stay upright, and are larger on the right side.</summary>
    public void SetRotate(float so)
    {
        Transform.LocalEulerAngles = new(0, 0, so);
        foreach (var slot in childs)
        {
            slot.LocalEulerAngles = new(0, 0, -so);
            slot.GetWorldCorners(tempcorners);
            // These corners are opposite, so their average is the slot's centre. With x_min 0,
            // x_max 2 and a bigSize of 1.5, a centre at 1 gives scale 1.25.
            var middle = (tempcorners[0].x + tempcorners[2].x) / 2;
            slot.LocalScale = middle <= x_min ? Vector3.One : Vector3.Lerp(Vector3.One, bigSize, Numbers.Clamp01((middle - x_min) / (x_max - x_min)));
        }
    }

    protected override void OnLateFrame()
    {
        if (selecting) WaitForIcon();
        else if (m_Dragging) runtime = 0;
        else
        {
            if (needrotate != 0) Turn();
            if (powerWithdelta > FreeTurnEnd) ApplyInertia();
            else if (powerWithdelta > 0) Settle();
        }
    }

    private void WaitForIcon()
    {
        // Time counts at half speed here, so a duration of 0.4 blocks taps for 0.8 seconds.
        selectRunTime += Clock.Delta / 2;
        if (selectRunTime >= careerInfoList[pointPos2career[toTargetIndex]].tweensc.duration)
            (selecting, selectRunTime) = (false, 0);
    }

    private void BeginTurn(int slot)
    {
        var steps = point2rotate[slot] - Step;
        // More than half a turn is replaced by the other direction: from step 0 to slot 1, whose
        // step is 9, the 9 becomes -1, or -36 degrees.
        if (Math.Abs(steps) > HalfTurn) steps -= Math.Sign(steps) * Slots;
        (toTarget, needrotate, rotated, toTargetIndex) = (point2rotate[slot] * perRange, steps * perRange, 0, slot);
    }

    private void Turn()
    {
        var step = MathF.CopySign(DegreesPerSecond * Clock.Delta, needrotate);
        rotated += step;
        UpdateSelf(step);
        if (Math.Abs(rotated) < Math.Abs(needrotate)) return;

        (needrotate, powerWithdelta) = (0, 0);
        // The last frame can overshoot, and the turn was counted from the nearest step rather than
        // the real angle, so the exact target is set.
        SetRotate(toTarget);
        var career = pointPos2career[toTargetIndex];
        if (!callcb) Report(career);
        // WaitForIcon looks the career up in the table, so the wait may start only if Highlight
        // found it.
        selecting = Highlight(career);
    }

    private void ApplyInertia()
    {
        runtime += Clock.Delta;
        // At 60 frames per second, 0.3 falls to about 0.13 in one frame, below FreeTurnEnd, and
        // Settle takes over. A frame of 0.03 seconds or longer gives 0, so Settling is stored to
        // let Settle run.
        powerWithdelta = Numbers.Lerp(powerWithdelta, 0, Numbers.Clamp01(runtime / needTime));
        if (powerWithdelta != 0) UpdateSelf(powerWithdelta);
        else powerWithdelta = Settling;
    }

    private void Settle()
    {
        var offset = OffsetToNearestOpenCareer();
        if (Math.Abs(offset) > SnapTolerance)
        {
            // Covers 30 percent of the rest per frame: 10 degrees leave 7, then 4.9, until 0.5 or
            // less remains.
            UpdateSelf(offset * SettleShare);
            return;
        }
        var step = Step;
        powerWithdelta = 0;
        SetRotate(step * perRange);
        Report(CareerAt(step));
        UnSelectAll();
        Highlight(CareerAt(step));
    }

    // Does not wrap around at 0 degrees: a ring at 350 degrees rotates back to 324.
    private float OffsetToNearestOpenCareer()
    {
        float? nearest = null;
        for (var step = 0; step < Slots; step++)
        {
            if (careerInfoList.GetValueOrDefault(CareerAt(step)) is not { clickRotate: true, isOpen: true }) continue;
            var offset = step * perRange - Angle;
            if (nearest is not { } best || Math.Abs(offset) < Math.Abs(best)) nearest = offset;
        }
        // With no open career, the 0 makes Settle stop at the nearest step.
        return nearest ?? 0;
    }

    /// <summary>False if the table lacks the career.</summary>
    private bool Highlight(int career)
    {
        if (!careerInfoList.TryGetValue(career, out var info)) return false;
        info.Select();
        info.Small2Big();
        return true;
    }
}
