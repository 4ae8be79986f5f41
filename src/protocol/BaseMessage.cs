using Common;

namespace Network.Messages;

public abstract class BaseMessage : SerializeAble
{
    /// <summary>The size of the session's send buffer, and so the largest frame that the client can send.</summary>
    public const int BYTE_BUFFER_SIZE = 40960;
    public const int MAX_STRING_LEN = 32768;

    /// <summary>Always null: only classes that a client receives have a creator, which hides this one.</summary>
    public static BaseMessage? Create(FastBinaryReader reader) => null;

    public abstract ushort GetId();
}
