using Network.Messages;

namespace Mirad;

/// <summary>How a fight that the client ran has ended.</summary>
public class SettleAccountInfo
{
    public byte settleType;
    public List<AdditionStar>? starInfo;
    public List<CheckData>? checkData;
    public byte bagOrRewards;
    public byte rewardCenter;
    public int m_dungeonID;
    public ulong m_instanceID;
}
