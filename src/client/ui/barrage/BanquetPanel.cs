/*
 * Lists the banquets of LoveBanquetData with their rewards and costs, and takes an order for one
 * of them. OpenPanel rebuilds the rows, and FillRow packs the costs of a banquet into an Offer
 * that the row's button keeps. A click asks for consent, after which Order, Pay and Serve hand
 * that Offer on until the banquet's ID goes to the server. Independently of this,
 * CollectFinishCountDown stores an end time, which SecondUpdate compares with the server's clock
 * to show or close a tip.
 */
namespace Mirad;

/// <summary>The banquets that a couple can order, and the countdown until the dishes are removed.</summary>
public sealed class BanquetPanel : WeddingPanel
{
    private const string Sheet = "Panel/Panel/";
    private const int PaidByItem = 1;

    // By banquet: better ones have more ornaments in their row.
    private static readonly Dictionary<int, string[]> s_ornaments = new() { [2] = ["ZS1"], [3] = ["ZS2", "ZS3", "ZS4"] };

    [Child("Open", Optional = true)] private readonly Button? _open = null;
    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child(Sheet + "Close")] private readonly Button m_closeButton = null!;
    [Child(Sheet + "Group/Item")] private readonly Transform m_item = null!;
    [Child(Sheet + "Tip")] private readonly Text m_tip = null!;
    [Child(Sheet + "copper/Text")] private readonly Text m_coinText = null!;

    private readonly HeldTip m_willClearTip = new();
    private RowList m_group = null!;
    private long m_willClearTime;

    private static int DishesLeft => Scene.collections.Count;

    protected override void InitBattleUI()
    {
        // The captions below Group/Item go into the template before any row is added, and FillRow
        // does not write them again.
        Captions(Sheet, ("Title", "BranchAuto2718"), ("Group/Item/Reward/Tip", "BranchAuto2719"), ("Group/Item/Cost/Tip", "BranchAuto2720"),
            ("Group/Item/Cost/Text", "Yingqin_text76"), ("Group/Item/ReOpen/Text", "Banquet_KAIYAN"));
        m_group = new RowList(m_item);
        _open.OrNull()?.Clicked.Add(Manager.OpenBanquetPanel);
        m_closeButton.Clicked.Add(ClosePanel);
        m_animation.Show(false);
    }

    public void OpenPanel()
    {
        m_group.Clear();
        foreach (var id in LoveBanquetData.Keys() ?? [])
        {
            if (LoveBanquetData.Get(id) is { } banquet) FillRow(m_group.Add(), banquet);
        }
        m_tip.Value = Format("DanMu_text19", DishesLeft);
        m_coinText.Value = $"{GetCoinCount(Coins)}";
        OpenBox(m_animation);
    }

    public void ClosePanel() => CloseBox(m_animation);

    public override bool OnESCKeyDown() => CloseByKey(m_animation, ClosePanel);

    /// <param name="time">In seconds of server time.</param>
    public void CollectFinishCountDown(uint time) => m_willClearTime = time;

    public override void SecondUpdate()
    {
        // The stored time is a long, so a time in the past gives a negative number instead of
        // wrapping around. With an end at 1000 and a clock of 990 the tip shows 10; from 1000 on
        // it is closed. The initial 0 counts as past too.
        var left = m_willClearTime - GetServerTime();
        if (left > 0) m_willClearTip.Show("DanMu_text18", left);
        else CloseWillClearTip();
    }

    public void CloseWillClearTip() => m_willClearTip.Close();

    private void FillRow(Transform row, LoveBanquetData banquet)
    {
        row.Write("Title", Text(banquet.Name));
        // An award needs exactly three numbers, of which the second is the item and the third the
        // count; others are skipped.
        var awards = (banquet.Award ?? []).Where(award => award.Count == 3)
            .Select(award => new UIItem { m_id = AsItem(award[1]), m_count = award[2] });
        AddRewards(new RowList(row.At("Reward/Group/ItemClassPrefab")), awards, locked: true);
        foreach (var ornament in s_ornaments.GetValueOrDefault(banquet.ID, [])) row.At(ornament).Show(true);

        var offer = new Offer(banquet.ID);
        foreach (var cost in banquet.Cons ?? [])
        {
            // A cost needs four numbers: the second is the kind, the third the ID, the fourth the
            // count. [9, 1, 50, 3] asks for 3 of item 50, while any kind but 1 is a currency. The
            // offer has room for one cost of each kind, so a later one replaces an earlier one.
            if (cost is not [_, var kind, var id, var count] || ItemData.Get(AsItem(id)) is not { } item) continue;
            FillItem(row.At(kind == PaidByItem ? "Cost/Item" : "Cost/Coin").GameObject, count, item, kind == PaidByItem);
            offer = kind == PaidByItem ? offer with { Item = item.ID, Items = count } : offer with { Currency = id, Price = count };
        }
        // The dishes are counted at the click, so the question can show another number than the
        // tip written when the panel opened.
        row.At<Button>("ReOpen").Clicked.Add(() => Ask(Format("DanMu_text20", DishesLeft), false, () => Order(offer)));
    }

    private void Ask(string question, bool mayBeSilenced, Action agreed) =>
        Manager.OpenMessageBox(question, Text("DanMu_text21"), Text("DanMu_text22"), agreed, null, mayBeSilenced, Name);

    /// <summary>
    /// Enough items lead straight to Serve. Otherwise the price is for the whole banquet, not for
    /// the missing items: with 2 of 5 items the player is still asked for the full Price.
    /// </summary>
    private void Order(Offer offer)
    {
        if (GetItemCount(offer.Item) >= offer.Items) Serve(offer);
        else Ask(Text("DanMu_text23"), true, () => Pay(offer));
    }

    private void Pay(Offer offer)
    {
        if (GetCoinCount(offer.Currency) >= offer.Price)
        {
            ConfirmPayment(offer.Price, () => Serve(offer));
            return;
        }
        OfferRecharge();
        ClosePanel();
    }

    private void Serve(Offer offer)
    {
        // The answer to a message box can come after this panel has been destroyed; then nothing
        // is sent.
        if (this == null) return;
        ClosePanel();
        NetSender.Instance.SendWeddingLoveBanquetStart(offer.Banquet);
    }

    /// <summary>A banquet costs items, or money if the player has too few of them.</summary>
    private sealed record Offer(int Banquet, int Item = 0, int Items = 0, int Currency = 0, int Price = 0);
}
