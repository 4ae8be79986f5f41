/*
 * Answers script queries from the design tables, mainly by fetching one row and returning one
 * column, with a neutral value such as 0, an empty string or null if the row is missing. Tables
 * with several key parts use a string joined by underscores, so the order of the parts matters.
 * Names and descriptions are stored as keys that String0 and String1 turn into text. Some
 * functions walk several rows instead, for prices, dungeon chains, time spans and experience, and
 * these depend on how the rows are numbered or ordered. Live state comes in only through
 * TaskManager and CSGuideManager.
 */
namespace Mirad;

/// <summary>Queries of the design tables for dungeons, stages, tasks, ranks and the guidance book.</summary>
public static partial class LuaCallCS
{
    /// <summary>
    /// The default replaces only a missing row. If the row exists but its list is null, the result
    /// is null; GetDungeonBaseConsume works the same way.
    /// </summary>
    public static List<int>? GetDungeonBaseOder(int id, List<int>? defaultVale = null) =>
        DungeonBaseNewData.Get(id) is { } row ? row.Oder : defaultVale;
    public static string? GetDungeonBaseName(int id) => DungeonBaseNewData.Get(id) is { } row ? String0(row.DungeonName) : null;
    public static string GetDungeonBaseBossName(int id) => GetMonsterName(GetDungeonBaseMonsterShowId(id));
    /// <summary>
    /// Takes the first monster of the list, or 0 if the row is missing or the list is empty.
    /// GetDungeonBaseBossName looks up its name by this id.
    /// </summary>
    public static int GetDungeonBaseMonsterShowId(int id) => DungeonBaseNewData.Get(id)?.MonsterShow is [var first, ..] ? first : 0;
    public static List<List<int>>? GetDungeonBaseConsume(int id, List<List<int>>? defaultVale = null) =>
        DungeonBaseNewData.Get(id) is { } row ? row.Consume : defaultVale;
    public static int GetDungeonBaseBattlePoint(int id) => DungeonBaseNewData.Get(id)?.BattlePoint ?? 0;
    public static List<List<int>>? GetDungeonBaseModel(int id) => DungeonBaseNewData.Get(id)?.Model;
    public static List<List<int>>? GetDungeonBaseShowEquip(int id) => DungeonBaseNewData.Get(id)?.ShowEquip;
    public static List<List<int>>? GetDungeonBaseShowItem(int id) => DungeonBaseNewData.Get(id)?.ShowItem;
    public static List<List<int>>? GetDungeonBaseFirstItem(int id) => DungeonBaseNewData.Get(id)?.FirstItem;
    public static List<List<int>>? GetDungeonBaseFirstEquip(int id) => DungeonBaseNewData.Get(id)?.FirstEquip;
    public static List<List<int>>? GetDungeonBaseEntryCond(int id) => DungeonBaseNewData.Get(id)?.EntryCond;
    public static int GetDungeonBaseMapID(int dbid) => DungeonBaseNewData.Get(dbid)?.MapID ?? 0;

    public static string MapsettingNameString(int id) => String0(MapsettingData.Get(id)?.Name);
    /// <summary>
    /// Returns the stored name as it is, while MapsettingNameString passes it through String0.
    /// </summary>
    public static string MapsettingName(int id) => MapsettingData.Get(id)?.Name ?? "";
    public static int MapsettingMapAi(int id) => GetMapSettingMapAi(id);
    public static List<int>? GetMapsettingMapStage(int id) => MapsettingData.Get(id)?.MapStage;
    public static List<List<int>>? MapStageTarget(int id) => MapStageData.Get(id)?.StageTarget;
    public static List<int>? GetStageTargetSuccessTo(int id) => MapStageData.Get(id)?.StageTargetSuccessTo;
    public static List<int>? GetStageTargetFailTo(int id) => MapStageData.Get(id)?.StageTargetFailTo;
    public static string GetStageTargetSuccessString(int id) => MapStageData.Get(id)?.STRING1 ?? "";
    public static string GetStageTargetFailString(int id) => MapStageData.Get(id)?.STRING2 ?? "";

    /// <summary>The monsters of a wave.</summary>
    public static List<List<int>>? GetMapMonsterList(int id, int born, int monsterDiff) => MapMonsterData.Get($"{id}_{born}_{monsterDiff}")?.Monster;

    public static int Gettasktype(int id, int defaultVale = 0) => TaskData.Get(id)?.type ?? defaultVale;
    public static int GettaskName(int id, int defaultVale = 0) => TaskData.Get(id)?.task_name ?? defaultVale;
    public static int Gettasktarget_type(int id, int defaultVale = 0) => TaskData.Get(id)?.target_type ?? defaultVale;
    public static int Gettasktarget_num(int id, int defaultVale = 0) => TaskData.Get(id)?.target_num ?? defaultVale;
    public static int Gettasktarget_num1(int id, int defaultVale = 0) => TaskData.Get(id)?.target_num1 ?? defaultVale;

