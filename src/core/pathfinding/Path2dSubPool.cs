/*
 * Keeps returned lists of one capacity on a stack for reuse. The constructor fills the stack,
 * Allocate pops from it, and Free clears a list and pushes it back.
 */
using Mirad;
using Mirad.Maths;

namespace ZuzOzidi;

/// <summary>The free lists of one capacity.</summary>
public sealed class Path2dSubPool
{
    public const int DefaultMaxPathLenNum = 10;

    private const int PointSize = 2 * sizeof(float);

    private readonly FreeStack<List<Vector2>> m_freeBlocks = new();
    private readonly int m_pathLength;
    private readonly int m_initMaxPathNum;
    private readonly bool m_extendAble;
    private int m_maxPathNum;

    public Path2dSubPool(int pathLength, int maxNum, bool extendAble)
    {
        // A length below 1 is replaced by the default.
        m_pathLength = pathLength < 1 ? DefaultMaxPathLenNum : pathLength;
        m_extendAble = extendAble;
        m_maxPathNum = m_initMaxPathNum = maxNum;
        m_freeBlocks.EnsureCapacity(maxNum);
        for (var i = 0; i < maxNum; i++) m_freeBlocks.Push(new(m_pathLength));
    }

    /// <summary>Overrides what <see cref="Sweep"/> does.</summary>
    public Action? sweeper { get; set; }

    public int allocatedCount => m_maxPathNum - freeCount;

    public int freeCount => m_freeBlocks.Count;

    public List<Vector2>? Allocate()
    {
        if (m_freeBlocks.TryPop(out var list)) return list;
        // A fixed pool answers null once it is empty. An extendable one creates a list, which
        // joins the stack when it is returned.
        if (!m_extendAble) return null;
        m_maxPathNum = m_freeBlocks.Capacity;
        return new(m_pathLength);
    }

    public void Free(List<Vector2> list)
    {
        // A list that has grown would break the rule of one capacity per pool, so it isn't kept.
        if (list.Capacity != m_pathLength) return;
        // A refused push counts as a double return, which could hand one list to two users.
        if (!m_freeBlocks.Push(list)) throw new InvalidOperationException("This path was already returned to its pool.");
        list.Clear();
    }

    public void Sweep()
    {
        if (sweeper is { } sweep)
            sweep();
        else
            TrimExcess();
    }

    public void TrimExcess()
    {
        // Only free lists beyond the initial number are dropped: with 64 at first and 70 free, 6
        // go.
        if (freeCount <= m_initMaxPathNum) return;
        m_freeBlocks.TrimTo(m_initMaxPathNum);
        m_freeBlocks.TrimExcess();
    }

    /// <summary>
    /// Lists in use aren't affected and can still be returned.
    /// </summary>
    public void Clear() => m_freeBlocks.TrimTo(0);

    public void DeepClear()
    {
        Clear();
        m_freeBlocks.TrimExcess();
    }

    /// <summary>
    /// In bytes, by the stack's capacity: 64 slots for 4 points give 64 × 4 × 8 = 2048.
    /// </summary>
    public int GetTotalSize() => m_freeBlocks.Capacity * m_pathLength * PointSize;
}
