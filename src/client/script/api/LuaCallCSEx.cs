/*
 * Lets scripts read design tables and UI geometry through raw Lua functions. Reg registers them
 * under the class name; each one reads its arguments from the Lua stack, pushes its results and
 * returns how many there are. Lists become Lua tables, built with the TableBuilder helpers. Where
 * a row is missing, most functions push nothing, but some push fixed values so that scripts get a
 * complete result. The only state kept between calls is the index of recipes by item, which the
 * first query fills.
 */
using static Mirad.LuaNative;
using static Mirad.TableBuilder;

namespace Mirad;

/// <summary>Queries of the design tables that return Lua tables. Missing rows return nothing.</summary>
public static class LuaCallCSEx
{
    /// <summary>
    /// Recipes by the item they produce, whereas the design table has its own keys.
    /// GetSyntItemNewId fills it.
    /// </summary>
    private static readonly Dictionary<int, SyntItemNewData> syntItemNewDatabs = [];

    private static ObjectTranslator Translator => ObjectTranslatorPool.Share;

    /// <summary>
    /// The texts are the names that scripts call, so renaming a method that is listed with nameof
    /// changes its script name too. The number is the highest argument index that the function
    /// reads, or -1 if it reads none.
    /// </summary>
    public static void Reg(nint L) => RawFunctions.Register(L, nameof(LuaCallCSEx),
    [
        new(nameof(GetTransformSizeDelta), 1, GetTransformSizeDelta),
        new(nameof(GetLoginRewardItemByBoxID), 2, GetLoginRewardItemByBoxID),
        new("GetTitleAttribute", 1, L => PushListKV(L, titleData.Get(Int(L))?.Attribute)),
        new(nameof(GetvipLevelShowItem), 1, GetvipLevelShowItem),
        new("GetEquipSuitItem", 2, L => PushList(L, EquipSuitData.Get($"{Int(L)}_{Int(L, 2)}")?.Item)),
        new(nameof(GetCharacterSwitchActivationWay), 1, GetCharacterSwitchActivationWay),
        new(nameof(GetDungeonBaseConqItemConqCoin), 1, GetDungeonBaseConqItemConqCoin),
        new(nameof(GetSweepPoint), 1, GetSweepPoint),
        new(nameof(GetComponentPositionByCanvase), 2, GetComponentPositionByCanvase),
        new("GetGemBaseAttribute", -1, _ => 0),
        new("GetLoveEngaIDS", -1, L => PushList(L, LoveEngaData.Keys())),
        new("GetLoveEngaCost", 1, L => PushListKV(L, LoveEngaData.Get(Int(L))?.Cons, 2, 3)),
        new("GetLoveEngaPointFW", 1, L => PushKeyedLists(L, LoveEngaData.Get(Int(L))?.PointFW)),
        new("GetLoveEngaPointInte", 1, L => PushKeyedLists(L, LoveEngaData.Get(Int(L))?.PointInte)),
        new("GetLoveEngaEndAward", 1, L => PushListKV(L, LoveEngaData.Get(Int(L))?.EndAward, 1, 2)),
        new("GetLoveTaskIDS", -1, L => PushList(L, LoveTaskData.Keys())),
        new("GetGlobalSetupTextParam2", 1, L => PushListList(L, globalSetupTextData.Get(ObjectTranslator.GetAsText(L, 1) ?? "")?.Param2)),
        new("GlobalSetupTextArtiAColor", -1, L => PushListList(L, globalSetupTextData.Get("ArtiAColor")?.Param2)),
        new(nameof(GetSyntItemNewId), 1, GetSyntItemNewId),
    ]);

    private static int Int(nint L, int index = 1) => ObjectTranslator.GetAsInt(L, index);

    /// <summary>
    /// Pushes the values in order and returns their count, so a function can return this call
    /// directly as its number of results.
    /// </summary>
    private static int Push(nint L, params ReadOnlySpan<int> values)
    {
        foreach (var value in values) lua_pushinteger(L, value);
        return values.Length;
    }

