namespace Mirad;

/// <summary>Loads that wait for each other. Only the first one advances.</summary>
public sealed class AsyncActionQueue(ulong channel)
{
    private readonly LinkedList<AsyncActionItem> m_delegateLink = new();

    public ulong Channel => channel;

    public int Count => m_delegateLink.Count;

    internal void Add(AsyncActionItem item) => m_delegateLink.AddLast(item);

    /// <summary>The load that takes its turn now; empty when there is none.</summary>
    public string CurActionInfo() => m_delegateLink.First?.Value.FileClasses.m_originPath ?? "";

    /// <summary>Drops everything. Nobody is called back.</summary>
    public void Dispose() => m_delegateLink.Clear();

    /// <summary>Drops what has not begun. Nobody is called back.</summary>
    public void Sweep()
    {
        for (var node = m_delegateLink.First; node is not null;)
        {
            var next = node.Next;
            if (node.Value.CanSweep)
                m_delegateLink.Remove(node);
            node = next;
        }
    }

    public AsyncActionItem? Find(string fullPath)
    {
        foreach (var item in m_delegateLink)
            if (item.IsLoading(fullPath))
                return item;
        return null;
    }

    /// <summary>Lets the first load take a step, and gives it back when it is over.</summary>
    internal AsyncActionItem? Step()
    {
        if (m_delegateLink.First is not { } first || !first.Value.Step())
            return null;
        // The step itself may have emptied the queue.
        if (first.List is not null)
            m_delegateLink.Remove(first);
        return first.Value;
    }
}
