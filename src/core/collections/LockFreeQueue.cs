namespace Mirad;

/// <summary>A lock-free ring buffer for exactly one producer thread and one consumer thread.</summary>
public sealed class LockFreeQueue<T>(int count)
{
    private readonly T[] items = new T[count];

    // 64 bits, so that they never overflow. Only the consumer changes the head, only the producer the tail.
    private long head;
    private long tail;

    public LockFreeQueue() : this(64) { }

    public int Count => (int)(Volatile.Read(ref tail) - Volatile.Read(ref head));

    public bool IsEmpty() => Volatile.Read(ref head) == Volatile.Read(ref tail);

    /// <summary>Blocks while the buffer is full.</summary>
    public void Enqueue(T item)
    {
        while (IsFull()) Thread.Sleep(1);
        items[tail % items.Length] = item;
        Volatile.Write(ref tail, tail + 1);
    }

    /// <summary>The oldest item, or the default value if the queue is empty.</summary>
    public T? Dequeue()
    {
        if (Volatile.Read(ref tail) == head) return default;
        var item = items[head % items.Length];
        Volatile.Write(ref head, head + 1);
        return item;
    }

    /// <summary>Only while neither thread uses the queue.</summary>
    public void Clear() => head = tail = 0;

    private bool IsFull() => tail - Volatile.Read(ref head) >= items.Length;
}
