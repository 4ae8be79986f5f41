using Mirad.Maths;

namespace Math3d;

/// <summary>An axis-aligned bounding box.</summary>
public sealed class AABB(Vector3 min, Vector3 max)
{
    public const float defaultMaxValue = 99999f;

    private Vector3 m_min = min;
    private Vector3 m_max = max;

    public Vector3 min => m_min;
    public Vector3 max => m_max;

    public void Set(Vector3 min, Vector3 max) => (m_min, m_max) = (min, max);

    public Vector3 GetCenter() => (m_min + m_max) * 0.5f;

    /// <summary>Makes it empty, with min above max, so that the first added point defines it.</summary>
    public void Reset()
    {
        m_max = new(-defaultMaxValue, -defaultMaxValue, -defaultMaxValue);
        m_min = -m_max;
    }

    public bool IntersectsWithBox(AABB box) =>
        m_min.x <= box.m_max.x && m_max.x >= box.m_min.x
        && m_min.y <= box.m_max.y && m_max.y >= box.m_min.y
        && m_min.z <= box.m_max.z && m_max.z >= box.m_min.z;
}
