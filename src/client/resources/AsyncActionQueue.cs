using Common;

namespace Mirad;

/// <summary>Loads that wait for each other. Only the first one advances. One that fails answers with nothing.</summary>
public sealed class AsyncActionQueue(ulong channel)
{
    private readonly LinkedList<AsyncActionItem> m_delegateLink = new();

    public ulong m_channel { get; } = channel;

    public int Count => m_delegateLink.Count;

    public void Add(AsyncActionItem? item)
    {
        if (item is null)
            ULogFile.sharedInstance.LogEx(LogFile.RunningLog, "Insert async load resource action failed.");
        else
            m_delegateLink.AddLast(item);
    }

    /// <summary>The load that takes its turn now; empty when there is none.</summary>
    public string CurActionInfo() => m_delegateLink.First?.Value.m_fileClasses.m_originPath ?? "";

    public void ClearAction() => m_delegateLink.Clear();

    /// <summary>Drops everything. Nobody is called back, and nobody who waited is kept alive.</summary>
    public void Dispose()
    {
        foreach (var item in m_delegateLink) item.m_dicActionRets.Clear();
        ClearAction();
    }

    /// <summary>Drops what has not begun. Nobody is called back.</summary>
    public void Sweep()
    {
        for (var node = m_delegateLink.First; node is not null;)
        {
            var next = node.Next;
            if (node.Value.m_canSweep) m_delegateLink.Remove(node);
            node = next;
        }
    }

    public bool IsLoading(string fullPath, out AsyncActionItem? item)
    {
        var node = m_delegateLink.First;
        while (node is not null && !node.Value.IsLoading(fullPath)) node = node.Next;
        item = node?.Value;
        return item is not null;
    }

    /// <summary>Lets the first load take a step. When it ends, its first caller is answered and the others get in line. False without a
    /// load.</summary>
    public bool Update(float deltaTime) => Advance(static item => item.Step(), answersAtOnce: 1);

    /// <summary>The same for the interface, where everybody is answered at once.</summary>
    public bool UpdateUIDelegateAction(float deltaTime) => Advance(static item => item.StepUiLoad(), int.MaxValue);

    private bool Advance(Action<AsyncActionItem> step, int answersAtOnce)
    {
        if (m_delegateLink.First is not { Value: var item } first) return false;
        item.m_canSweep = false;
        try
        {
            if (!item.m_finish) step(item);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            item.Finish();
        }
        // The step itself may have emptied the queue.
        if (item.m_finish && first.List is not null)
        {
            m_delegateLink.Remove(first);
            InvokeCallbacks(item, answersAtOnce);
        }
        return true;
    }

    private static void InvokeCallbacks(AsyncActionItem item, int atOnce)
    {
        for (var i = 0; i < item.m_dicActionRets.Count; i++)
        {
            var answer = new UnlockedActionParams(item.m_dicActionRets[i], item.m_retObject, item.m_assetBundle);
            if (i < atOnce)
                answer.Call();
            else
                ResourcesManager.m_unLockedAction.Enqueue(answer);
        }
    }
}
