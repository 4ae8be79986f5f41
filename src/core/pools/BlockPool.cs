using System.Numerics;

namespace Common;

/// <summary>A pool of byte arrays for messages, whose lengths are powers of two. Main thread only.</summary>
/// <remarks>Blocks aren't cleared and may be longer than requested.</remarks>
public sealed class BlockPool : IObjectPool
{
    public record struct Settings(int blockSize, int maxBlockNum, bool extendAble);

    private static readonly Dictionary<int, Settings> DefaultSettings = new Settings[]
    {
        new(4, 16, true), new(8, 64, true), new(16, 64, true), new(32, 64, true),
        new(64, 64, true), new(128, 32, true), new(256, 16, true),
    }.ToDictionary(settings => settings.blockSize);

    private readonly Dictionary<int, BlockAllocator> m_bPool = [];

    // One allocator per power of two, which avoids a look-up.
    private readonly BlockAllocator?[] _byExponent = new BlockAllocator?[32];

    private static readonly BlockPool m_sharedInstance = new();

    public static BlockPool sharedInstance => m_sharedInstance;

    public byte[]? Allocate(int size)
    {
        var key = AlignToBlock(size);
        return (Find(key) ?? Register(CreateAllocator(key))).Allocate();
    }

    /// <summary>Returns a block and clears the caller's reference; false if the pool has no blocks of this length.</summary>
    public bool Free(ref byte[]? p)
    {
        var block = p;
        p = null;
        return block is not null && Find(block.Length) is { } allocator && allocator.Free(block);
    }

    public BlockAllocator? TryGet(int size) => Find(AlignToBlock(size));

    public BlockAllocator AddPool(int size, int maxnum, bool extendAble = true)
    {
        var key = AlignToBlock(size);
        return Find(key) ?? Register(new BlockAllocator(key, maxnum, extendAble));
    }

    public int GetTotalSize() => m_bPool.Values.Sum(allocator => allocator.GetTotalSize());

    public void Sweep()
    {
        foreach (var allocator in m_bPool.Values) allocator.Sweep();
    }

    /// <summary>The length of the block for a request: a power of two from 4, or 0.</summary>
    public static int AlignToBlock(int size)
    {
        if ((uint)size > 1 << 30)
            throw new ArgumentOutOfRangeException(nameof(size), size, "A block has 0 to 1,073,741,824 bytes.");
        return size == 0 ? 0 : Math.Max(4, NextPowerOf2(size));
    }

    public static int NextPowerOf2(int value) => value <= 1 ? 1 : (int)BitOperations.RoundUpToPowerOf2((uint)value);

    public static void MemSet(byte[] array, byte value)
    {
        ArgumentNullException.ThrowIfNull(array);
        array.AsSpan().Fill(value);
    }

    private BlockAllocator? Find(int blockSize) =>
        BitOperations.IsPow2(blockSize) ? _byExponent[BitOperations.Log2((uint)blockSize)] : m_bPool.GetValueOrDefault(blockSize);

    private BlockAllocator Register(BlockAllocator allocator)
    {
        m_bPool.Add(allocator.blockSize, allocator);
        if (BitOperations.IsPow2(allocator.blockSize))
            _byExponent[BitOperations.Log2((uint)allocator.blockSize)] = allocator;
        return allocator;
    }

    private static BlockAllocator CreateAllocator(int blockSize) => DefaultSettings.TryGetValue(blockSize, out var settings)
        ? new(settings.blockSize, settings.maxBlockNum, settings.extendAble)
        : new(blockSize, 8, true);
}
