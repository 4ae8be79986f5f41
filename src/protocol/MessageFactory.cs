using Common;

namespace Network.Messages;

/// <summary>Makes messages from their ids. Filled once at start-up with everything that a client receives.</summary>
public static partial class MessageFactory
{
    public const int ProtocolVersion = 824;

    public delegate BaseMessage CreateFunc(FastBinaryReader reader);

    private readonly record struct Item(CreateFunc? create);

    // By the id: a look-up for every message that comes in.
    private static readonly Item[] items = new Item[ushort.MaxValue + 1];
    private static readonly Dictionary<Type, ushort> types = [];

    /// <summary>False, and nothing changes, when the id or the creator's class is registered already.</summary>
    public static bool RegisterMessageId(ushort id, CreateFunc create)
    {
        if (items[id].create != null) return false;
        var type = create.Method.DeclaringType!;
        if (GetMessageId(type) != 0) return false;
        items[id] = new Item(create);
        types.Add(type, id);
        return true;
    }

    /// <summary>The message that the body holds, or null when nobody registered the id.</summary>
    public static BaseMessage? Create(ushort id, FastBinaryReader reader) => items[id].create?.Invoke(reader);

    public static ushort GetMessageId<T>() where T : BaseMessage => GetMessageId(typeof(T));

    /// <summary>The id registered for the class, or 0.</summary>
    public static ushort GetMessageId(Type type)
    {
        if (types.TryGetValue(type, out var known)) return known;
        // The generated list registers by id alone: looking at 1,500 classes would cost the start-up more than all else here.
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
