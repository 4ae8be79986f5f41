namespace Mirad;

/// <summary>A gift for a channel: the item that it consumes, and the item's price.</summary>
internal sealed record Gift(DanmuGiftsData Row, int ItemId, int Currency, int Price)
{
    /// <summary>The folder of the effects for gifts and weddings.</summary>
    public const string Effects = "Prefabs/VFX/UI/heli/";

    /// <summary>The folder of the banner backgrounds.</summary>
    public const string Grounds = "Atlas64/";

    // The types of entries in costs and awards.
    private const int OfItem = 1, OfCurrency = 2;

    // The types of notices.
    private const int Grand = 1, Plain = 2;

    public int Id => Row.ID;
    public ItemData? Item => ItemData.Get(ItemId);

    /// <summary>True if it is announced to all players, also outside of the channel.</summary>
    public bool IsGrand => Row.noticeType == Grand;

    public bool IsPlain => Row.noticeType == Plain;

    /// <summary>Null if the table lacks the gift or one of its two costs.</summary>
    public static Gift? Of(long id)
    {
        if (DanmuGiftsData.Get((int)id) is not { Cons: { Count: 2 } costs } row) return null;
        var price = costs.Find(cost => cost is [_, OfCurrency, _, _]);
        return new Gift(row, GetItemID(costs), price?[2] ?? 0, price?[3] ?? 0);
    }

    private static int GetItemID(List<List<int>> costs) => costs.FindLast(cost => cost is [_, OfItem, _, _])?[2] ?? 0;

    /// <summary>The reward for this number of gifts, in the colour of its quality.</summary>
    public string GetAwardText(long count)
    {
        var text = "";
        foreach (var award in Row.Award1 ?? [])
        {
            if (award is not [(OfItem or OfCurrency) and var kind, var id, var amount]) continue;
            if (ItemData.Get(kind == OfItem ? id : UIItem.Currencies + id) is { } item)
                text = $"[{HUDStringColor.GetQualityString(item.Character, LuaCallCS.String0(item.Name))}]x{amount * count}";
        }
        return text;
    }
}
