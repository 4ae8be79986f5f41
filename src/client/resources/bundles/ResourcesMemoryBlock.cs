namespace Mirad;

/// <summary>Room for a whole file, lent by the <see cref="ResourcesMemoryBlockManager"/>. Disposing gives it back.</summary>
public sealed class ResourcesMemoryBlock(uint size) : IDisposable
{
    private volatile bool m_usable = true;

    /// <summary>May be longer than what was asked for.</summary>
    public byte[] Block { get; } = new byte[size];

    public uint Size => size;

    /// <summary>Nobody has it now.</summary>
    public bool Usable { get => m_usable; internal set => m_usable = value; }

    public void Reset(bool resetdata)
    {
        if (resetdata) Array.Clear(Block);
        m_usable = true;
    }

    // Borrowers read only what they wrote, so nothing has to be cleared.
    public void Dispose() => Reset(false);
}