    /// <summary>The description of a task, with its progress if it has a counter.</summary>
    public static string Gettasktask_desstring(int id, string defaultVale = "")
    {
        if (TaskData.Get(id) is not { } task) return defaultVale;
        var text = String0(task.task_desid);
        // Only a shownumber of 1 adds the counter.
        if (task.shownumber != 1) return text;
        var progress = TaskManager.Instance.GetCurProgress(id);
        // The progress of a task that isn't accepted yet is negative.
        return $"{text}({(progress > 0 ? progress : task.TaskProgressShow)}/{task.target_num})";
    }

    public static string Gettasktask_namestring(int id, string defaultVale = "")
    {
        if (TaskData.Get(id) is not { } task) return defaultVale;
        var name = String0(task.task_nameid);
        // If the task has a type name, that text serves as the template and the task's own name is
        // inserted into it.
        return string.IsNullOrEmpty(task.task_typenameid) ? name : String1(task.task_typenameid, name);
    }

    public static string GetTaskChapterName(int id) => String0(TaskChapterData.Get(id)?.chaptername);
    public static string GetTaskChapterDes(int id) => String0(TaskChapterData.Get(id)?.chaptedescriber);

    public static int GetLoginRewardDataCount()
    {
        // Only a missing key list is logged; an empty one simply gives 0.
        if (LoginRewardData.Keys() is { } keys) return keys.Count;
        Log.Error("LoginReward.xlsm is empty!");
        return 0;
    }

    /// <summary>
    /// The -1 tells a missing row from a level of 0.
    /// </summary>
    public static int GetLoginRewardLevel(int id) => LoginRewardData.Get(id)?.Level ?? -1;

    /// <summary>The price of the n-th purchase; the table omits entries whose price equals the previous one.</summary>
    public static int GetConsumptionTimeCostCurrCons(int id, int index)
    {
        // The cap also bounds the search below, which goes down one index at a time.
        index = Math.Min(index, short.MaxValue); // The table counts no further.
        do
        {
            // Searches backwards for the entry that still applies: with entries 1 and 3, purchase
            // 5 tries 5, 4 and 3 and gets the price of 3. An index of 1 or less is tried just
            // once.
            if (ConsumptionTimeData.Get($"{id}_{index}") is { } row) return row.CostCurrCons;
        } while (index-- > 1);
        return 0;
    }

    /// <summary>
    /// Unlike the price, this needs the exact entry; an omitted one gives 0.
    /// </summary>
    public static int GetConsumptionTimeCostCurrType(int id, int index) => ConsumptionTimeData.Get($"{id}_{index}")?.CostCurrType ?? 0;
    /// <summary>
    /// Counts the stored rows, so omitted purchases with an unchanged price aren't included.
    /// </summary>
    public static int GetConsumptionTimeTargetIdMaxCount(int id) =>
        Rows(ConsumptionTimeData.Keys(), ConsumptionTimeData.Get).Count(row => row.ID == id);
    public static int GetGuideId() => CSGuideManager.Instance.ShownGuideId;
    public static int GetGuideChangeUI(int guideid) => GuideData.Get(guideid)?.ChangeUI ?? 0;

    /// <summary>The number of dungeons in a chain of unlocks.</summary>
    public static int GetEliteMaxDungeonCount(int mapAI)
    {
        // The chain starts at the first initial dungeon of the chapter with the key mapAI_1.
        // Without one, the count is 0.
        if (DungeonChapterData.Get($"{mapAI}_1")?.DunInitID is not [var id, ..]) return 0;
        // A chain may contain a cycle.
        HashSet<int> passed = [id];
        while (DungeonBaseNewData.Get(id)?.OpenNext is [not 0 and var next, ..] && passed.Add(next)) id = next;
        // The set holds each dungeon once, including the first. For 101, 102, 103 and back to 101,
        // adding 101 again fails, the loop ends and the count is 3. A next id of 0 also ends the
        // chain.
        return passed.Count;
    }

    public static short GetEliteMaxTime(int id) => DungeonBaseNewData.Get(id)?.MaxTime ?? 0;
    /// <summary>
    /// Uses the first cost whose second number is 2 and returns its fourth: [1, 2, 0, 6] gives 6.
    /// The pattern requires at least four numbers, which keeps the index 3 in range.
    /// </summary>
    public static int GetEliteVitConsume(int id) => DungeonBaseNewData.Get(id)?.Consume?.Find(cost => cost is [_, 2, _, _, ..])?[3] ?? 0;
    /// <summary>
    /// Only the first entry of CleanItem counts: its first number is the item, and its second is
    /// the amount returned by GetEliteSweepTicketConsume.
    /// </summary>
    public static int GetEliteSweepTicketId(int id) => DungeonBaseNewData.Get(id)?.CleanItem is [[var item, ..], ..] ? item : 0;
    public static int GetEliteSweepTicketConsume(int id) => DungeonBaseNewData.Get(id)?.CleanItem is [[_, var count, ..], ..] ? count : 0;
    public static string GetEliteBossSimpleTips(int id) => ElitistcopyData.Get(id)?.Simplestrategy ?? "";
    public static string GetEliteBossDetailTips(int id) => ElitistcopyData.Get(id)?.Detailedstrategy ?? "";

