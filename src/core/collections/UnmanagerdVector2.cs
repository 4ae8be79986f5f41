using Mirad.Maths;

namespace Mirad;

/// <summary>Room for a fixed number of points. Those that find none are dropped.</summary>
public sealed class UnmanagerdVector2
{
    private UnmanagedArray<Vector2>? m_point;
    private int m_index;

    /// <summary>Makes new room. Points go on at the place that was reached before.</summary>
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
