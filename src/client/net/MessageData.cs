namespace Network;

/// <summary>One received frame.</summary>
/// <param name="start">Where its body begins among the received bytes.</param>
public readonly record struct MessageData(ushort id, int start, int dataSize)
{
    /// <summary>Length of the frame with its header, then the id of the message, two bytes each.</summary>
    public const int HeaderBufferSize = 4;
}