    /// <summary>The condition that unlocks a dungeon: another dungeon, or a level.</summary>
    public static string GetEliteUnlockTips(int id) => DungeonBaseNewData.Get(id)?.EntryCond?[0] switch
    {
        [_, 3, var other, ..] => DungeonBaseNewData.Get(other) is { } first ? String1("Elitist_copy2", String0(first.DungeonName)) : "",
        [_, 1, var level, ..] => String1("NewMiaoShuDesc18", level),
        _ => "",
    };

    public static List<DungeonBaseNewData> GetAcquireData() =>
        [.. Rows(DungeonBaseNewData.Keys(), DungeonBaseNewData.Get).Where(row => row.Type == 21)];

    /// <summary>The rank for a score. The first one has no minimum.</summary>
    public static string GetFight1V1NameByScore(int score)
    {
        var ranks = Rows(Fight1V1BaseData.Keys(), Fight1V1BaseData.Get).ToList();
        // The number of later ranks reached in a row is also the index of the result, so rows must
        // be sorted by rising Param3. With minimums of 100 and 200 after the first rank, a score
        // of 150 gives index 1, and exactly 200 gives index 2.
        return ranks.Count == 0 ? "" : String0(ranks[ranks.Skip(1).TakeWhile(rank => rank.Param3 <= score).Count()].Name);
    }

    /// <summary>The time spans in which a function is announced: start and end alternate.</summary>
    public static List<int> GetFunctionForeTime(int funcOpenID)
    {
        var times = new List<int>();
        // Entries must be numbered from 1 without gaps, as the first missing one ends the list.
        // Spans 10 to 20 and 30 to 40 give [10, 20, 30, 40].
        for (var i = 1; FunctionForeData.Get($"{funcOpenID}_{i}") is { } row; i++)
            times.AddRange([row.TimeStart, row.TimeEnd]);
        return times;
    }

    /// <summary>
    /// Takes the last key rather than the largest, so the table must be sorted by level.
    /// </summary>
    public static int GetPlayerMaxLevel() => ExpDistributionData.Keys() is [.., var last] ? last : 0;
    /// <summary>
    /// The table stores ten-thousandths: 12500 becomes 1.25. A missing row gives 999.
    /// </summary>
    public static float GetPlayerArenaFight(int id) => ExpDistributionData.Get(id) is { } row ? row.ArenaFight / 10000f : 999;

    public static List<List<sbyte>>? GetPantheonRequire(int id) => PantheonBaseData.Get(id)?.require;
    public static int GetPanthonStrengthNeedExp(int pos, int lv) => PantheonEquipStrengthData.Get($"{pos}_{lv}")?.NeedExp ?? 0;
    public static List<List<int>>? GetPantheonStrengthAttr(int pos, int lv) => PantheonEquipStrengthData.Get($"{pos}_{lv}")?.StrengthAttribute;

    /// <summary>The total experience from a level to the maximum.</summary>
    public static int GetPanthonStrengthMaxNeedExp(int pos, int lv)
    {
        for (var sum = 0; ; lv++)
        {
            // A gap in the levels throws, since skipping it would give a total that is too low.
            var row = PantheonEquipStrengthData.Get($"{pos}_{lv}") ?? throw new KeyNotFoundException($"PantheonEquipStrength has no row {pos}_{lv}.");
            if (lv >= row.MaxLv) return sum;
            sum += row.NeedExp;
        }
    }

    public static List<List<int>>? GetOpenCondition(short shopId) => ShopShowData.Get(shopId)?.OpenCondition;
    public static int GetGeniusLvGeniusAttrId(byte id, byte num, byte index) => GeniusLvData.Get($"{id}_{num}_{index}")?.GeniusAttr ?? 0;
    public static string GetGeniusAttrName(int id) => String0(GeniusAttrData.Get(id)?.Name);
    public static string GetGeniusAttrDes(int id) => String0(GeniusAttrData.Get(id)?.Des);
    public static string GetGeniusAttrIcon(int id) => GeniusAttrData.Get(id)?.Icon ?? "";

    /// <summary>
    /// The row count equals the highest id only as long as ids run from 1 without gaps.
    /// </summary>
    public static int GetGameGuidanceDirMaxId() => GameGuidanceDIRData.Count;
    public static string GetGameGuidanceDirIcon(int id) => GameGuidanceDIRData.Get(id)?.Icon1 ?? "";
    public static string GetGameGuidanceDirDescribe(int id) => String0(GameGuidanceDIRData.Get(id)?.Describe1);
    /// <summary>
    /// The limit is read from the first story row alone.
    /// </summary>
    public static int GetGameGuidanceStoryMaxNum() => GameGuidanceStoryData.Get("1_1_1")?.LimitID ?? 0;

    /// <summary>
    /// Scans the whole table and keeps its order; an unknown id gives an empty list.
    /// </summary>
    public static List<GameGuidanceStoryData> GetGameGuidanceStoryList(int id) =>
        [.. Rows(GameGuidanceStoryData.Keys(), GameGuidanceStoryData.Get).Where(row => row.ID == id)];
}
