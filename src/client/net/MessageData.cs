namespace Network;

/// <summary>One received frame. Its body fills the first bytes of a pooled block.</summary>
public readonly record struct MessageData(ushort id, ushort dataSize, byte[]? data)
{
    /// <summary>Length of the frame with its header, then the id of the message, two bytes each.</summary>
    public const int HeaderBufferSize = 4;
}
