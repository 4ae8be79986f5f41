namespace Mirad;

/// <summary>An entry of the trading house: an item, or a variant of a piece of equipment.</summary>
/// <param name="equipCha">The career that can wear the variant.</param>
/// <param name="index">The index of the variant in the item's trade row.</param>
public sealed record BourseFilterItem(ItemData itemData, EquipTradeData? equipTrade, int itemid, int star, int equipCha, int index);

/// <summary>The search of the trading house.</summary>
public static partial class LuaCallCS
{
    private const int AnyValue = -1, Equipment = 8;

    /// <summary>The tradable items that match. 0 and below match any value.</summary>
    public static List<ItemData> FilterItem(string name, short type = 0, short delType = 0, int useParam = 0) =>
    [
        .. Rows(ItemData.Keys(), ItemData.Get).Where(item => (type <= 0 || item.ItemType == type) && (delType <= 0 || item.DetailedType == delType)
            && (useParam <= 0 || item.UseParam1 == useParam) && String0(item.Name).Contains(name, StringComparison.Ordinal)),
    ];

    /// <summary>All tradable entries of a category that match a filter. Null if there is no such category.</summary>
    /// <param name="filter">The category ("curUITreeI", "curUITreeJ") and column values; -1 matches any value, a missing one means 0.</param>
    public static List<BourseFilterItem>? BourseFilterItem(LuaTable filter, string searchName)
    {
        if (TradeCategory(RequestedPath("curUITreeI"), RequestedPath("curUITreeJ")) is not { } category) return null;
        var (career, star) = (RequestedPath("equipCharacter"), RequestedPath("star"));
        (int Value, Func<ItemData, int> Of)[] columns =
        [
            (RequestedPath("itemType"), item => item.ItemType), (RequestedPath("DetailedTypeFind"), item => item.DetailedType),
            (RequestedPath("DetailedType2Find"), item => item.DetailedType2), (RequestedPath("DetailedType3Find"), item => item.DetailedType3),
            (RequestedPath("UseTypeFind"), item => item.UseType), (RequestedPath("UseParam1Find"), item => item.UseParam1),
            (RequestedPath("UseParam2Find"), item => item.UseParam2), (RequestedPath("UseParam3Find"), item => item.UseParam3),
            (RequestedPath("character"), item => item.Character), (RequestedPath("oder"), item => item.Order),
        ];
        var found = new List<BourseFilterItem>();
        foreach (var item in Rows(ItemData.Keys(), ItemData.Get))
        {
            if (!IsAccordWithItemTradeData(item, category) || !columns.All(column => Fits(column.Value, column.Of(item))))
                continue;
            if (!String0(item.Name).Contains(searchName, StringComparison.Ordinal)) continue;
            if (item.ItemType == Equipment) AddVariants(found, item, career, star);
            else if (item.PriceType is not null) found.Add(new(item, null, item.ID, 0, 0, 0));
        }
        return found;

        int RequestedPath(string name) => Convert.ToInt32(filter.RawGet(name), System.Globalization.CultureInfo.InvariantCulture);
    }

    private static void AddVariants(List<BourseFilterItem> found, ItemData item, int career, int star)
    {
        if (EquipTradeData.Get(item.ID) is not { PriceType: { } prices } trade) return;
        for (var i = 0; i < (trade.ChaStar?.Count ?? 0); i++)
            if (prices[i][1] != 0 && trade.ChaStar![i] is [var wearer, var stars, ..] && Fits(career, wearer) && Fits(star, stars))
                found.Add(new(item, trade, item.ID, stars, wearer, i));
    }

    private static bool Fits(int wanted, int value) => wanted == AnyValue || wanted == value;

    /// <summary>The rows of a category, or of a whole branch if <paramref name="leaf"/> is 0.</summary>
    private static List<ItemTradeData>? TradeCategory(int branch, int leaf)
    {
        var rows = new List<ItemTradeData>();
        for (var i = leaf == 0 ? 1 : leaf; ItemTradeData.Get($"{branch}_{i}_1") is { } first && (leaf == 0 || i == leaf); i++)
        {
            rows.Add(first);
            for (var part = 2; part <= first.Part2Max; part++)
                if (ItemTradeData.Get($"{branch}_{i}_{part}") is { } row) rows.Add(row);
        }
        return leaf != 0 && rows.Count == 0 ? null : rows;
    }

    internal static bool IsAccordWithItemTradeData(ItemData data, List<ItemTradeData> list) => list.Exists(row =>
        Fits(row.ItemType, data.ItemType) && Fits(row.DetailedType, data.DetailedType) && Fits(row.DetailedType2, data.DetailedType2)
        && Fits(row.DetailedType3, data.DetailedType3) && Fits(row.UseType, data.UseType) && Fits(row.UseParam1, data.UseParam1)
        && Fits(row.UseParam2, data.UseParam2) && Fits(row.UseParam3, data.UseParam3));
}
