namespace Common.BitMsger;

/// <summary>A daemon's entry for one of its messages.</summary>
public sealed class MessageProxy(BaseMessage rawMsg)
{
    public readonly BaseMessage msg = rawMsg;

    /// <summary>Remaining seconds.</summary>
    public float delay;

    /// <summary>The publisher's number of clearings when this was posted; a later clearing drops it.</summary>
    internal int clearings;

    public void Reset() => delay = 0f;
}
