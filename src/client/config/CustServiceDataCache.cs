namespace Mirad;

/// <summary>The chat with the customer service, for the scripts.</summary>
public sealed class CustServiceDataCache
{
    private readonly List<CustServiceInfo> m_custServiceChatCache = [];

    public record struct CustServiceInfo(ulong m_sendID, string m_content, string m_SenderName, uint m_SenderCareer, uint m_sendTime);

    public static CustServiceDataCache Instance { get; } = new();

    public List<CustServiceInfo> getCustServiceInfo() => m_custServiceChatCache;

    public void AddCustServiceContent(ulong sendID, string senderName, string content, uint career, uint time) =>
        m_custServiceChatCache.Add(new CustServiceInfo(sendID, content, senderName, career, time));

    /// <summary>Does nothing, since messages aren't stored by channel.</summary>
    public void ClearChatInfo(uint channel, string sender) { }

    public void ClearAllChatInfo() => m_custServiceChatCache.Clear();
}
