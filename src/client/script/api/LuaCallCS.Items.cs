/*
 * Reads single values from the design tables by id or name, so that callers need not handle rows
 * themselves. A missing row gives 0, an empty text, null or the caller's default, depending on the
 * method. Text columns are partly keys, which are resolved through GetStringByName or String0
 * before they are returned. Equipment grades take the longest path: from the item to its
 * UseParam2, and from there through a cached table of global settings.
 */
namespace Mirad;

/// <summary>Values of the design tables for items, settings, careers and players. Missing rows return the default.</summary>
public static partial class LuaCallCS
{
    private const string ItemIcons = "Textures/png/itemicon/";

    /// <summary>
    /// Maps an equipment level to its grade. It is filled on the first call of
    /// GetGlobalSetupEquipLevelParam and reused afterwards, so later changes to the setting are not
    /// picked up by that method.
    /// </summary>
    private static Dictionary<int, int>? levelArr;

    public static bool ExistItem(int itemId) => ItemData.Get(itemId) is not null;
    public static int GetItemPinzhi(int itemId) => ItemData.Get(itemId)?.Character ?? 0;
    public static string GetItemIconPath(int itemId) => ItemData.Get(itemId) is { } item ? ItemIcons + item.IconPath : "";
    /// <summary>
    /// Loads the texture synchronously, so the caller waits for it. An unknown item gives null
    /// without a load.
    /// </summary>
    public static Texture? GetItemIconTexture(int itemId) =>
        ItemData.Get(itemId) is { } item ? TextureLoader.SyncloadTexture(ItemIcons + item.IconPath) : null;
    public static int GetItemType(int cfgid) => ItemData.Get(cfgid)?.ItemType ?? 0;
    public static int GetItemDetailedType(int cfgid) => ItemData.Get(cfgid)?.DetailedType ?? 0;
    public static int GetItemDetailedType2(int cfgid) => ItemData.Get(cfgid)?.DetailedType2 ?? 0;
    public static int GetItemDetailedType3(int cfgid) => ItemData.Get(cfgid)?.DetailedType3 ?? 0;
    /// <summary>
    /// The default replaces a missing row only. A row that holds 0 returns 0, even if the caller
    /// passed another default; the same goes for the three parameters below.
    /// </summary>
    public static int GetItemUseType(int id, int defaultVale = 0) => ItemData.Get(id)?.UseType ?? defaultVale;
    public static int GetItemUseParam1(int id, int defaultVale = 0) => ItemData.Get(id)?.UseParam1 ?? defaultVale;
    public static int GetItemUseParam2(int id, int defaultVale = 0) => ItemData.Get(id)?.UseParam2 ?? defaultVale;
    public static int GetItemUseParam3(int id, int defaultVale = 0) => ItemData.Get(id)?.UseParam3 ?? defaultVale;
    public static List<List<int>>? GetItemUseParam4(int id) => ItemData.Get(id)?.UseParam4;
    public static int GetItemUseParam4_0(int id, int defaultVale = 0) => GetItemUseParam4(id) is [var first, ..] ? first[0] : defaultVale;
    /// <summary>
    /// Takes the second number of the first inner list: [[7, 3], [9, 4]] gives 3. An empty outer
    /// list or a first list with one number gives the default.
    /// </summary>
    public static int GetItemUseParam4_1(int id, int defaultVale = 0) => GetItemUseParam4(id) is [[_, var second, ..], ..] ? second : defaultVale;
    public static string GetItemName(int id, string defaultVale = "") => ItemData.Get(id) is { } item ? GetStringByName(item.Name) : defaultVale;
    public static string GetItemSDesc(int cfgid) => GetStringByName(ItemData.Get(cfgid)?.SDesc);
    public static int GetItemMaxBuyLimit(int id) => ItemData.Get(id)?.ItemBuyMax ?? 0;
    public static short GetItemOrder(int cfgid) => ItemData.Get(cfgid)?.Order ?? 0;
    public static short GetItemBagType(int cfgid) => ItemData.Get(cfgid)?.BagType ?? 0;
    /// <summary>
    /// The delay counts only if the list starts with 1: [1, 30] gives 30, while [2, 30] and [1]
    /// give 0.
    /// </summary>
    public static int GetLimitTimeDelay(int id) => PackagelimitData.Get(id)?.TimeDelay is [1, var delay, ..] ? delay : 0;

    /// <summary>The grade of a piece of equipment, or of the content of an equipment box; 0 for anything else.</summary>
    public static int GetItemEquipLevelInt(int id)
    {
        const int equipment = 5, box = 6;
        // For a box, item is replaced by the row that the box's UseParam1 points to, and the grade
        // then comes from that row's UseParam2. The content's own type is not checked. An unknown
        // id has a null type, which differs from equipment and so returns 0; a box pointing to a
        // missing row is caught by the last line.
        var item = ItemData.Get(id);
        if (item?.ItemType == box) item = ItemData.Get(item.UseParam1);
        else if (item?.ItemType != equipment) return 0;
        return item is null ? 0 : GetGlobalSetupEquipLevelParam(item.UseParam2);
    }

    public static string GetItemEquipLevel(int id)
    {
        var step = GetItemEquipLevelInt(id);
        // Grade 0 covers both "no equipment" and "level not in the table", so neither shows a
        // label.
        if (step <= 0) return "";
        var format = GetStringByName("StepsLevel");
        // The text "StepsLevel" is preferred; if it is empty, "Wing_text5" serves as the format.
        // The grade is filled into whichever was chosen.
        return Fill(format.Length > 0 ? format : String0("Wing_text5"), step);
    }

