/*
 * Answers questions about VIP levels, growth funds and weekly and monthly gifts from the design
 * tables, and changes nothing. Each method builds a key or scans the rows, then picks out one
 * value. A missing row gives 0, an empty text or null instead of an error, so a caller can't tell
 * it from a row that holds such a value. For the weekly and monthly gifts, first turn the world's
 * level into a level of the table, then ask for the gift of a day.
 */
namespace Mirad;

/// <summary>Queries of the design tables for VIP levels, funds and daily gifts.</summary>
public static partial class LuaCallCS
{
    /// <summary>
    /// The fund tables store currencies as small numbers, and this offset turns them into item ids:
    /// 2 becomes 1002. It is added only if there is an entry, so a missing one gives 0 and not
    /// 1000.
    /// </summary>
    private const int FirstCurrencyItem = 1000;

    /// <summary>
    /// Takes the last key, which is the highest level only as long as Keys() ends with it. An empty
    /// table gives 0.
    /// </summary>
    public static int GetMaxVipLevel() => vipLevelNewData.Keys() is [.., var last] ? last : 0;
    public static int GetVipNeedExp(short id) => vipLevelNewData.Get(id)?.NeedExp ?? 0;
    public static int GetVipConqShopId(short id) => vipLevelNewData.Get(id)?.ConqShopID ?? 0;
    public static List<List<int>>? GetVipBigShow(short id) => vipLevelNewData.Get(id)?.VIPBigShow;
    public static List<float>? GetVipModelShow(short id) => vipLevelNewData.Get(id)?.ModelShow;
    public static List<List<int>>? GetVipShowItem(short id) => vipLevelNewData.Get(id)?.ShowItem;
    public static string GetVipDoceLeft(short id) => String0(vipLevelNewData.Get(id)?.DoceLeft);
    public static string GetVipDoceRight(short id) => String0(vipLevelNewData.Get(id)?.DoceRight);
    public static string GetVipDoceOther(short id) => String0(vipLevelNewData.Get(id)?.DoceOther);
    public static string GetVipDoceADpic2(short id) => vipLevelNewData.Get(id)?.ADpic2 ?? "";
    public static string GetVipBgPicPath(short id) => vipLevelNewData.Get(id)?.Background ?? "";

    /// <summary>The gradient of the level's letters, top and bottom, as red, green and blue up to 255.</summary>
    public static List<List<int>>? GetVipBgColor(short id) => vipLevelNewData.Get(id)?.Bgcolour;

    public static int GetVipSubscribePrivilege(short id) => vipFunData.Get(id)?.SubscribePrivilege ?? 0;
    public static int GetSubscribePrivilege(int id) => SubscribeData.Get(id)?.Privilege ?? 0;

    /// <summary>
    /// Fund 3 of type 2 has the key "3_2", and its first step has "3_2_1" in the other table. The
    /// order of the parts must match the tables' keys.
    /// </summary>
    private static GrowthAwardData? Fund(short id, short type) => GrowthAwardData.Get($"{id}_{type}");
    private static GrowthFundData? FundStep(short id, short type, int num) => GrowthFundData.Get($"{id}_{type}_{num}");

    /// <summary>
    /// A cost is a list of item and count, so [2, 500] means 500 of item 1002. The list patterns
    /// also cover a missing row and a list that is too short.
    /// </summary>
    public static int GetGrowthFundCostId(short id, short type) => Fund(id, type)?.FundCost is [var item, ..] ? item + FirstCurrencyItem : 0;
    public static int GetGrowthFundCostCount(short id, short type) => Fund(id, type)?.FundCost is [_, var count, ..] ? count : 0;
    public static short GetGrowthFundGetAewardMaxNum(short id, short type) => Fund(id, type)?.Num ?? 0;

    /// <summary>
    /// Goes through the whole table for the fund's highest type. DefaultIfEmpty supplies a 0 for an
    /// unknown fund, as Max would throw on an empty sequence.
    /// </summary>
    public static short GetGrowthFundMaxTypeId(short id) =>
        Rows(GrowthAwardData.Keys(), GrowthAwardData.Get).Where(row => row.FundId == id).Select(row => row.Type).DefaultIfEmpty().Max();

    public static string GetGrowthFundShowStr(short id, short type, short num) => FundStep(id, type, num)?.GiftShow ?? "";
    public static int GetGrowthFundGiftId(short id, short type, short num = 1) =>
        FundStep(id, type, num)?.FundGift is [var item, ..] ? item + FirstCurrencyItem : 0;
    public static int GetGrowthFundGiftCount(short id, short type, int num) => FundStep(id, type, num)?.FundGift is [_, var count, ..] ? count : 0;
    public static short GetGrowthFundGetAwardLvLimit(short id, short type, short num) => FundStep(id, type, num)?.LvLimit ?? 0;

    /// <summary>
    /// Adds up the counts of steps 1 to Num, for example 100, 200 and 300 to 600. A step without a
    /// row adds 0, and items of different kinds are summed together.
    /// </summary>
    public static int GetGrowthFundCostTotalGift(short id, short type) =>
        Enumerable.Range(1, GetGrowthFundGetAewardMaxNum(id, type)).Sum(num => GetGrowthFundGiftCount(id, type, num));

    public static int GetGrowthFundAllCount() => GrowthAllData.Keys() is [.., var last] ? last : 0;
    public static short GetGrowthFundAllNeedNum(short id) => GrowthAllData.Get(id)?.Num ?? 0;

    /// <summary>The gift for a career, or the common one.</summary>
    public static List<int>? GetGrowthFundGift(short career, short id) =>
        GrowthAllData.Get(id)?.AllGift?.Find(gift => gift[0] == career || gift[0] == 0);

    /// <summary>
    /// Returns a level and not a position in the table. It is the value to pass as worldLv to
    /// GetWeekFinancingGift.
    /// </summary>
    public static int GetWeekFinancingGiftCurrWorldLvIndex(int currLv) =>
        ReachedLevel(Rows(WeekFinancingData.Keys(), WeekFinancingData.Get).Select(row => (int)row.WorldlLv), currLv);

    public static int GetMonthFinancingGiftCurrWorldLvIndex(int currLv) =>
        ReachedLevel(Rows(MonthFinancingData.Keys(), MonthFinancingData.Get).Select(row => (int)row.WorldlLv), currLv);

    /// <summary>The highest level that the world has reached, or the maximum if it has reached none.</summary>
    private static int ReachedLevel(IEnumerable<int> levels, int current)
    {
        // Starting at -1 keeps "none reached" apart from a reached level 0. With levels 10, 30 and
        // 50, a current level of 35 gives 30, and 5 gives 50. Levels may repeat, as they do with
        // one row per day, and no levels at all give 0.
        var (best, top) = (-1, 0);
        foreach (var level in levels)
        {
            if (level <= current) best = Math.Max(best, level);
            top = Math.Max(top, level);
        }
        return best >= 0 ? best : top;
    }

    /// <summary>
    /// The level must be one that the table contains. If it has 30 and 50, a world level of 35
    /// finds nothing under "35_1", while "30_1" exists.
    /// </summary>
    public static List<List<int>>? GetWeekFinancingGift(short worldLv, short day) => WeekFinancingData.Get($"{worldLv}_{day}")?.WeekGift;
    public static short GetMonthFinancingGift(short worldLv, short day) => MonthFinancingData.Get($"{worldLv}_{day}")?.MonthGift ?? 0;
    public static string GetMonthFinancingTextShow(short worldLv, short day) => MonthFinancingData.Get($"{worldLv}_{day}")?.TextShow ?? "";
}
