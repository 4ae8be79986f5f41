namespace Mirad;

// Gifts are shown on a few banners. If none is free, a gift is queued or replaces an old one.
public sealed partial class BarragePanel
{
    [Child("GiftBarrageView")] private readonly Transform m_giftView = null!;
    [Child("VFX")] private readonly Transform m_vfxSlot = null!;

    private readonly List<GiftNode> m_giftNodes = [];
    private readonly Queue<GiftCache> m_cacheGift = [];
    private GiftEffects m_normalVFX = null!, m_superVFX = null!;

    /// <param name="baseNum">How many the player had given in a row before; included in <paramref name="maxNum"/>.</param>
    public void InsertGiftInfo(uint giftID, ulong playerID, string playerName, uint headID, int baseNum, int maxNum, uint headFramID, uint career)
    {
        if (Showable(giftID) is { } gift)
            InsertGift(new GiftCache(gift, playerID, playerName, new Speaker(headID, headFramID, career), baseNum, maxNum));
    }

    public void InsertNPCGiftInfo(uint giftID, ulong playerID, string playerName, uint headID, int baseNum, int maxNum)
    {
        if (Showable(giftID) is { } gift)
            InsertGift(new GiftCache(gift, playerID, playerName, Speaker.Npc((int)headID), baseNum, maxNum));
    }

    private Gift? Showable(uint giftID) => m_curChannel != 0 && Gift.Of(giftID) is { Item: not null } gift ? gift : null;

    private void InitGiftInfo()
    {
        for (var i = 0; i < m_giftView.ChildCount; i++) m_giftNodes.Add(new GiftNode(this, m_giftView.Child(i)));
        m_normalVFX = new GiftEffects(this, "DanMu_UpperLimit3", lingers: true);
        m_superVFX = new GiftEffects(this, "DanMu_UpperLimit2", lingers: false);
    }

    private void InsertGift(GiftCache given)
    {
        if (m_giftNodes.Find(banner => banner.IsContinuedBy(given)) is { } same) same.Extend(given.MaxNum);
        else if (m_giftNodes.Find(banner => banner.IsFree) is { } free) free.Show(given);
        else
        {
            MakeRoomFor(given);
            return;
        }
        (given.Gift.IsPlain ? m_normalVFX : m_superVFX).Request(given.Gift, given.MaxNum - given.BaseNum);
    }

    // Gifts from the wedding's staff are part of the ceremony, so they replace another banner at once or are dropped.
    private void MakeRoomFor(GiftCache given)
    {
        var old = m_giftNodes.Find(banner => !banner.IsLeaving && (given.Giver.IsNpc || banner.HasHadItsTime));
        if (old != null) old.Leave(() => InsertGift(given));
        else if (!given.Giver.IsNpc) m_cacheGift.Enqueue(given);
    }

    private void UpdateGifts(float time)
    {
        for (var i = m_giftNodes.Count - 1; i >= 0; i--)
        {
            if (!m_giftNodes[i].IsFree) m_giftNodes[i].Update(time);
            else if (m_cacheGift.TryDequeue(out var waiting)) InsertGift(waiting);
        }
        m_normalVFX.Update(time);
        m_superVFX.Update(time);
    }

    private sealed record GiftCache(Gift Gift, ulong PlayerId, string Name, Speaker Giver, int BaseNum, int MaxNum);
}
