namespace Network.Messages;

/// <summary>The id of every message, as "MSG_" and its name.</summary>
public static partial class MessageType
{
    public const ushort MSG_Undefined = 0;
}
