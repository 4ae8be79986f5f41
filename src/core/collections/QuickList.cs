namespace Mirad;

/// <summary>A list whose indexer only checks the capacity, with insertion at the front.</summary>
public sealed class QuickList<T>(int capacity)
{
    private const int MinGrowth = 32;

    private T[]? m_buffer = new T[capacity];
    private int m_size;

    public QuickList() : this(8) { }

    public int Count => m_size;

    public ref T this[int index] => ref (m_buffer ?? [])[index];

    public void Add(T item)
    {
        var buffer = EnsureSpace();
        buffer[m_size++] = item;
    }

    public void AddWithHead(T item)
    {
        var buffer = EnsureSpace();
        Array.Copy(buffer, 0, buffer, 1, m_size);
        buffer[0] = item;
        m_size++;
    }

    /// <summary>Removes and returns the last item; the default value if the list is empty.</summary>
    public T? Pop()
    {
        if (m_buffer is null || m_size == 0) return default;
        var item = m_buffer[--m_size];
        m_buffer[m_size] = default!;
        return item;
    }

    public void RemoveAt(int index)
    {
        if (m_buffer is null || index >= m_size) return;
        if (index < 0) throw new IndexOutOfRangeException($"There is no item {index}.");
        m_size--;
        Array.Copy(m_buffer, index + 1, m_buffer, index, m_size - index);
        m_buffer[m_size] = default!;
    }

    public void Remove(T item)
    {
        if (m_buffer is not null && Array.IndexOf(m_buffer, item, 0, m_size) is >= 0 and var index) RemoveAt(index);
    }

    /// <summary>Resets the count. The array keeps its size and its references.</summary>
    public void Clear() => m_size = 0;

    public void Release()
    {
        m_buffer = null;
        m_size = 0;
    }

    /// <summary>Trims the internal array to the count and returns it, not a copy; null if the list is empty.</summary>
    public T[]? ToArray()
    {
        if (m_size == 0)
            m_buffer = null;
        else if (m_size != m_buffer!.Length)
            Array.Resize(ref m_buffer, m_size);
        return m_buffer;
    }

    private T[] EnsureSpace() => m_buffer is null || m_size == m_buffer.Length ? AllocateMore() : m_buffer;

    private T[] AllocateMore()
    {
        Array.Resize(ref m_buffer, Math.Max((m_buffer?.Length ?? 0) * 2, MinGrowth));
        return m_buffer;
    }
}
