namespace Common.Collections.Generic;

/// <summary>A bit array over integers that the caller provides. Positions beyond them are never set.</summary>
internal readonly ref struct BitHelper(Span<int> words)
{
    private const int IntSize = 32;
    private const int MarkedBitFlag = 1;

    private readonly Span<int> m_array = words;

    public static int ToIntArrayLength(int n) => n > 0 ? (n - 1) / IntSize + 1 : 0;

    public void MarkBit(int p)
    {
        if (p / IntSize < m_array.Length) m_array[p / IntSize] |= MarkedBitFlag << (p % IntSize);
    }

    public bool IsMarked(int p) => p / IntSize < m_array.Length && (m_array[p / IntSize] & (MarkedBitFlag << (p % IntSize))) != 0;
}
