using System.Globalization;

namespace Mirad;

/// <summary>Pools the large buffers for whole bundles, and periodically releases the free ones. Thread-safe.</summary>
public sealed class ResourcesMemoryBlockManager
{
    private const float m_intervalRefresh = 30;

    private readonly List<ResourcesMemoryBlock> setArray = [];
    private float m_lastRefreshTime;
    private bool m_updateMemoryBlock = true;
    private float m_maxLimitMemorySize = -1;

    public static ResourcesMemoryBlockManager sharedInstance { get; } = new();

    public uint GetAllMemorySize
    {
        get
        {
            lock (setArray)
                return (uint)setArray.Sum(block => block.Size);
        }
    }

    public string GetAllMemorySizeStr => string.Create(CultureInfo.InvariantCulture, $"{GetAllMemorySize / 1024f / 1024f:0.000}MB");

    public ResourcesMemoryBlock GetUsableMemoryBlock(uint size)
    {
        lock (setArray)
        {
            var block = setArray.FindLast(block => block.Usable && block.Size >= size);
            if (block is null)
            {
                // Otherwise files of growing size would leave one block each while the refresh is off.
                Unload();
                setArray.Add(block = new(size));
            }
            block.Usable = false;
            return block;
        }
    }

    /// <summary>Reads the rest of a seekable stream into a block.</summary>
    public ResourcesMemoryBlock Read(Stream source, int length)
    {
        var block = GetUsableMemoryBlock((uint)length);
        try
        {
            source.ReadExactly(block.Block, 0, length);
            return block;
        }
        catch
        {
            block.Dispose();
            throw;
        }
    }

    /// <summary>Called once a frame.</summary>
    public void Update()
    {
        if (!m_updateMemoryBlock || Clock.Time <= m_lastRefreshTime + m_intervalRefresh) return;
        m_lastRefreshTime = Clock.Time;
        ReleaseFreeBlocks();
    }

    /// <summary>If false, free blocks are never released by time.</summary>
    public void EnablUpdateMemoryBlock(bool enable) => m_updateMemoryBlock = enable;

    /// <param name="limitSize">In bytes; negative for no limit.</param>
    public void SetMaxMemeorySizeLimit(float limitSize) => m_maxLimitMemorySize = limitSize;

    /// <summary>Releases the free blocks if all blocks together exceed the limit.</summary>
    public void Unload()
    {
        if (m_maxLimitMemorySize >= 0 && GetAllMemorySize > m_maxLimitMemorySize) ReleaseFreeBlocks();
    }

    private void ReleaseFreeBlocks()
    {
        lock (setArray)
            setArray.RemoveAll(static block => block.Usable);
    }
}
