/*
 * Checks lookups of LuaCallCS that have to walk over several table rows, each with a small table
 * whose answer can be counted by hand. Table turns CSV lines into the binary form and puts them
 * into a dictionary, and the constructor makes ConfigManager open its files from there. A test
 * therefore fills its tables first and queries afterwards. Two tests also write a text table and
 * create the TextManager before they ask for results.
 */
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

/// <summary>Script functions that query several rows of the design tables.</summary>
public sealed class TableLookupTests : ClientTest
{
    private readonly Dictionary<string, byte[]> _tables = [];

    /// <summary>
    /// The dictionary is searched at the moment a file is opened, so tables added later by the test
    /// are found. A table that the test did not provide opens as null.
    /// </summary>
    public TableLookupTests() => ConfigManager.Open = file => _tables.TryGetValue(file, out var bytes) ? new MemoryStream(bytes) : null;

    [Theory]
    [InlineData(1, 3)]
    [InlineData(3, 5)]
    [InlineData(4, 5)] // The last refinement counts without a change, too.
    public void A_companion_s_skill_improves_at_the_next_refinement_that_lists_more(short from, int refinement)
    {
        // The skill levels of the five refinements are 1, 1, 2, 2, 3. From refinement 1 the level
        // 1 is first exceeded at 3, and from 3 the level 2 is first exceeded at 5.
        Table("HallowsAwakenNew", "Index,LvMax,SkillLv,ID", "7_1,5,1,1", "7_2,5,1,2", "7_3,5,2,3", "7_4,5,2,4", "7_5,5,3,5");
        Assert.Equal(HallowsAwakenNewData.Get($"7_{refinement}"), LuaCallCS.GetHolyNextSkillData(7, from, 0));
    }

    [Theory]
    [InlineData(1, 3)]
    [InlineData(3, 3)] // No change up to the last.
    [InlineData(4, 5)] // The next is the last.
    public void The_next_change_of_any_skill_is_found(short from, int refinement)
    {
        // The second skill rises at refinement 3 and nothing changes later. Starting from 1
        // therefore gives 3, while starting from 3 finds no change and gives 3 itself.
        Table("HallowsAwakenNew", "Index,LvMax,SkillLv", "7_1,5,1 1", "7_2,5,1 1", "7_3,5,1 2", "7_4,5,1 2", "7_5,5,1 2");
        Assert.Equal(refinement, LuaCallCS.GetHolyNextChangeSkillHolyLv(7, from));
    }

    [Theory]
    [InlineData(2, 5)]
    [InlineData(6, 6)] // It does not improve any more.
    [InlineData(10, 10)]
    [InlineData(11, 0)]
    public void The_level_of_a_weapon_s_next_skill_is_found(short from, int level)
    {
        // Levels 1 to 4 have skill 1 and levels 5 to 10 have skill 2, so level 2 leads to 5. Level
        // 11 has no row, which gives 0.
        Table("WeaponLevelNew", ["Index,LevelMax,SkillLv", .. Enumerable.Range(1, 10).Select(lv => $"3_{lv},10,{(lv < 5 ? 1 : 2)}")]);
        Assert.Equal(level, LuaCallCS.GetWeaponNextSkillLvNeedLv(3, from));
    }

    [Theory]
    [InlineData(650, 500)]
    [InlineData(900, 800)]
    [InlineData(100, 800)] // No level is reached: the highest one.
    public void Gifts_depend_on_the_world_level(int world, int level)
    {
        // The highest row that is not above the world level counts: 650 lies between 500 and 800
        // and gives 500.
        Table("WeekFinancing", "Index,WorldlLv", "300_1,300", "500_1,500", "800_1,800");
        Assert.Equal(level, LuaCallCS.GetWeekFinancingGiftCurrWorldLvIndex(world));
    }

    [Theory]
    [InlineData(3, 30)]
    [InlineData(int.MaxValue, 30)]
    [InlineData(2, 10)]
    [InlineData(0, 0)]
    [InlineData(int.MinValue, 0)]
    [InlineData(0, 7, 6)] // A row for the time 0 counts for that alone.
    [InlineData(1, 0, 6)]
    public void Times_without_a_price_cost_as_much_as_the_one_before(int time, int price, int id = 5)
    {
        // For id 5 the time 2 has no row and takes the 10 of time 1, and times after 3 keep the
        // 30. Nothing comes before time 1, so 0 and negative times cost 0. For id 6 the row of
        // time 0 is not carried on to time 1.
        Table("ConsumptionTime", "Index,ID,CostCurrCons", "5_1,5,10", "5_3,5,30", "6_0,6,7");
        Assert.Equal(price, LuaCallCS.GetConsumptionTimeCostCurrCons(id, time));
    }

    [Theory]
    [InlineData(12, 3)] // The one that is missing is counted too.
    [InlineData(11, 2)]
    [InlineData(10, 2)]
    public void Linked_dungeons_are_counted_once_each(int afterTheSecond, int count)
    {
        Table("DungeonChapter", "Index,DunInitID", "2_1,10");
        // The chain starts at 10 and goes on to 11. If 11 leads to 12, which has no row, the count
        // is 3; if it leads to itself or back to 10, the walk must end with 2.
        Table("DungeonBaseNew", "ID,OpenNext", "10,11", $"11,{afterTheSecond}");
        Assert.Equal(count, LuaCallCS.GetEliteMaxDungeonCount(2));
    }

