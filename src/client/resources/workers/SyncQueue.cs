/*
 * Wraps a plain queue so that several threads can share it, taking one private lock around every
 * access to the queue. Each call is atomic by itself, but a series of calls is not, so a caller
 * that needs two steps to agree must hold a lock of its own, as DataPool does.
 */
using System.Collections;

namespace Mirad;

/// <summary>A thread-safe queue. Returns null if it is empty.</summary>
public sealed class SyncQueue<T> : IReadOnlyCollection<T> where T : class
{
    private readonly Lock _obj = new();
    private readonly Queue<T> _queue = new();

    public int Count
    {
        get
        {
            lock (_obj)
                return _queue.Count;
        }
    }

    public void Enqueue(T item)
    {
        lock (_obj)
            _queue.Enqueue(item);
    }

    public T? Peek()
    {
        lock (_obj)
            return _queue.TryPeek(out var item) ? item : null;
    }

    /// <summary>
    /// Tests and removes in one step, so two workers can't both take the last item.
    /// </summary>
    public T? Dequeue()
    {
        lock (_obj)
            return _queue.TryDequeue(out var item) ? item : null;
    }

    public bool Contains(T item)
    {
        lock (_obj)
            return _queue.Contains(item);
    }

    public T[] ToArray()
    {
        lock (_obj)
            return [.. _queue];
    }

    /// <summary>
    /// Copies from a snapshot, outside the lock; too short an array throws.
    /// </summary>
    public void CopyTo(T[] array, int index) => ToArray().CopyTo(array, index);

    public void Clear()
    {
        lock (_obj)
            _queue.Clear();
    }

    /// <summary>Enumerates a snapshot of the items.</summary>
    public IEnumerator<T> GetEnumerator() => ToArray().AsEnumerable().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
