using System.Collections.Concurrent;

namespace Common.BitMsger;

/// <summary>Owns a fixed number of messages. Delivers posted ones in its tick, in their order, after their delay.</summary>
public class MessageDaemon : MessagePublisher
{
    private static readonly ConcurrentDictionary<Type, int> s_typeIds = new();

    private readonly Type m_msgType;

    // Entries are only moved between lists, so messages allocate nothing.
    private readonly LinkedList<MessageProxy> m_pool = new();
    private readonly LinkedList<MessageProxy> m_msgInfoPool = new();
    private readonly LinkedList<MessageProxy> m_cachedMsgInfoPool = new();
    private LinkedListNode<MessageProxy>? _delivered;
    private bool _ticking;
    private int _clearings;

    /// <param name="msgType">A <see cref="BaseMessage"/> with a parameterless constructor.</param>
    public MessageDaemon(int poolSize, Type msgType)
    {
        m_msgType = msgType;
        for (var i = 0; i < poolSize; i++)
            m_pool.AddLast(new MessageProxy((BaseMessage)Activator.CreateInstance(msgType)!));
    }

    public override int GetMessageTypeId() => s_typeIds.GetOrAdd(m_msgType, _ => s_typeIds.Count + 1);

    public override BaseMessage? PostMessage(float delayTime = 0f)
    {
        if (m_needReset && !_ticking) DropPending();
        if (TakeFree() is not { } node) return null;
        node.Value.delay = delayTime;
        node.Value.clearings = _clearings;
        (m_msgPoolLock ? m_cachedMsgInfoPool : m_msgInfoPool).AddLast(node);
        return node.Value.msg;
    }

    public override void ClearMsgPool()
    {
        base.ClearMsgPool();
        _clearings++;
    }

    public override void Tick(float elapsedTime)
    {
        // Called by a handler: the running tick already delivers everything that is due.
        if (_ticking) return;
        _ticking = true;
        m_discard = false;
        try
        {
            m_msgPoolLock = true;
            DeliverDue(m_msgInfoPool, elapsedTime, false);
            m_msgPoolLock = false;
            if (!m_needReset) DeliverDue(m_cachedMsgInfoPool, elapsedTime, true);
        }
        finally
        {
            m_msgPoolLock = _ticking = false;
        }
        if (m_needReset) DropPending();
    }

    public override void Flush()
    {
        if (_ticking)
        {
            // The running tick delivers them.
            foreach (var pending in m_msgInfoPool) pending.Reset();
            return;
        }
        m_msgPoolLock = true;
        try
        {
            while (m_msgInfoPool.First is { } node)
            {
                m_msgInfoPool.Remove(node);
                Call(node.Value.msg);
                ReturnToPool(node);
            }
        }
        finally
        {
            m_msgPoolLock = false;
        }
    }

    /// <summary>Does such a message wait to be delivered?</summary>
    public bool IsPending(Predicate<BaseMessage> isMeant) =>
        m_msgInfoPool.Concat(m_cachedMsgInfoPool).Any(pending => isMeant(pending.msg));

    /// <summary>Removes all pending messages for which the function returns false.</summary>
    public void Erase(Func<BaseMessage, bool> func)
    {
        for (var node = m_msgInfoPool.First; node is not null;)
        {
            var next = node.Next;
            if (node != _delivered && !func(node.Value.msg))
            {
                m_msgInfoPool.Remove(node);
                ReturnToPool(node);
            }
            node = next;
        }
    }

    /// <summary>Takes a free message from the pool without posting it.</summary>
    protected MessageProxy? AllocMsg() => TakeFree()?.Value;

    protected void FreeMsg(MessageProxy? msgInfo)
    {
        if (msgInfo is not null) ReturnToPool(new(msgInfo));
    }

    private void DeliverDue(LinkedList<MessageProxy> pending, float elapsedTime, bool postedMeanwhile)
    {
        for (var node = pending.First; node is not null;)
        {
            node.Value.delay -= elapsedTime;
            var isDue = node.Value.delay <= 0f;
            if (isDue)
            {
                _delivered = node;
                Call(node.Value.msg);
                _delivered = null;
            }
            if (m_discard)
            {
                ClearMsgPool();
                return;
            }
            var next = node.Next;
            if (isDue)
            {
                pending.Remove(node);
                ReturnToPool(node);
            }
            else if (postedMeanwhile)
            {
                pending.Remove(node);
                m_msgInfoPool.AddLast(node);
            }
            node = next;
        }
    }

    // Messages posted after the call of ClearMsgPool stay.
    private void DropPending()
    {
        m_needReset = false;
        while (m_cachedMsgInfoPool.First is { } node)
        {
            m_cachedMsgInfoPool.Remove(node);
            m_msgInfoPool.AddLast(node);
        }
        for (var node = m_msgInfoPool.First; node is not null;)
        {
            var next = node.Next;
            if (node.Value.clearings < _clearings)
            {
                m_msgInfoPool.Remove(node);
                ReturnToPool(node);
            }
            node = next;
        }
    }

    private LinkedListNode<MessageProxy>? TakeFree()
    {
        var node = m_pool.Last;
        if (node is null) return null;
        m_pool.Remove(node);
        node.Value.Reset();
        return node;
    }

    // Messages are taken from the back and returned to the front, so that each is reused as late as possible.
    private void ReturnToPool(LinkedListNode<MessageProxy> node)
    {
        node.Value.msg.Dispose();
        m_pool.AddFirst(node);
    }
}
