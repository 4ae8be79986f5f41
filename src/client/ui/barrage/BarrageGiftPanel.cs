/*
 * Shows the gifts of a channel as cells and gives them, directly from the player's items or
 * through the pay box of the class's other half. OpenGiftPanel builds the cells, then RefreshPurse
 * writes the owned numbers and asks the server how often each gift was given. The reply arrives in
 * UpdateDanmakuPresentTimes, which fills m_presentTimes and the labels for what remains.
 * EnterChannel sets the channel that requests are sent for and replies are checked against.
 * GiveGiftSuccess starts the same refresh after a gift.
 */
using Network.Messages;

namespace Mirad;

/// <summary>The gifts of a channel: their prices and rewards, how many the player has, and how many more can be given.</summary>
public sealed partial class BarrageGiftPanel : WeddingPanel
{
    private const string GiftPath = "GiftPanel/Panel/";

    [Child("GiftPanel")] private readonly ClipPlayer m_giftAnimation = null!;
    [Child(GiftPath + "Close")] private readonly Button m_giftClose = null!;
    [Child(GiftPath + "Mask/Group/Item")] private readonly Transform m_giftItem = null!;
    [Child(GiftPath + "copper/Text")] private readonly Text m_coinText = null!;
    [Child(GiftPath + "copper/icon")] private readonly RawImage _coinIcon = null!;

    // By gift: the number given in this channel.
    private readonly Dictionary<int, uint> m_presentTimes = [];
    /// <summary>
    /// The cells on display with their gifts, so that numbers can be updated without a rebuild. It
    /// is cleared together with m_giftGroup, or updates would write to cells of an earlier list.
    /// </summary>
    private readonly List<(Gift Gift, Transform Cell)> _offered = [];
    private RowList m_giftGroup = null!;
    private ulong m_curChannel;

    protected override void InitBattleUI()
    {
        Captions(GiftPath, ("Title", "BranchAuto2714"), ("Mask/Group/Item/One/Text", "BranchAuto2674"),
            ("Mask/Group/Item/Mutil/Text", "BranchAuto2713"));
        LuaCallCS.SetItemIcon(_coinIcon, AsItem(Coins));
        m_giftGroup = new RowList(m_giftItem);
        m_giftClose.Clicked.Add(OnClickCloseGiftPanel);
        m_giftAnimation.Show(false);
        InitPayPanel();
    }

    /// <summary>
    /// Without the clearing, a gift missing from the new channel's list would keep the number of
    /// the old one. Entering the same channel again keeps the numbers.
    /// </summary>
    public void EnterChannel(ulong id)
    {
        // The server only lists gifts that were given.
        if (id != m_curChannel) m_presentTimes.Clear();
        m_curChannel = id;
    }

    public void OpenGiftPanel()
    {
        InitGiftPanel();
        OpenBox(m_giftAnimation);
        // Comes after the cells are built, because it writes into them.
        RefreshPurse();
    }

    private void InitGiftPanel()
    {
        m_giftGroup.Clear();
        _offered.Clear();
        foreach (var id in DanmuGiftsData.Keys() ?? [])
        {
            // A gift whose item is unknown gets no cell.
            if (Gift.Of(id) is { Item: { } item } gift) AddCell(gift, item);
        }
        m_giftGroup.FitAndRewind();
    }

    public void CloseGiftPanel()
    {
        OnClickCancelPay();
        OnClickCloseGiftPanel();
    }

    /// <summary>
    /// The pay box is tried first, and the gift list only if that returns false, so the inner box
    /// closes before the outer one.
    /// </summary>
    public override bool OnESCKeyDown() => CloseByKey(m_payAnimation, OnClickCancelPay) || CloseByKey(m_giftAnimation, OnClickCloseGiftPanel);

    private void OnClickCloseGiftPanel() => CloseBox(m_giftAnimation);

    public void GiveGiftSuccess(uint giftID, uint giftCount)
    {
        if (Gift.Of(giftID) is not { } gift) return;
        ShowPopup("DanMu_text2", gift.GetAwardText(giftCount));
        RefreshPurse();
    }

    public void UpdateDanmakuPresentTimes(ulong id, List<presentTimes>? present)
    {
        // A reply can arrive after the player has changed channels, and its numbers would be wrong
        // here.
        if (id != m_curChannel) return;
        // The numbers are totals and overwrite the stored ones. Labels are written even for a null
        // or empty list, since a gift that was never given still has its full limit to show.
        foreach (var given in present ?? []) m_presentTimes[(int)given.m_giftID] = given.m_count;
        foreach (var (gift, cell) in _offered) cell.Write("GiftCount", RemainingText(gift));
        if (_buying != null) m_payGiftCountText.Value = RemainingText(_buying);
    }

    /// <summary>
    /// A gift without an entry counts as given 0 times: a limit of 10 with 3 given leaves 7,
    /// without an entry 10. The result is signed and can fall below 0, so callers test for more
    /// than 0.
    /// </summary>
    private long Remaining(Gift gift) => gift.Row.TimeLimit - (long)m_presentTimes.GetValueOrDefault(gift.Id);

    private string RemainingText(Gift gift) => Format("DanMu_text3", Remaining(gift));

    /// <summary>Shows the player's balance, and requests how many more gifts can be given.</summary>
    private void RefreshPurse()
    {
        foreach (var (gift, cell) in _offered) cell.Write("Count", Format("DanMu_text1", GetItemCount(gift.ItemId)));
        m_coinText.Value = $"{GetCoinCount(Coins)}";
        NetSender.Instance.SendGetDanmakuPresentTimes(m_curChannel);
    }

    private void AddCell(Gift gift, ItemData item)
    {
        var cell = m_giftGroup.Add();
        cell.GameObject.Name = $"{gift.ItemId}";
        FillItem(cell.At("ItemClassPrefab").GameObject, 0, item);
        cell.Write("Name", Text(item.Name));
        cell.Write("Tip", Format("DanMu_text4", gift.GetAwardText(1)));
        // Blank until the server's reply tells how many remain.
        cell.Write("GiftCount", "");
        cell.Write("Image/Text", $"{gift.Price}");
        LuaCallCS.SetItemIcon(cell.At<RawImage>("Image"), AsItem(gift.Currency));
        cell.At<Button>("One").Clicked.Add(() => OnClickGiveOne(gift));
        cell.At<Button>("Mutil").Clicked.Add(() => OnClickGiveMutil(gift));
        _offered.Add((gift, cell));
    }

    private void OnClickGiveOne(Gift gift)
    {
        if (!UIManager.Instance.CheckCanClick()) return;
        // One owned gift is sent at once, without the pay box. Otherwise OnClickGiveMutil checks
        // the limit again: with 4 remaining and none owned it opens the box, with 0 remaining it
        // shows a popup.
        if (Remaining(gift) > 0 && GetItemCount(gift.ItemId) > 0) NetSender.Instance.SendPresent(m_curChannel, (uint)gift.Id, 1);
        else OnClickGiveMutil(gift);
    }

    private void OnClickGiveMutil(Gift gift)
    {
        if (Remaining(gift) > 0) OpenPayPanel(gift);
        else ShowPopup("DanMu_text5");
    }
}
