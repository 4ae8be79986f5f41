/*
 * Maps message type ids to publishers and drives them from one shared instance. A publisher is
 * stored under the id it reports, and Tick passes the elapsed time on to those that have auto-tick
 * enabled; the others have to be ticked by someone else.
 */
namespace Common.BitMsger;

/// <summary>The publishers by message type.</summary>
public sealed class MessageService
{
    private static readonly MessageService _sharedInstance = new();

    private readonly Dictionary<int, MessagePublisherBase> m_publisherTable = [];

    public static MessageService shared => _sharedInstance;

    /// <summary>False if the type already has a publisher.</summary>
    public bool AddPublisher(MessagePublisherBase? msgPublisher) =>
        msgPublisher is not null && m_publisherTable.TryAdd(msgPublisher.GetMessageTypeId(), msgPublisher);

    public bool RemovePublisher(MessagePublisherBase? msgPublisher) =>
        msgPublisher is not null && RemovePublisher(msgPublisher.GetMessageTypeId());

    public bool RemovePublisher(int msgId) => m_publisherTable.Remove(msgId);

    public MessagePublisherBase? GetMessagePublisher(int msgId) => m_publisherTable.GetValueOrDefault(msgId);

    /// <summary>Ticks all publishers that need it.</summary>
    public void Tick(float elapsedTime)
    {
        // Handlers may run inside this loop. They must not add a publisher, because adding to the
        // dictionary makes its enumeration throw.
        foreach (var publisher in m_publisherTable.Values)
            if (publisher.IsAutoTickMsg()) publisher.Tick(elapsedTime);
    }
}
