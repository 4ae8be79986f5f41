using Mirad.Engine;

namespace Mirad;

/// <summary>An object pool; the object released last is reused first. Not thread-safe.</summary>
public sealed class ObjectPool<T>(Action<T>? actionOnGet = null, Action<T>? actionOnRelease = null) where T : class, new()
{
    private readonly FreeStack<T> m_stack = new();
    private readonly Action<T>? m_actionOnGet = actionOnGet;
    private readonly Action<T>? m_actionOnRelease = actionOnRelease;

    /// <summary>The number of objects that this pool has created.</summary>
    public int countAll { get; private set; }

    public int countInactive => m_stack.Count;

    public int countActive => countAll - countInactive;

    public T Get()
    {
        if (!m_stack.TryPop(out var element))
        {
            element = new T();
            countAll++;
        }
        m_actionOnGet?.Invoke(element);
        return element;
    }

    public void Release(T element, bool clear = true)
    {
        // If it was in the stack twice, two users would later share it.
        if (m_stack.Contains(element))
        {
            Log.Error("Internal error. Trying to destroy object that is already released to pool.");
            return;
        }
        if (clear) m_actionOnRelease?.Invoke(element);
        m_stack.Push(element);
    }
}
