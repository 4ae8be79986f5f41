namespace Common.BitMsger;

/// <summary>A daemon's entry for one of its messages.</summary>
public sealed class MessageProxy(BaseMessage rawMsg)
{
    public readonly BaseMessage msg = rawMsg;

    /// <summary>Seconds still to wait.</summary>
    public float delay;

    /// <summary>How often everything pending had been dropped when this was posted.</summary>
    internal int clearings;

    public void Reset() => delay = 0f;
}
