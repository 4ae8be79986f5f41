using Mirad.Engine;

namespace Common.BitMsger;

/// <summary>Hands messages to its handlers, in the order in which they registered. Main thread only.</summary>
public abstract class MessagePublisher : MessagePublisherBase
{
    /// <summary>The return value is ignored.</summary>
    public delegate bool HandlerType(BaseMessage msg);

    // Replaced as a whole, so that a handler may register and unregister others while a message is on its way.
    private HandlerType[] m_callbackTable = [];

    /// <summary>Set while the pending messages are walked; posts wait in a second list then.</summary>
    protected bool m_msgPoolLock;

    protected bool m_needReset;
    protected bool m_discard;
    private bool m_isAutoTickMsg;

    public virtual bool IsAutoTickMsg() => m_isAutoTickMsg;

    public virtual void EnableAutoTickMsg(bool enable = true) => m_isAutoTickMsg = enable;

    public abstract int GetMessageTypeId();

    /// <summary>Gives a message to fill at once; null when all are under way.</summary>
    public abstract BaseMessage? PostMessage(float delayTime = 0f);

    public abstract void Tick(float time);

    /// <summary>Delivers everything pending now, whatever its delay.</summary>
    public abstract void Flush();

    /// <summary>False when the handler is registered already.</summary>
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

    /// <summary>Delivers a message now. A handler that fails is logged and ends the delivery of this message.</summary>
    public bool Call(BaseMessage msg)
    {
        try
        {
            foreach (var handler in m_callbackTable)
            {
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

    /// <summary>Drops everything pending: at the next post, or at the end of the next tick, which still delivers what is due.</summary>
    public virtual void ClearMsgPool() => m_needReset = true;

    /// <summary>Called by a handler, ends the running tick and drops everything pending.</summary>
    public void DiscardMsgPool() => m_discard = true;
}