    public static int GetGlobalSetupEquipLevelParam(int level)
    {
        if (levelArr is null)
        {
            // The dictionary is created before the setting is read, so a missing setting leaves it
            // empty and is not looked up again. The indexer lets a later pair with the same level
            // overwrite an earlier one.
            levelArr = [];
            foreach (var pair in GetGlobalSetupTextParam2("EquipLevel") ?? []) levelArr[pair[0]] = pair[1];
        }
        return levelArr.GetValueOrDefault(level);
    }

    /// <summary>
    /// Levels without an entry of their own use the last pair. With [[1, 10], [2, 25]], level 1
    /// gives 10 and level 9 gives 25, but level 0 gives 25 too.
    /// </summary>
    public static int GetGlobalSetupTextEquipPotentialParam(int level) =>
        GetGlobalSetupTextParam2("EquipPotential") is { } steps ? (steps.Find(step => step[0] == level) ?? steps[^1])[1] : 0;

    public static int GetGlobalSetupParam(string? str, int defaultVale = 0) =>
        string.IsNullOrEmpty(str) ? defaultVale : globalSetupData.Get(str)?.Param ?? defaultVale;

    public static string GetGlobalSetupTextParam(string? str, string defaultVale = "") =>
        string.IsNullOrEmpty(str) ? defaultVale : globalSetupTextData.Get(str)?.Param ?? defaultVale;

    public static List<List<int>>? GetGlobalSetupTextParam2(string? str) => string.IsNullOrEmpty(str) ? null : globalSetupTextData.Get(str)?.Param2;

    public static int GetGlobalSetupTextParam2ByIndex(string? str, int index) => GetGlobalSetupTextParam2ByIndexIJ(str, 0, index);

    /// <summary>
    /// Indices past the end give 0. With [[4, 6], [8]], the indices 0 and 1 give 6, while 1 and 1
    /// give 0. Only the upper bounds are checked, so both indices must not be negative.
    /// </summary>
    public static int GetGlobalSetupTextParam2ByIndexIJ(string? str, int index1, int index2) =>
        GetGlobalSetupTextParam2(str) is { } lists && index1 < lists.Count && index2 < lists[index1].Count ? lists[index1][index2] : 0;

    public static string GetModelPath(int modelID) => ModelData.Get(modelID)?.Model ?? "";
    public static string GetTitleDataIcon(int id, string defaultVale = "") => titleData.Get(id)?.Icon ?? defaultVale;

    /// <summary>The value of a privilege at a VIP level.</summary>
    public static int GetVipFunDataValue(int index, int vip) => vipFunData.Get(index) is { } row
        ? vip switch
        {
            0 => row.VIP0,
            1 => row.VIP1,
            2 => row.VIP2,
            3 => row.VIP3,
            4 => row.VIP4,
            5 => row.VIP5,
            6 => row.VIP6,
            7 => row.VIP7,
            8 => row.VIP8,
            9 => row.VIP9,
            10 => row.VIP10,
            11 => row.VIP11,
            12 => row.VIP12,
            13 => row.VIP13,
            14 => row.VIP14,
            15 => row.VIP15,
            _ => 0,
        }
        : 0;

    /// <summary>
    /// Returns null for a missing row, so callers have to be ready for that.
    /// </summary>
    public static string? GetvipLevelIconShow(int id) => vipLevelNewData.Get(id)?.IconShow;
    public static string GetOpenactionpohto(int id, string defaultVale = "") => OpenactionData.Get(id)?.photo ?? defaultVale;
    /// <summary>
    /// The stored name is passed through String0, while the caller's default is returned as it is.
    /// </summary>
    public static string GetOpenactionName(int id, string defaultVale = "") => OpenactionData.Get(id) is { } row ? String0(row.Name) : defaultVale;
    public static int GetOpenactionLevel(int id) => OpenactionData.Get(id)?.level ?? 0;
    public static string GetOpenactionDescribe(int id, string defaultVale = "") => OpenactionData.Get(id)?.Describe ?? defaultVale;
    public static string GetOpenactionDescribe2(int id, string defaultVale = "") =>
        OpenactionData.Get(id) is { } row ? String0(row.Describe2) : defaultVale;
    public static ulong Getteams_baseExp(int id, ulong defaultVale = 0) => teams_baseData.Get(id)?.Exp ?? defaultVale;
    public static int Getteams_baseExpCorrProt(int id, int defaultVale = 0) => teams_baseData.Get(id)?.ExpCorrProt ?? defaultVale;
    public static int Getteams_baseExpCorrDiff(int id, int defaultVale = 0) => teams_baseData.Get(id)?.ExpCorrDiff ?? defaultVale;
    public static int Getteams_baseEquipCons(int id) => teams_baseData.Get(id)?.EquipCons ?? 0;
    public static int Getteams_baseEquipAddLevel(int id) => teams_baseData.Get(id)?.EquipAddLevel ?? 0;

    /// <summary>A player's avatar image, or the default one of a career.</summary>
    public static string GetPlayerHeadIcon(int id, int careerID = 0)
    {
        // An avatar with this id wins over the career. Otherwise the table is scanned for the
        // first row whose Character equals careerID, so with several matches the order of the keys
        // decides. A careerID of 0 skips the scan.
        if (PHeadBaseData.Get(id) is { } head) return head.Icon;
        if (careerID > 0)
            foreach (var key in PHeadBaseData.Keys() ?? [])
                if (PHeadBaseData.Get(key) is { } other && other.Character == careerID) return other.Icon;
        return "";
    }

    public static Sprite? GetPlayerHeadIconTexture(int id, int careerID) =>
        SpriteLoader.CreateSprite("Atlas998/" + GetPlayerHeadIcon(id, careerID), true);
}
