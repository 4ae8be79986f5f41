namespace Mirad.Engine;

/// <summary>
/// The draw order as two numbers: render queue, sorting order, sibling, then distance. Blended objects are sorted back to
/// front. Others are sorted front to back in steps of some metres, and by mesh within a step, so that equal meshes can be
/// instanced.
/// </summary>
internal readonly struct SortKey : IComparable<SortKey>
{
    private const float Step = 8;
    private readonly ulong _high;
    private readonly ulong _low;

    public SortKey(int queue, int order, int sibling, bool blends, float distance, int group, int index)
    {
        Index = index;
        _high = (ulong)(uint)queue << 32 | (uint)order ^ 0x80000000u;
        var last = blends
            ? ~BitConverter.SingleToUInt32Bits(MathF.Max(distance, 0))
            : (uint)(MathF.Min(MathF.Max(distance, 0) / Step, 255)) << 24 | (uint)group & 0xffffff;
        _low = (ulong)((uint)sibling ^ 0x80000000u) << 32 | last;
    }

    /// <summary>The index of the draw; equal keys keep the order in which they were added.</summary>
    public int Index { get; }

    public int CompareTo(SortKey other)
    {
        var result = _high.CompareTo(other._high);
        if (result == 0) result = _low.CompareTo(other._low);
        return result == 0 ? Index.CompareTo(other.Index) : result;
    }
}
