using Mirad.Maths;

namespace Mirad;

/// <summary>A list of points with a fixed capacity. Points beyond it are dropped.</summary>
public sealed class UnmanagerdVector2
{
    private UnmanagedArray<Vector2>? m_point;
    private int m_index;

    /// <summary>Allocates a new array. The write position is not reset.</summary>
    public void InitList(int count)
    {
        m_point?.Dispose();
        m_point = new(count);
    }

    public void AddPoint(Vector2 pos)
    {
        if (m_index < m_point?.Count) m_point[m_index++] = pos;
    }
}
