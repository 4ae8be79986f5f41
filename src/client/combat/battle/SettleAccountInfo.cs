using Network.Messages;

namespace Mirad;

/// <summary>The result of a fight run by the client.</summary>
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
