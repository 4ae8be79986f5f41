namespace Network.Messages;

public abstract class BaseMessage : SerializeAble
{
    /// <summary>The size of the session's send buffer, and so the largest frame that the client can send.</summary>
    public const int BYTE_BUFFER_SIZE = 40960;
    public const int MAX_STRING_LEN = 32768;

    public abstract ushort GetId();
}
