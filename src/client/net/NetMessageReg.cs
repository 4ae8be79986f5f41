using Network.Messages;

namespace Network;

/// <summary>A set of handlers that is unregistered when disposed.</summary>
public sealed class NetMessageReg : IDisposable
{
    private readonly Networker _session = Networker.Instance;
    private (ushort Id, NetMessageHandler Handler)[]? reg;

    public NetMessageReg(params (ushort Id, NetMessageHandler Handler)[] handlers)
    {
        reg = handlers;
        foreach (var (id, handler) in handlers) _session.Register(id, handler);
    }

    /// <summary>Empty without an id or a handler.</summary>
    public NetMessageReg(ushort id, NetMessageHandler? handler) : this(id != 0 && handler != null ? [(id, handler)] : []) { }

    /// <summary>A handler for one message class.</summary>
    public static (ushort Id, NetMessageHandler Handler) Bind<T>(Action<T?> callback) where T : BaseMessage, new() =>
        (new T().GetId(), message => callback(message as T));

    /// <summary>Accepts a message and does nothing, so that it never blocks the queue.</summary>
    public static (ushort Id, NetMessageHandler Handler) BindDummy<T>() where T : BaseMessage, new() => (new T().GetId(), _ => { });

    /// <summary>
    /// Creates a handler from any callback with a message parameter, for callers that only know the class at run time.
    /// For other callbacks the id is 0 and the handler null.
    /// </summary>
    public static (ushort Id, NetMessageHandler? Handler) Create(Delegate callback)
    {
        var parameters = callback.GetType().GetMethod("Invoke")!.GetParameters();
        if (parameters.Length != 1 || !parameters[0].ParameterType.IsSubclassOf(typeof(BaseMessage)))
            return (MessageType.MSG_Undefined, null);
        return (MessageFactory.GetMessageId(parameters[0].ParameterType), message => callback.DynamicInvoke(message));
    }

    public void Dispose()
    {
        foreach (var (id, handler) in reg ?? []) _session.UnRegister(id, handler);
        reg = null;
    }
}
