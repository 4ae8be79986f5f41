using Common;

namespace Network.Messages;

/// <summary>Creates messages by id. All messages that a client receives are registered at start-up.</summary>
public static partial class MessageFactory
{
    public const int ProtocolVersion = 824;

    public delegate BaseMessage CreateFunc(FastBinaryReader reader);

    private readonly record struct Item(CreateFunc? create);

    // An array indexed by id, because every received message is looked up.
    private static readonly Item[] items = new Item[ushort.MaxValue + 1];
    private static readonly Dictionary<Type, ushort> types = [];

    /// <summary>Returns false, and changes nothing, if the id or the creator's class is already registered.</summary>
    public static bool RegisterMessageId(ushort id, CreateFunc create)
    {
        if (items[id].create != null) return false;
        var type = create.Method.DeclaringType!;
        if (GetMessageId(type) != 0) return false;
        items[id] = new Item(create);
        types.Add(type, id);
        return true;
    }

    /// <summary>Deserialises a message; null if the id isn't registered.</summary>
    public static BaseMessage? Create(ushort id, FastBinaryReader reader) => items[id].create?.Invoke(reader);

    public static ushort GetMessageId<T>() where T : BaseMessage => GetMessageId(typeof(T));

    /// <summary>The registered id of the class, or 0.</summary>
    public static ushort GetMessageId(Type type)
    {
        if (types.TryGetValue(type, out var known)) return known;
        // The generated list registers by id alone: reflecting on 1,500 classes would take most of the start-up time here.
        if (type.GetField("ID")?.GetRawConstantValue() is not ushort id || items[id].create?.Method.DeclaringType != type)
            return 0;
        types.Add(type, id);
        return id;
    }

    private static void Add(ushort id, CreateFunc create)
    {
        if (types.Count > 0) RegisterMessageId(id, create);
        else if (items[id].create == null) items[id] = new Item(create);
    }
}
