namespace Mirad;

/// <summary>A buffer for a whole file, rented from the <see cref="ResourcesMemoryBlockManager"/>. Disposing returns it.</summary>
public sealed class ResourcesMemoryBlock(uint size) : IDisposable
{
    private volatile bool m_usable = true;

    /// <summary>May be longer than requested.</summary>
    public byte[] Block { get; } = new byte[size];

    public uint Size => size;

    /// <summary>True if the block is free.</summary>
    public bool Usable { get => m_usable; internal set => m_usable = value; }

    public void Reset(bool resetdata)
    {
        if (resetdata) Array.Clear(Block);
        m_usable = true;
    }

    // Users only read what they wrote, so the buffer isn't cleared.
    public void Dispose() => Reset(false);
}
