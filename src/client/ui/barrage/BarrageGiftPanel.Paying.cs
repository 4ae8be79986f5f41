/*
 * Lets the player choose how many of a gift to give and pays for those not yet owned. OpenPayPanel
 * remembers the gift in _buying and starts at one; the four step buttons go through Choose, which
 * keeps the number in range and has UpdateTotalPrice work out the cost. OnClickPay then passes
 * _total to Afford, whose callback sends the present and closes the box. The channel and the
 * remaining number come from the other half of the class.
 */
namespace Mirad;

// The box for the number of a gift. The player only pays for missing ones.
public sealed partial class BarrageGiftPanel
{
    private const string PayPath = "PayPanel/Panel/";

    private static readonly Color PlainPrice = new Color32(0xFF, 0xEC, 0xBF, 0xFF);

    [Child("PayPanel")] private readonly ClipPlayer m_payAnimation = null!;
    [Child(PayPath + "Name")] private readonly Text m_payItemName = null!;
    [Child(PayPath + "ItemClassPrefab")] private readonly GameObject m_payItem = null!;
    [Child(PayPath + "Count")] private readonly Text m_payHaveCount = null!;
    [Child(PayPath + "GiftCount")] private readonly Text m_payGiftCountText = null!;
    [Child(PayPath + "Image/Number")] private readonly Text m_payCount = null!;
    [Child(PayPath + "One")] private readonly RawImage m_payOnePriceType = null!;
    [Child(PayPath + "One/Text")] private readonly Text m_payOnePrice = null!;
    [Child(PayPath + "Total")] private readonly RawImage m_payTotalPriceType = null!;
    [Child(PayPath + "Total/Text")] private readonly Text m_payTotalPrice = null!;
    [Child(PayPath + "BuyBtn")] private readonly Button m_payButton = null!;
    [Child(PayPath + "BuyBtn/Text")] private readonly Text m_payButtonText = null!;
    [Child(PayPath + "CancelBtn")] private readonly Button m_payCancel = null!;

    [Child(PayPath + "ReduceTenButton")] private readonly Button m_payReduceTen = null!;
    [Child(PayPath + "ReduceButton")] private readonly Button m_payReduce = null!;
    [Child(PayPath + "AddButton")] private readonly Button m_payAdd = null!;
    [Child(PayPath + "AddTenButton")] private readonly Button m_payAddTen = null!;

    /// <summary>
    /// Stays set after the box has closed, until another gift is opened.
    /// </summary>
    private Gift? _buying;
    /// <summary>
    /// The number to give and the price of the part that is lacking. Choose updates both together,
    /// so _total belongs to the current _chosen.
    /// </summary>
    private int _chosen, _total;

    private void InitPayPanel()
    {
        Captions(PayPath, ("Title/Text", "BranchAuto2714"), ("Total/cost_text", "consume"),
            ("One/Tip", "BranchAuto2715"), ("CancelBtn/Text", "CANCEL"));
        Label(PayPath + "ReduceTenButton/Text", "-10");
        Label(PayPath + "AddTenButton/Text", "+10");
        m_payReduceTen.Clicked.Add(OnClickReduceTen);
        m_payReduce.Clicked.Add(OnClickReduce);
        m_payAdd.Clicked.Add(OnClickAdd);
        m_payAddTen.Clicked.Add(OnClickAddTen);
        m_payButton.Clicked.Add(OnClickPay);
        m_payCancel.Clicked.Add(OnClickCancelPay);
        m_payAnimation.Show(false);
    }

    private void OpenPayPanel(Gift gift)
    {
        // A gift whose item or currency is not in the item table opens no box, and _buying keeps
        // its former value.
        if (gift.Item is not { } item || ItemData.Get(AsItem(gift.Currency)) is not { } money) return;
        _buying = gift;
        FillItem(m_payItem, 0, item);
        m_payItemName.Value = Text(item.Name);
        m_payHaveCount.Value = Format("DanMu_text7", GetItemCount(gift.ItemId));
        m_payGiftCountText.Value = RemainingText(gift);
        m_payOnePrice.Value = $"{gift.Price}";
        LuaCallCS.SetItemIcon(m_payOnePriceType, money.ID);
        LuaCallCS.SetItemIcon(m_payTotalPriceType, money.ID);
        // Needs _buying, which is why the gift is stored first. It also fills in the count, the
        // total and the button's caption before the box appears.
        Choose(1);
        OpenBox(m_payAnimation);
    }

    private void OnClickCancelPay() => CloseBox(m_payAnimation);

    private void OnClickReduceTen() => Choose(_chosen - 10);

    private void OnClickReduce() => Choose(_chosen - 1);

    private void OnClickAdd() => Choose(_chosen + 1);

    private void OnClickAddTen() => Choose(_chosen + 10);

    private void Choose(int number)
    {
        if (_buying is not { } gift) return;
        // The lower limit is applied last, so the number is at least 1 even when nothing remains.
        // With 7 remaining, +10 from 1 gives 11 and is cut to 7; -10 from there gives -3 and is
        // raised to 1.
        _chosen = (int)Math.Max(Math.Min(number, Remaining(gift)), 1);
        UpdateTotalPrice(gift);
    }

    private void UpdateTotalPrice(Gift gift)
    {
        var lacking = Math.Max(_chosen - GetItemCount(gift.ItemId), 0);
        // Choosing 5 while owning 3 leaves 2 lacking, which costs 40 at a price of 20; owning 5 or
        // more costs 0. The product is computed as a long and capped, because a large number times
        // a high price could overflow an int.
        _total = (int)Math.Min((long)lacking * gift.Price, int.MaxValue);
        m_payCount.Value = $"{_chosen}";
        m_payTotalPrice.Value = $"{_total}";
        m_payTotalPrice.Color = GetItemCount(Coins) < _total ? Color.Red : PlainPrice;
        m_payButtonText.Value = Text(lacking > 0 ? "DanMu_text9" : "DanMu_text8");
    }

    private void OnClickPay()
    {
        // Ignores a second tap while the box closes, which would buy the gift twice.
        if (_buying is not { } gift || m_payAnimation.IsPlayingAny) return;
        // The callback gets a copy, so the number sent is the one that _total was computed for,
        // even if _chosen changes before it runs.
        var count = _chosen;
        Afford(gift.Currency, _total, () =>
        {
            NetSender.Instance.SendPresent(m_curChannel, (uint)gift.Id, count);
            CloseBox(m_payAnimation);
        }, CloseGiftPanel);
    }
}
