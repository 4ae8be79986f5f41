using Mirad.Engine;

namespace Common.BitMsger;

/// <summary>Calls handlers in the order of their registration. Main thread only.</summary>
public abstract class MessagePublisher : MessagePublisherBase
{
    /// <summary>The return value is ignored.</summary>
    public delegate bool HandlerType(BaseMessage msg);

    // Replaced as a whole, so that handlers may register and unregister others during delivery.
    private HandlerType[] m_callbackTable = [];

    /// <summary>True while the pending messages are iterated; new ones are collected in a second list meanwhile.</summary>
    protected bool m_msgPoolLock;

    protected bool m_needReset;
    protected bool m_discard;
    private bool m_isAutoTickMsg;

    public virtual bool IsAutoTickMsg() => m_isAutoTickMsg;

    public virtual void EnableAutoTickMsg(bool enable = true) => m_isAutoTickMsg = enable;

    public abstract int GetMessageTypeId();

    /// <summary>Returns a message to be filled immediately; null if all are in use.</summary>
    public abstract BaseMessage? PostMessage(float delayTime = 0f);

    public abstract void Tick(float time);

    /// <summary>Delivers all pending messages now, regardless of their delay.</summary>
    public abstract void Flush();

    /// <summary>False if the handler is already registered.</summary>
    public bool RegisterCallback(HandlerType callback)
    {
        if (Array.IndexOf(m_callbackTable, callback) >= 0) return false;
        m_callbackTable = [.. m_callbackTable, callback];
        return true;
    }

    public bool UnregisterCallback(HandlerType callback)
    {
        var index = Array.IndexOf(m_callbackTable, callback);
        if (index < 0) return false;
        m_callbackTable = [.. m_callbackTable[..index], .. m_callbackTable[(index + 1)..]];
        return true;
    }

    public void ClearAllRegisterInfo() => m_callbackTable = [];

    /// <summary>Delivers a message now. An exception in a handler is logged and stops the delivery of this message.</summary>
    public bool Call(BaseMessage msg)
    {
        try
        {
            foreach (var handler in m_callbackTable)
            {
                // An earlier one may have unregistered it.
                if (Array.IndexOf(m_callbackTable, handler) < 0) continue;
                msg.PreCall();
                handler(msg);
                msg.PostCall();
            }
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
        return true;
    }

    /// <summary>Drops all pending messages: at the next post, or at the end of the next tick, which still delivers those that are due.</summary>
    public virtual void ClearMsgPool() => m_needReset = true;

    /// <summary>Called by a handler: stops the running tick and drops all pending messages.</summary>
    public void DiscardMsgPool() => m_discard = true;
}
