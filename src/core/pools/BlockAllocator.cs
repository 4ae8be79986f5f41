namespace Common;

/// <summary>The free blocks of one size.</summary>
public sealed class BlockAllocator
{
    public const int DefaultMaxBlockNum = 100;

    private readonly Mirad.FreeStack<byte[]> m_freeBlocks = new();
    private readonly int m_blockSize;
    private readonly int m_initMaxBlockNum;
    private readonly bool m_extendAble;
    private int m_maxBlockNum;

    public BlockAllocator(int blockSize, int maxBlock, bool extendAble)
    {
        if (maxBlock < 1) maxBlock = DefaultMaxBlockNum;
        m_freeBlocks.EnsureCapacity(maxBlock);
        m_maxBlockNum = m_initMaxBlockNum = maxBlock;
        m_blockSize = blockSize;
        m_extendAble = extendAble;
        for (var i = 0; i < maxBlock; i++) m_freeBlocks.Push(new byte[blockSize]);
    }

    /// <summary>Overrides what <see cref="Sweep"/> does.</summary>
    public Action? sweeper { get; set; }

    public int blockSize => m_blockSize;

    public int allocatedCount => m_maxBlockNum - freeCount;

    public int freeCount => m_freeBlocks.Count;

    /// <summary>Null if no block is free and the limit is reached.</summary>
    public byte[]? Allocate()
    {
        if (m_freeBlocks.TryPop(out var block)) return block;
        if (!m_extendAble) return null;
        m_maxBlockNum = m_freeBlocks.Capacity;
        return new byte[m_blockSize];
    }

    public bool Free(byte[] p)
    {
        if (p.Length != m_blockSize) return false;
        // If it was in the list twice, two users would later share it.
        if (!m_freeBlocks.Push(p))
            throw new InvalidOperationException($"This block of {m_blockSize} bytes was already returned to its pool.");
        return true;
    }

    /// <summary>Reduces the free blocks to the initial number.</summary>
    public void TrimExcess()
    {
        if (freeCount <= m_initMaxBlockNum) return;
        m_freeBlocks.TrimTo(m_initMaxBlockNum);
        m_freeBlocks.TrimExcess();
    }

    public void Sweep()
    {
        if (sweeper is { } sweep)
            sweep();
        else
            TrimExcess();
    }

    public void Clear() => m_freeBlocks.TrimTo(0);

    public void DeepClear()
    {
        Clear();
        m_freeBlocks.TrimExcess();
    }

    public int GetTotalSize() => m_freeBlocks.Capacity * m_blockSize;
}
