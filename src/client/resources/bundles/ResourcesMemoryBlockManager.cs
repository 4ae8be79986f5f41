using System.Globalization;

namespace Mirad;

/// <summary>Keeps the large buffers that whole bundles pass through, and lets go of the free ones now and then. Any thread.</summary>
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
                // Files of growing size would otherwise leave a block each while the refresh is off.
                Unload();
                setArray.Add(block = new(size));
            }
            block.Usable = false;
            return block;
        }
    }

    /// <summary>Reads the rest of a stream, whose length is known, into a block.</summary>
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

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        if (!m_updateMemoryBlock || Clock.Time <= m_lastRefreshTime + m_intervalRefresh) return;
        m_lastRefreshTime = Clock.Time;
        ReleaseFreeBlocks();
    }

    /// <summary>Off, free blocks are kept however long they wait.</summary>
    public void EnablUpdateMemoryBlock(bool enable) => m_updateMemoryBlock = enable;

    /// <param name="limitSize">In bytes; below 0 there is none.</param>
    public void SetMaxMemeorySizeLimit(float limitSize) => m_maxLimitMemorySize = limitSize;

    /// <summary>Lets go of the free blocks when all together are over the limit.</summary>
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
