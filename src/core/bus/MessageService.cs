namespace Common.BitMsger;

/// <summary>Keeps one publisher for each type of message.</summary>
public sealed class MessageService
{
    private static readonly MessageService _sharedInstance = new();

    private readonly Dictionary<int, MessagePublisherBase> m_publisherTable = [];

    public static MessageService shared => _sharedInstance;

    /// <summary>False when the type has a publisher already.</summary>
    public bool AddPublisher(MessagePublisherBase? msgPublisher) =>
        msgPublisher is not null && m_publisherTable.TryAdd(msgPublisher.GetMessageTypeId(), msgPublisher);

    public bool RemovePublisher(MessagePublisherBase? msgPublisher) =>
        msgPublisher is not null && RemovePublisher(msgPublisher.GetMessageTypeId());

    public bool RemovePublisher(int msgId) => m_publisherTable.Remove(msgId);

    public MessagePublisherBase? GetMessagePublisher(int msgId) => m_publisherTable.GetValueOrDefault(msgId);

    /// <summary>Ticks the publishers that ask for it.</summary>
    public void Tick(float elapsedTime)
    {
        foreach (var publisher in m_publisherTable.Values)
            if (publisher.IsAutoTickMsg()) publisher.Tick(elapsedTime);
    }
}
