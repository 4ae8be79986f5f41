using Common;

namespace Mirad;

/// <summary>A queue of loads, of which only the first one advances. A failed load calls back with nulls.</summary>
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

    /// <summary>The path of the current load; empty if there is none.</summary>
    public string CurActionInfo() => m_delegateLink.First?.Value.m_fileClasses.m_originPath ?? "";

    public void ClearAction() => m_delegateLink.Clear();

    /// <summary>Drops all loads and their callbacks, without calling them.</summary>
    public void Dispose()
    {
        foreach (var item in m_delegateLink) item.m_dicActionRets.Clear();
        ClearAction();
    }

    /// <summary>Drops the loads that haven't started, without calling back.</summary>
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

    /// <summary>Advances the first load by a step. At its end it calls back the first caller and queues the others. False without a load.</summary>
    public bool Update(float deltaTime) => Advance(static item => item.Step(), immediateCallbacks: 1);

    /// <summary>The same for loads of the interface, where all callers are called back at once.</summary>
    public bool UpdateUIDelegateAction(float deltaTime) => Advance(static item => item.StepUiLoad(), int.MaxValue);

    private bool Advance(Action<AsyncActionItem> step, int immediateCallbacks)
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
        // The step itself may have cleared the queue.
        if (item.m_finish && first.List is not null)
        {
            m_delegateLink.Remove(first);
            InvokeCallbacks(item, immediateCallbacks);
        }
        return true;
    }

    private static void InvokeCallbacks(AsyncActionItem item, int immediateCallbacks)
    {
        for (var i = 0; i < item.m_dicActionRets.Count; i++)
        {
            var answer = new UnlockedActionParams(item.m_dicActionRets[i], item.m_retObject, item.m_assetBundle);
            if (i < immediateCallbacks)
                answer.Call();
            else
                ResourcesManager.m_unLockedAction.Enqueue(answer);
        }
    }
}