    [Fact]
    public void Awakened_skills_are_searched_up_to_the_given_level()
    {
        Table("ArmsAwakenNew", "Index,SkillLv", "7_1,1 1", "7_2,1 1", "7_3,1 1", "7_4,1 2");
        // The last argument is a position counted from 0: at position 1 the level goes from 1 to 2
        // in row 4. With the search limited to row 3 the change is out of reach and the result is
        // 0, and position 9 gives 0 too but logs an error.
        Assert.Equal(4, LuaCallCS.GetDENextUpSkillInfo(7, 1, 4, 1));
        Assert.Equal(0, LuaCallCS.GetDENextUpSkillInfo(7, 1, 3, 1));
        Assert.Equal(0, LuaCallCS.GetDENextUpSkillInfo(7, 1, 4, 9));
        ExpectError("out of bound,ID:7:pos:9");
    }

    [Theory]
    [InlineData(4, 0, 0, "+40 +35 +5")] // The third number does not grow.
    [InlineData(15, 0, 0, "+100 +65 +5")] // There is no level above the last.
    [InlineData(4, 1, 4, "40 35 5")]
    [InlineData(4, 1, 3, "+40 +35 5")]
    public void Skills_are_described_with_the_numbers_of_their_level(int level, int other, int otherLevel, string text)
    {
        // LvValue holds the growth over all nine steps from level 1 to 10. At level 4 the first
        // number is 10 + 90 / 9 * 3 = 40 and the second 20 + 45 / 9 * 3 = 35; level 15 is treated
        // as 10 and gives 100 and 65.
        Table("SkillBase", "ID,Desc,Desc_Para,LvMax,LvValue", "1,Blow,10 20 5,10,90 45 100");
        Write("GenerateData/Text.bin", TextTable.FromCsv([("texts.csv", "key,EN_US\nBlow,{0} {1} {2}")]).Single().Bytes);
        TextManager.Create();
        // A plus stands for the colour tag. Compared with level 3, where the numbers are 30, 30
        // and 5, just the first two are coloured; compared with level 4 itself none is.
        Assert.Equal(text, LuaCallCS.GetSkillSkillInfoString(1, level, other, otherLevel).Replace("<color=#11ff00>", "+").Replace("</color>", ""));
    }

    [Fact]
    public void The_trading_house_lists_variants_of_equipment_and_priced_items()
    {
        const string any = "-1,-1,-1,-1,-1,-1,-1,-1";
        const string columns = "ItemType,DetailedType,DetailedType2,DetailedType3,UseType,UseParam1,UseParam2,UseParam3";
        // Cutting two characters off the text removes its first -1, so that another item type can
        // take that place. Leaf 2 is covered by two rows, one for type 8 and one for type 7.
        Table("ItemTrade", $"Index,Part2Max,{columns}", $"3_1_1,1,{any}", $"3_2_1,3,8{any[2..]}", $"3_2_3,1,7{any[2..]}");
        Table("Item", "ID,ItemType,PriceType", "1,8,", "2,7,1 5", "3,7,", "4,6,1 5");
        // Item 1 has three variants, and the second is not listed because its price is 0. Item 3
        // has no price at all and is missing from the results as well.
        Table("EquipTrade", "ID,ChaStar,PriceType", "1,1 3;2 3;1 5,1 100;1 0;1 50");
        Write("GenerateData/Text.bin", TextTable.FromCsv([("texts.csv", "key,EN_US\nA,B")]).Single().Bytes);
        TextManager.Create();

        Assert.Equal("1/0 1/2 2/0 4/0", Search(0, -1));
        Assert.Equal("1/0 1/2 2/0", Search(2, -1));
        // Star 5 leaves only the variant with the index 2 of item 1, whereas item 2, which has no
        // variants, stays in the list.
        Assert.Equal("1/2 2/0", Search(2, 5));
        Assert.Null(Search(5, -1));

        string? Search(int leaf, int star)
        {
            // The filter reaches the function as a Lua table, so it is built by a small script.
            // Fields set to -1 do not restrict the search. Double braces insert the C# values, and
            // single ones belong to Lua.
            Write("Scripts/filter.lua", $$"""
                local filter = { curUITreeI = 3, curUITreeJ = {{leaf}}, star = {{star}} }
                for _, name in ipairs { "equipCharacter", "itemType", "DetailedTypeFind", "DetailedType2Find", "DetailedType3Find", "UseTypeFind",
                  "UseParam1Find", "UseParam2Find", "UseParam3Find", "character", "oder" } do filter[name] = -1 end
                return filter
                """);
            using var filter = LuaScriptManager.GetInstance().RunIns("filter.lua")!;
            return LuaCallCS.BourseFilterItem(filter, "") is { } found ? string.Join(" ", found.Select(entry => $"{entry.itemid}/{entry.index}"))
                : null;
        }
    }

    /// <summary>
    /// The key must equal the path under which ConfigManager asks for the table.
    /// </summary>
    private void Table(string name, params string[] lines) =>
        _tables[$"GenerateData/{name}.bin"] = TableFile.FromCsv($"{name}.csv", string.Join("\n", lines));
}
