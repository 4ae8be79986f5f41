/*
 * Slides the blocker's effect after a change of state; the blocked ground doesn't move with it.
 * StateChange puts the effect at the beginning of its way and sets the delay. OnUpdate first
 * counts the delay down, then calls Slide with the elapsed part of the move time. Opening runs
 * from the start position to the target, closing runs back.
 */
using Common;
using Mirad;
using ZuzOzidi;

namespace MapElement;

/// <summary>A gate or a bridge, whose effect also slides from one position to another.</summary>
public sealed class DynamicMoveBlocker : DynamicBlocker
{
    public Vector3 m_targetOffset, m_targetRotation, m_targetScale = Vector3.One;
    public float m_delayActiveTime, m_activeMoveTime, m_delayDeactiveTime, m_deactiveMoveTime;

    private float m_curMoveTime, m_curDelayTime;

    protected override void StateChange(State preState, State curState)
    {
        // Must come first: it sets m_state, by which Moving picks the effect, and shows that
        // effect, which IsShown checks below.
        base.StateChange(preState, curState);
        m_curMoveTime = 0;
        if (curState == State.Inactive || !IsShown(Moving)) return;
        m_curDelayTime = curState == State.Enabled ? m_delayActiveTime : m_delayDeactiveTime;
        Slide(curState == State.Enabled ? 0 : 1);
        KivoUtils.SetLayer(Moving!.transform!, LayerUtils.OnTerrainObjs, recursive: true);
    }

    private VFXBase? Moving => m_state == State.Enabled ? m_vfxOpen : m_vfxClose;

    protected override void OnUpdate(float dt)
    {
        base.OnUpdate(dt);
        if (m_state == State.Inactive) return;
        if (m_curDelayTime > 0)
        {
            m_curDelayTime -= dt;
            return;
        }
        var whole = m_state == State.Enabled ? m_activeMoveTime : m_deactiveMoveTime;
        // A move time of zero ends here, before the division.
        if (Moving == null || m_curMoveTime >= whole) return;
        m_curMoveTime += dt;
        // After 0.5 of 2 seconds this is 0.25, so an opening effect is at 0.25 and a closing one
        // at 0.75.
        var done = MathF.Min(1, m_curMoveTime / whole);
        if (IsShown(Moving)) Slide(m_state == State.Enabled ? done : 1 - done);
    }

    /// <param name="t">0 at the start position, 1 at the target.</param>
    private void Slide(float t) => Place(Moving!.transform!, Transform.Position + Vector3.Lerp(m_offset, m_targetOffset, t),
        Quaternion.Lerp(Quaternion.Euler(m_rotation), Quaternion.Euler(m_targetRotation), t), Vector3.Lerp(m_scale, m_targetScale, t));
}