    private static int GetTransformSizeDelta(nint L)
    {
        var o = Translator.GetObject(L, 1);
        // The table is created before the check, because both paths fill it: on a wrong object the
        // script still gets x and y, both 0, besides the logged error.
        New(L, 0, 2);
        if (o is RectTransform rect && rect != null)
        {
            PushKV(L, "x", rect.SizeDelta.x);
            PushKV(L, "y", rect.SizeDelta.y);
            return 1;
        }
        Log.Error($"call function error LuaCallCSEx.GetTransformSizeDelta ,param is {o}");
        PushKV(L, "x", 0);
        PushKV(L, "y", 0);
        return 1;
    }

    /// <summary>The content of a login reward's box: an item, or else a currency.</summary>
    private static int GetLoginRewardItemByBoxID(nint L)
    {
        // An unknown reward gives three zeros, not an empty result, so scripts can read three
        // values in each case.
        if (LoginRewardData.Get(Int(L)) is not { } reward) return Push(L, 0, 0, 0);
        var box = Int(L, 2);
        // Entries are [box, id, count]. For box 2, the item [2, 5001, 10] gives 5001, 5001, 10. An
        // item with count 0 gives way to a currency of the same box.
        var item = reward.Item?.Find(list => list[0] == box);
        if (item is not null && item[2] != 0) return Push(L, item[1], item[1], item[2]);
        var coin = reward.Coin?.Find(list => list[0] == box);
        if (coin is not null) return Push(L, coin[1], coin[1], coin[2]);
        // No currency was found either. An item with count 0 still reports its id; without an item
        // the id is 0.
        var id = item?[1] ?? 0;
        return Push(L, id, id, 0);
    }

    private static int GetvipLevelShowItem(nint L)
    {
        var level = Int(L);
        if (vipLevelNewData.Get(level)?.ShowItem is not { } items)
        {
            Log.Error("VIPData ShowItem is Null:" + level);
            return 0;
        }
        New(L, items.Count);
        for (var i = 0; i < items.Count; i++)
        {
            New(L, 2);
            PushKV(L, 1, items[i][0]);
            PushKV(L, 2, items[i][1]);
            // The inner table is on top of the stack and the outer one below it at -2. The call
            // stores the inner table and pops it, so the outer one is on top for the next round.
            // Lua arrays start at 1, hence i + 1.
            lua_rawseti(L, -2, i + 1);
        }
        return 1;
    }

    private sealed class ActivationWay
    {
        public int level, vip;
        /// <summary>
        /// The two lists run in parallel: an item and its count have the same index, so they must
        /// be added together.
        /// </summary>
        public readonly List<int> needitems = [], needitemcounts = [];
    }

    /// <summary>The ways to unlock a career, each as {group, level, vip, need = {item = count}}.</summary>
    private static int GetCharacterSwitchActivationWay(nint L)
    {
        if (CharacterSwitchData.Get(Int(L)) is not { } career)
        {
            Log.Error("获取CharacterSwitchData 配置失败"); // "Reading CharacterSwitchData failed"
            return 0;
        }
        if (career.ActivationWay is not { Count: > 0 } lists) return 0;
        // Keeps the groups in the order in which they first appear, which is also their order in
        // the result.
        var groups = new OrderedDictionary<int, ActivationWay>();
        foreach (var list in lists)
        {
            if (!groups.TryGetValue(list[0], out var condition)) groups.Add(list[0], condition = new ActivationWay());
            // Entries are [group, kind, value], plus a count for items. [1, 1, 50], [1, 3, 2001,
            // 5] and [2, 2, 6] give group 1 with level 50 and need {[2001] = 5}, and group 2 with
            // vip 6. Other kinds add nothing, but their group is still listed.
            switch (list[1])
            {
                case 1: condition.level = list[2]; break;
                case 2: condition.vip = list[2]; break;
                case 3 or 4:
                    condition.needitems.Add(list[2]);
                    condition.needitemcounts.Add(list[3]);
                    break;
            }
        }
        New(L, groups.Count);
        var place = 0;
        foreach (var (group, condition) in groups)
        {
            New(L, 0, 5);
            PushKV(L, "group", group);
            PushKV(L, "level", condition.level);
            PushKV(L, "vip", condition.vip);
            // Without items the field "need" is left out, so scripts see nil there and not an
            // empty table.
            if (condition.needitems.Count > 0)
            {
                Translator.Push(L, "need");
                New(L, 0, condition.needitems.Count);
                foreach (var (item, count) in condition.needitems.Zip(condition.needitemcounts)) PushKV(L, item, count);
                // The key "need" and its table were pushed in this order above the group's table,
                // which is therefore at -3. The call pops both.
                lua_rawset(L, -3);
            }
            lua_rawseti(L, -2, ++place);
        }
        return 1;
    }

