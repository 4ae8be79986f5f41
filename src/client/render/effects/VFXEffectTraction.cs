using ZuzOzidi;

namespace Mirad;

/// <summary>A line that grows between two objects: a chain that holds its victim, or a beam that passes through it.</summary>
public sealed class VFXEffectTraction : VFXffect
{
    /// <summary>Length of the template's line along its y axis, in metres.</summary>
    public const float lengthScaleRatio = 11;

    /// <summary>Metres a second.</summary>
    public float speed = 20;

    // Within this distance the end of a chain snaps to its target.
    private const float Reach = 0.5f;

    private Transform? m_tractionLine, m_fromTarget, m_ToTarget;
    private TractionType m_type;
    private float m_maxLineLength;
    private Vector3 m_dir;

    public enum TractionType { None = 0, Penetrate = 1, Unpenetrate = 2 }

    public float Length { get; set; }

    public void SetTractionType(TractionType type) => m_type = type;

    public void SetMaxLineLength(float length) => m_maxLineLength = length;

    public void SetDirection(Vector3 dir) => m_dir = dir;

    /// <summary>To be called after setting the type. A chain runs from the hand to the hit slot of the target.</summary>
    public void SetTarget(Transform from, Transform to)
    {
        if (m_type == TractionType.Penetrate) (m_fromTarget, m_ToTarget) = (from, to);
        if (m_type == TractionType.Unpenetrate)
            (m_fromTarget, m_ToTarget) = (SlotTool.GetSlotTransform(from, "p_m_handr"), SlotTool.GetSlotTransform(to, "slot_hit"));
    }

    public void ReleaseTarget() => m_fromTarget = m_ToTarget = null;

    public void ReSetTractionLength() => Stretch(0);

    /// <summary>The line is the template's child "Line".</summary>
    protected override void OnCreate(bool useVFXHighQuality)
    {
        base.OnCreate(useVFXHighQuality);
        m_tractionLine = transform.GetChildByName("Line");
        ReSetTractionLength();
    }

    public override void Tick(double time)
    {
        if (IsNewStep(time)) Update();
        base.Tick(time);
    }

    public void Update()
    {
        if (m_fromTarget == null || m_ToTarget == null || transform == null || m_type == TractionType.None) return;
        SetDirection(m_ToTarget.Position - m_fromTarget.Position);
        transform.Rotation = Quaternion.Look(m_dir);
        float grown = Length + speed * Clock.Delta, distance = m_dir.Length;
        if (m_type == TractionType.Unpenetrate) Length = Length < distance - Reach ? Math.Min(grown, distance) : distance;
        else if (Length <= m_maxLineLength) Length = grown;
        Stretch(Length);
    }

    private void Stretch(float metres)
    {
        if (m_tractionLine != null) m_tractionLine.LocalScale = new(1, metres / lengthScaleRatio, 1);
    }
}
