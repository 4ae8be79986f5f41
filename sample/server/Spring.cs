using Network.Messages;

namespace Mirad.Sample;

/// <summary>Gives a buff to a player who steps in, then needs time to refill.</summary>
public sealed class Spring(ulong code, SpringPlan plan)
{
    public ulong Code => code;
    public SpringPlan Plan => plan;
    public bool IsFull { get; set; } = true;

    public LookInfoMachineTrap Look() =>
        new() { m_id = code, m_dataID = (ushort)plan.Data, m_x = plan.X, m_y = plan.Z, m_stat = (sbyte)(IsFull ? 1 : 0), m_map_tomb = new() };
}
