namespace Network.Messages;

/// <summary>The ids of all messages, as "MSG_" and the name.</summary>
public static partial class MessageType
{
    public const ushort MSG_Undefined = 0;
}
