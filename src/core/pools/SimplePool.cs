namespace Common;

/// <summary>A shared object pool per type. Main thread only.</summary>
public sealed class SimplePool<T> where T : class, new()
{
    /// <summary>Creates an object; defaults to the parameterless constructor.</summary>
    public static Func<T?>? CreateInstance;

    /// <summary>Called for every object that is taken.</summary>
    public static Action<T?>? CtorFunc;

    /// <summary>Called for every object that is returned.</summary>
    public static Action<T>? DtorFunc;

    /// <summary>Called for every free object when the pool is swept.</summary>
    public static Action<T>? ReleaseFunc;

    public static Func<T, int>? ElementSizeFunc;

    private static readonly SimplePool<T> _sharedInstance = new();

    private readonly Mirad.FreeStack<T> m_stack = new();

    static SimplePool() => SimplePoolSweeper.Register(_sharedInstance.Sweep);

    public static SimplePool<T> sharedInstance => _sharedInstance;

    public T? Allocate()
    {
        if (!m_stack.TryPop(out var o)) o = Make();
        CtorFunc?.Invoke(o);
        return o;
    }

    public void Free(ref T? o)
    {
        if (o is null) return;
        if (m_stack.Contains(o))
            throw new InvalidOperationException($"This {typeof(T).Name} was already returned to its pool.");
        DtorFunc?.Invoke(o);
        m_stack.Push(o);
        o = null;
    }

    public void Sweep()
    {
        try
        {
            if (ReleaseFunc is { } release)
                foreach (var o in m_stack.Items) release(o);
        }
        finally
        {
            m_stack.TrimTo(0);
            m_stack.TrimExcess();
        }
    }

    public void TrimExcess() => m_stack.TrimExcess();

    public int GetTotalSize()
    {
        var total = 0;
        if (ElementSizeFunc is { } size)
            foreach (var o in m_stack.Items) total += size(o);
        return total;
    }

    public void Preload(int count)
    {
        m_stack.EnsureCapacity(count);
        for (var i = 0; i < count; i++)
            if (Make() is { } o) m_stack.Push(o);
    }

    private static T? Make() => CreateInstance is { } create ? create() : new T();
}
