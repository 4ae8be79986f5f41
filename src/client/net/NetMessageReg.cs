using Network.Messages;

namespace Network;

/// <summary>Handlers that belong together: they hear their messages until the set is disposed.</summary>
public sealed class NetMessageReg : IDisposable
{
    private readonly Networker _session = Networker.Instance;
    private (ushort Id, NetMessageHandler Handler)[]? reg;

    public NetMessageReg(params (ushort Id, NetMessageHandler Handler)[] handlers)
    {
        reg = handlers;
        foreach (var (id, handler) in handlers) _session.Register(id, handler);
    }

    /// <summary>A handler for one class of messages.</summary>
    public static (ushort Id, NetMessageHandler Handler) Bind<T>(Action<T?> callback) where T : BaseMessage, new() =>
        (new T().GetId(), message => callback(message as T));

    /// <summary>Takes a message without doing anything, so that it never keeps others waiting.</summary>
    public static (ushort Id, NetMessageHandler Handler) BindDummy<T>() where T : BaseMessage, new() => (new T().GetId(), _ => { });

    public void Dispose()
    {
        foreach (var (id, handler) in reg ?? []) _session.UnRegister(id, handler);
        reg = null;
    }
}