    /// <summary>The rewards for conquering a dungeon, each as {Index, Itemid, Count, Need}.</summary>
    private static int GetDungeonBaseConqItemConqCoin(nint L)
    {
        const int currencies = 1000; // Ids below 100 are currencies; their items have the id plus 1000.
        if (DungeonBaseNewData.Get(Int(L)) is not { } dungeon) return 0;
        New(L);
        var place = 0;
        // Only the first entry of each index is used. A dungeon without rewards gives an empty
        // table, an unknown dungeon gives nothing.
        foreach (var list in (dungeon.ConqItem ?? []).DistinctBy(list => list[0]))
        {
            New(L, 0, 4);
            PushKV(L, "Index", list[0]);
            // The order in the table differs from that of the fields: [1, 3, 5, 200] is Index 1,
            // Need 3, Itemid 1005, Count 200.
            PushKV(L, "Itemid", list[2] < 100 ? list[2] + currencies : list[2]);
            PushKV(L, "Count", list[3]);
            PushKV(L, "Need", list[1]);
            lua_rawseti(L, -2, ++place);
        }
        return 1;
    }

    /// <summary>The two values of the highest step that is reached; nothing below the first one.</summary>
    private static int GetSweepPoint(nint L)
    {
        var value = Int(L);
        // Takes the last matching entry in table order, so the steps must be sorted upwards. With
        // [10, 1, 2] and [20, 3, 4], a value of 15 gives 1, 2 and a value of 5 gives nothing.
        var reached = globalSetupTextData.Get("SweepPoint")?.Param2?.FindLast(list => list[0] <= value);
        return reached is null ? 0 : Push(L, reached[1], reached[2]);
    }

    /// <summary>The bounds of an object on a panel's canvas: left, bottom, right, top.</summary>
    private static int GetComponentPositionByCanvase(nint L)
    {
        var panel = Translator.Get<UIScene>(L, 1);
        if (panel == null || panel.canvas == null) return 0;
        if (LuaCallCS.GetTranformType(Translator.Get<EngineObject>(L, 2)) is not RectTransform own)
            throw new ArgumentException("The object is not on a canvas.");
        var canvas = panel.canvas.GameObject;
        if (!LuaCallCS.ScreenPointToLocal((RectTransform)canvas.Transform, own.Position, canvas.Get<Camera>(), out var place))
            return 0;
        var rect = own.Rect;
        // The rect is relative to the object's own position, so the position on the canvas is
        // added. With X -50, width 100 and place.x 20, left is -30 and right is 70.
        lua_pushnumber(L, rect.X + place.x);
        lua_pushnumber(L, rect.Y + place.y);
        lua_pushnumber(L, rect.X + place.x + rect.Width);
        lua_pushnumber(L, rect.Y + place.y + rect.Height);
        return 4;
    }

    /// <summary>The recipe for an item, as its id and two types; 1, 1, 1 if there is none.</summary>
    private static int GetSyntItemNewId(nint L)
    {
        // Runs while the index is empty, so normally on the first call only. If several recipes
        // make the same item, TryAdd keeps the first.
        if (syntItemNewDatabs.Count == 0)
            foreach (var key in SyntItemNewData.Keys() ?? [])
                if (SyntItemNewData.Get(key) is { } recipe) syntItemNewDatabs.TryAdd(recipe.SyntItem, recipe);
        return syntItemNewDatabs.TryGetValue(Int(L), out var row) ? Push(L, row.ID, row.Type2, row.Type3) : Push(L, 1, 1, 1);
    }
}
