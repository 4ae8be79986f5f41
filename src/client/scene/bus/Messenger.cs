using Common.BitMsger;

namespace ZuzOzidi;

/// <summary>Delivers messages from map elements to the scene, optionally after a delay.</summary>
public sealed class Messenger(int poolSize) : MessageDaemon(poolSize == 0 ? PoolSize : poolSize, typeof(Message))
{
    public const int PoolSize = 100;

    private static Messenger? _sharedInstance;

    public static Messenger sharedInstance => _sharedInstance ??= new(0);

    /// <summary>Returns a message to fill in before the next tick, including sender and receiver; null when the pool is empty.</summary>
    public Message? PostMessage(MessageId id, float delayTime)
    {
        if (base.PostMessage(delayTime) is not Message msg) return null;
        (msg.msgId, msg.IsRepeated) = (id, false);
        return msg;
    }

    /// <summary>Not supported, because a scene message needs an id.</summary>
    public override BaseMessage? PostMessage(float delayTime = 0f) => null;

    /// <summary>Delivers a message immediately; false when the pool is empty.</summary>
    public bool Call(MessageId id, Action<Message>? fillParam)
    {
        if (AllocMsg() is not { } proxy) return false;
        try
        {
            var msg = (Message)proxy.msg;
            msg.msgId = id;
            fillParam?.Invoke(msg);
            return Call(msg);
        }
        finally
        {
            FreeMsg(proxy);
        }
    }
}
