/*
 * Moves a dropped point along the "Drop" curve. StartDrop fits the curve and puts the point at the
 * monster's slot; Update then calls Fly until the end is reached, which clears m_isNeedDrop for
 * good.
 */
using Curves3D;
using VeRazov;

namespace Mirad;

// A collection point dropped by a monster flies from its body to its position, and grows on the way.
public sealed partial class Collection
{
    private const float m_dropTime = 1, StartHeight = 2, SmallestSize = 0.5f;

    private bool m_isNeedDrop = true;
    private float m_dropUpdateTime;
    private CurvesData? m_dropData;

    private bool IsFlying => m_isNeedDrop && m_dropData != null;

    /// <summary>Flies to the point's current position. Happens only once.</summary>
    private void StartDrop(ulong from)
    {
        if (!m_isNeedDrop || Scene.FindEntity(from) is not Character source || source.GetSlot("slot_hit") is not { } slot)
            return;
        if (CurvesPlayer.Instance.GetCurvesData("Drop") is not { curvesNodesInternal.Count: > 1 } curve) return;
        // Must read the point's position before SetPosition below moves it to the monster. The
        // raised start node changes the curve, so it is reparameterized afterwards.
        curve.ScaleCurve(source.position, position);
        curve.GetStartNode().Position = slot.Position.AddY(StartHeight);
        curve.ReparameterizeCurve();
        SetPosition(slot.Position, true);
        (m_dropData, m_dropUpdateTime) = (curve, 0);
    }

    public override void Update(float dt)
    {
        if (IsFlying) Fly(m_dropData!, dt);
        base.Update(dt);
    }

    private void Fly(CurvesData curve, float dt)
    {
        var flown = Math.Min(m_dropUpdateTime / m_dropTime, 1);
        SetPosition(curve.GetPositionInternal(flown), true);
        m_dropUpdateTime += curve.SpeedAt(flown) * dt;
        // The frame that places the point at the curve's end also ends the flight. LoadHandVFX
        // shows nothing during a flight, so it is called again here.
        m_isNeedDrop = flown < 1;
        if (!IsFlying) LoadHandVFX();
        // At 0.3 of the way the scale is 0.5, at 0.8 it is 0.8.
        SetBodyScale(0, Math.Max(SmallestSize, flown));
    }
}
