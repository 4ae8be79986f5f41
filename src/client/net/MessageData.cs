namespace Network;

/// <summary>A received frame.</summary>
/// <param name="start">The offset of its body in the received bytes.</param>
public readonly record struct MessageData(ushort id, int start, int dataSize)
{
    /// <summary>The header: length of the frame including the header, then the message id, two bytes each.</summary>
    public const int HeaderBufferSize = 4;
}
