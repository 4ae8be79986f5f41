/*
 * Runs Lua expressions against small design tables and compares the answers as text. A test stores
 * its tables with Table, as CSV lines turned into the binary form, in a dictionary that
 * ConfigManager.Open reads instead of files. Evaluate then wraps the query in a script, runs it
 * through LuaScriptManager and returns one string made by the Lua function show. Tables must be
 * stored before the query runs. Some functions of LuaCallCS keep parsed tables in static fields,
 * so these are cleared before and after each case.
 */
using System.Reflection;
using Common;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

/// <summary>Texts, numbers and values of the design tables as scripts query them.</summary>
public sealed class ScriptAnswerTests : ClientTest
{
    /// <summary>
    /// The texts that the functions look up by key. Several expected results depend on them: Tagged
    /// puts brackets around a value, and Exact rounds to one decimal.
    /// </summary>
    private const string Texts = """
        key,EN_US
        Pair,{0}+{1}
        Exact,{0:0.0}
        Rope,Rope
        Tagged,[{0}]
        StepsLevel,step {0}
        arti_day,d
        HourText,h
        Recharge_Lxdl_Text,{0} days
        WildAuto_Desc22,{0}s
        WildAuto_Desc23,{0}m
        AutoExport1000,{0}h{1}m
        ReminderTip_Txt7,Rest
        Elitist_copy2,after {0}
        NewMiaoShuDesc18,level {0}
        BuffAttributeName14,Attack
        """;

    // Writes whatever an expression gives: lists of the game and tables in brackets, the latter with their keys in order.
    private const string Show = """
        local function show(value)
          local parts = {}
          if type(value) == "userdata" then
            for i = 0, value.Count - 1 do parts[i + 1] = show(value[i]) end
          elseif type(value) == "table" then
            for key, item in pairs(value) do parts[#parts + 1] = key .. "=" .. show(item) end
            table.sort(parts)
          else
            return math.type(value) == "float" and ("%g"):format(value) or tostring(value)
          end
          return "[" .. table.concat(parts, " ") .. "]"
        end
        local function all(...)
          local values = table.pack(...)
          for i = 1, values.n do values[i] = show(values[i]) end
          return table.concat(values, ", ")
        end
        local cs, ex, career = LuaCallCS, LuaCallCSEx, PropertiesCalculatorCS
        """;

    /// <summary>
    /// Table files by their path, as ConfigManager.Open asks for them. A path that isn't here
    /// yields null, which stands for a missing table.
    /// </summary>
    private readonly Dictionary<string, byte[]> _tables = [];

    public ScriptAnswerTests()
    {
        ConfigManager.Open = file => _tables.TryGetValue(file, out var bytes) ? new MemoryStream(bytes) : null;
        // The text table is stored after Open is replaced and before TextManager is created, so
        // that the manager finds these texts.
        Write("GenerateData/Text.bin", TextTable.FromCsv([("texts.csv", Texts)]).Single().Bytes);
        TextManager.Create();
        // A case that ran earlier in the process may have filled the static fields from other
        // tables.
        ClearCaches();
    }

    /// <summary>
    /// A placeholder without a value becomes empty if another argument follows, as in '{0}{1}' with
    /// nil and 'b'. StringFormat measures width and not characters: 灯笼夜 is too wide for 4 and is
    /// cut to one character and dots, while six Latin letters fit in 6.
    /// </summary>
    [Theory]
    [InlineData("cs.String2('Pair', 0.1 + 0.2, true), cs.String2('Pair', 2.0, nil), cs.String1('Exact', 12.345), cs.String1('Unknown', 1)",
        "0.3+True, 2+, 12.3, ")]
    [InlineData("cs.GetTextStrByNameWP2('Pair', 1, 2), cs.GetString('{0:D2}|{0,3}|{{', 7), cs.GetStringWithParams('{0}{1}', nil, 'b')",
        "1+2, 07|  7|{, b")]
    [InlineData("cs.StringFormat('abcdefghij', 6), cs.StringFormat('abcdef', 6), cs.StringFormat('灯笼夜', 4)", "abcd..., abcdef, 灯...")]
    [InlineData("cs.ReplaceString('aAa', 'a', 'b'), cs.RemoveNumber 'a1b22', #cs.GetSpaceString(3), cs.GetSpaceString(-1)", "bAb, ab, 6, ")]
    [InlineData("cs.isLegalNumber 'aZ9灯한ก', cs.isLegalNumber '', cs.isLegalNumber 'a_b', cs.isLegalNumber 'カ', cs.IsJPLetter(0x3105), "
        + "cs.IsJPLetter(0x3042)", "true, true, false, false, true, false")]
    [InlineData("cs.BlockKeywords 'abcd ab', cs.ContainsBlockKeywords 'xab', cs.ContainsBlockKeywords 'AB'", "**cd **, true, false")]
    [InlineData("cs.GetColorString(256, -1, 16), cs.StringToColor('#FF0000').g, cs.GetMd5String '', cs.GetMd5String 'a'",
        "00FF10, 0, , 0cc175b9c0f1b6a831c399e269772661")]
    [InlineData("cs.GetLoadingString(10), cs.GetLoadingString(11), cs.GetLoadingString(99)", "Rest, , ")]
    public void Texts_are_filled_in_and_checked(string query, string expected)
    {
        // The shorter word is matched first: 'abcd' becomes '**cd' through ab, and not '***d'
        // through abc.
        Table("offstring_Client", "ID,Text", "1,ab", "2,abc");
        // The interval includes its upper end, so level 10 still gets reminder 7. Level 11 falls
        // in a row without a reminder and 99 in no row; both give an empty text.
        Table("LoadingConfiguration", "ID,LevelInterval,Reminder", "1,,7", "2,1 10,7", "3,11 20,");
        Assert.Equal(expected, Evaluate(query));
    }

    /// <summary>
    /// The count is that of different placeholders, and they must start at 0: '{0}{0}' counts as
    /// one and '{1}{2}' doesn't fit 2. A digit in the plain text spoils the match, as '{0} 3 {1}'
    /// shows.
    /// </summary>
    [Theory]
    [InlineData("{0} and {1}", 2, true)]
    [InlineData("{0}{0}", 1, true)]
    [InlineData("{1}{2}", 2, false)]
    [InlineData("{0} 3 {1}", 2, false)]
    [InlineData("none", 0, true)]
    public void Placeholders_are_counted(string text, int count, bool fits) => Assert.Equal(fits, LuaCallCS.CheckStringFlag(text, count));

    /// <summary>
    /// An empty first colour falls back to the second one, but an unreadable one gives yellow and
    /// not the second. Digits writes red, green, blue and alpha, with FF for an alpha that was left
    /// out.
    /// </summary>
    [Theory]
    [InlineData("", "FF0000", "FF0000FF")]
    [InlineData("#00FF0080", "FF0000", "00FF0080")]
    [InlineData("nonsense", "FF0000", "FFEB04FF")]
    public void An_invalid_colour_is_yellow(string first, string second, string colour) =>
        Assert.Equal(colour, LuaCallCS.Digits(LuaCallCS.PickColorValue(first, second)));

    [Fact]
    public void A_format_without_its_argument_is_returned_unchanged()
    {
        // A lone nil counts as no argument at all, so the format comes back as it is and an error
        // is logged.
        Assert.Equal("{0}", Evaluate("cs.GetStringWithParams('{0}', nil)"));
        ExpectError("传入参数错误");
    }

    /// <summary>
    /// Shortened numbers are cut and not rounded, so 999999 gives 999.9K. GetNumberString rounds
    /// halves to the even neighbour: 2.5 gives 2 and 3.5 gives 4. On the main screen 172799 seconds
    /// are 47h, but from 172800 on the days count one more, hence 3d. In battle, hours round up
    /// only above the half: 5400 seconds are 1h and 5460 are 2h. Bits are counted from 0, so
    /// setting bit 1 of 5 gives 7.
    /// </summary>
    [Theory]
    [InlineData("cs.BigNumberFormat(9999), cs.BigNumberFormat(10000), cs.GetRankNumberString(12345), cs.BigNumberFormat(999999), "
        + "cs.BigNumberFormat(123456789)", "9999, 10K, 12.3K, 999.9K, 123.4M")]
    [InlineData("cs.GetExpAdditionNumberString(99999999999), cs.GetExpAdditionNumberString(200000000000), cs.BigNumberFormat(1000000000)",
        "99999999999, 200000M, 1000000000")]
    [InlineData("cs.GetNumberString(2.5), cs.GetNumberString(3.5), cs.GetPercent(1, 3), cs.GetPercentFloor(1, 3), cs.GetPercentFloor(1, 2)",
        "2, 4, 33%, 33.33%, 50%")]
    [InlineData("cs.BigNumberFormat(12345 * 1.5), cs.GetPercent(0, 0), cs.GetPercentFloor(5, 0), cs.GetTimeHMString(-5)", "18.5K, 0%, 0%, 0h0m")]
    [InlineData("cs.GetAttrStr(1, 1234), cs.GetAttrStr(2, 10000), cs.GetAttrStr(3, 7), cs.GetAttrValue(1, 2500), cs.GetAttrValue(2, 5000)",
        "12.34%, 50%, 7, 25, 0.33")]
    [InlineData("cs.CovertTimeToString(3661), cs.CovertTimeToStringEx(360000), cs.ConvertTimeToStringExEx(90000), "
        + "cs.CovertTimeToString(-5), cs.GetTimeHMString(3725)", "01:01, 100:00:00, 01:00, 00:00, 1h2m")]
    [InlineData("cs.FromatTimeStrForMainCity(3599), cs.FromatTimeStrForMainCity(172799), cs.FromatTimeStrForMainCity(172800), "
        + "cs.FromatTimeStrForMainCity(0)", "59:59, 47h, 3d, ")]
    [InlineData("cs.FromatTimeStrForBattleUIScene(5400), cs.FromatTimeStrForBattleUIScene(5460), cs.FromatTimeStrForBattleUIScene(61), "
        + "cs.FromatTimeStrForBattleUIScene(86400)", "1h, 2h, 1m1s, 1 days")]
    [InlineData("cs.GetTimeTotalSec(1970, 1, 2, 0, 0, 1), cs.GetLuaTime '2026/3/1 13:00:00' - cs.GetLuaTime '2026-02-28 12:00:00'", "86401, 90000")]
    [InlineData("cs.SetBitNumPosOr1(5, 1), cs.IsTrueBitNumPosAnd1(5, 2), cs.IsTrueBitNumPosAnd1(5, 1)", "7, true, false")]
    [InlineData("LuaMath.AndOperation('6', 3), LuaMath.OrOperationValue(4.0, 1), LuaMath.TwoValuesSun(2147483647, 1), LuaMath.StringToFloat(1, 4)",
        "true, 5, -2147483648, 0.25")]
    [InlineData("LuaMath.UInt64CompareGreaterObj(-1, 0), LuaMath.UInt64Equals('18446744073709551615', '18446744073709551615')", "false, true")]
    public void Numbers_and_times_are_formatted(string query, string expected)
    {
        // Param2 of the first two rows is a range of digits: K serves numbers of 5 to 6 digits and
        // M those of 7 to 9, so 1000000000 with its 10 digits stays whole. AttributeShowWay pairs
        // an attribute with a way to show it. Way 1 divides by 10000, so 1234 is 12.34%. Way 2 is
        // x / (x + 10000), so 10000 is 50% and 5000 is 0.33. Attribute 3 has no pair and is shown
        // as it is.
        Table("globalSetupText", "Index,Param,Param2", "BigValue_Abbreviation01,K,5 6", "BigValue_Abbreviation02,M,7 9", "AttributeShowWay,,1 1;2 2");
        Assert.Equal(expected, Evaluate(query));
    }

    /// <summary>
    /// Rows 9 of the item table don't exist, so the second argument, or an empty value, is the
    /// answer. FilterItem is case-sensitive: 'Ro' finds Rope and 'ro' finds nothing.
    /// </summary>
    [Theory]
    [InlineData("cs.GetItemName(1), cs.GetItemName(9, 'none'), cs.GetItemUseType(9, 7), cs.GetItemIconPath(1), cs.ExistItem(9)",
        "Rope, none, 7, Textures/png/itemicon/rope, false")]
    [InlineData("cs.GetItemUseParam4_1(1), cs.GetItemUseParam4_0(2, 7), cs.GetItemUseParam4(1)", "4, 7, [[3 4]]")]
    [InlineData("cs.GetItemEquipLevel(1), cs.GetItemEquipLevelInt(2), cs.GetItemEquipLevel(3), cs.GetItemEquipLevelInt(4)", "step 15, 15, , 0")]
    [InlineData("cs.GetGlobalSetupTextParam2ByIndex('EquipLevel', 1), cs.GetGlobalSetupTextParam2ByIndexIJ('EquipLevel', 3, 0), "
        + "cs.GetGlobalSetupParam(nil, 3)", "10, 0, 3")]
    [InlineData("cs.GetVipFunDataValue(3, 0), cs.GetVipFunDataValue(3, 15), cs.GetVipFunDataValue(3, 16)", "4, 9, 0")]
    [InlineData("cs.GetPlayerHeadIcon(1), cs.GetPlayerHeadIcon(0, 3), cs.GetPlayerHeadIcon(0), cs.GetLimitTimeDelay(1), cs.GetLimitTimeDelay(2)",
        "a, b, , 60, 0")]
    [InlineData("cs.FilterItem('').Count, cs.FilterItem('Ro', 5).Count, cs.FilterItem('ro').Count", "4, 1, 0")]
    public void Items_and_settings_are_looked_up(string query, string expected)
    {
        // The level key comes from UseParam2 for item type 5 and from UseParam1 for type 6, so
        // items 1 and 2 both have key 1. Type 3 has no level, and key 9 of item 4 is unknown,
        // which gives 0.
        Table("Item", "ID,Name,IconPath,ItemType,UseParam1,UseParam2,UseParam4", "1,Rope,rope,5,0,1,3 4", "2,,,6,1,0,", "3,,,3,0,1,", "4,,,6,9,1,");
        // Key 1 occurs twice, and the item functions answer with the later pair, 15.
        Table("globalSetupText", "Index,Param2", "EquipLevel,1 10;2 20;1 15");
        // The columns run from VIP0 to VIP15; level 16 lies past the last one and gives 0.
        Table("vipFun", "ID,VIP0,VIP15", "3,4,9");
        // Without a head id, the icon is that of the first row for the character, so character 3
        // gets b and not c.
        Table("PHeadBase", "ID,Icon,Character", "1,a,2", "2,b,3", "3,c,3");
        // The first number is a kind. Only kind 1 of the two has a delay here; kind 2 gives 0 in
        // spite of its 60.
        Table("Packagelimit", "ID,TimeDelay", "1,1 60", "2,2 60");
        Assert.Equal(expected, Evaluate(query));
    }

    [Theory]
    [InlineData("cs.GetMapAiSetting(1).ID, cs.GetMapAiSetting(2).ID, cs.GetMapAiSetting(9).ID, cs.GetMapSettingType(9), "
        + "cs.GetMapSettingNameString(1)", "12, 666, 666, -1, Rope")]
    [InlineData("cs.GetMonsterAttributeHP(31), cs.GetMonsterAttributeHPCorr(31), cs.GetMonsterAttributeHP(9), cs.GetDungeonBaseBossName(10)",
        "900, 20, 0, Rope")]
    [InlineData("cs.GetCutsenceAnimation('idle||jump', 2), cs.GetCutsenceAnimation('a|b', 2), cs.GetCutsenceAnimation(nil, 0)", "jump, , ")]
    [InlineData("cs.GetEliteUnlockTips(10), cs.GetEliteUnlockTips(11), cs.GetEliteUnlockTips(12), cs.GetEliteVitConsume(10)",
        "level 30, after Rope, , 5")]
    [InlineData("ex.GetDungeonBaseConqItemConqCoin(10)", "[1=[Count=100 Index=1 Itemid=1005 Need=3] 2=[Count=1 Index=2 Itemid=100 Need=6]]")]
    [InlineData("cs.Gettasktask_desstring(1), cs.Gettasktask_namestring(1), cs.Gettasktask_namestring(9, 'none')", "Rope(2/10), [Rope], none")]
    public void Maps_monsters_and_tasks_are_looked_up(string query, string expected)
    {
        // The AI row is found by MapAi and MapAi1_Type joined with an underscore. Map 1 leads to
        // 12_3. Map 2 leads to 12_4, which is missing, so it gets the fallback row 666_0, and so
        // does the missing map 9.
        Table("Mapsetting", "ID,Name,MapAi,MapAi1_Type", "1,Rope,12,3", "2,,12,4");
        Table("MapAISetting", "Index,ID", "12_3,12", "666_0,666");
        // Attribute 1 of the pairs is the health and 2 its correction. The name also serves as the
        // boss name of dungeon 10, through MonsterShow.
        Table("MonsterBase", "ID,Name,AttrBase", "31,Rope,1 900;2 20");
        // The second number of EntryCond selects the tip: 1 asks for a level, 3 for a finished
        // dungeon, which is named, and 2 has no tip. Consume is 5 because only the entry with 2 in
        // second place counts. In ConqItem the first number is the index and the first entry for
        // an index wins, so '1 9 9 9' is passed over. Item 5 becomes 1005, whereas 100 stays.
        Table("DungeonBaseNew", "ID,DungeonName,MonsterShow,EntryCond,Consume,ConqItem",
            "10,Rope,31,0 1 30,0 1 0 9;0 2 0 5,1 3 5 100;1 9 9 9;2 6 100 1",
            "11,,,0 3 10,,", "12,,,0 2 10,,");
        // The description gets its progress as (2/10) from the last two columns, and the name is
        // put into the text for the type, '[{0}]'.
        Table("Task", "ID,task_desid,task_nameid,task_typenameid,shownumber,TaskProgressShow,target_num", "1,Rope,Rope,Tagged,1,2,10");
        Assert.Equal(expected, Evaluate(query));
    }

    /// <summary>
    /// Lua indexes of these results start at 1. Calls in braces collect several return values, so
    /// '[]' means that nothing was returned, which differs from nil. Without its table,
    /// GetSyntItemNewId still answers with three ones.
    /// </summary>
    [Theory]
    [InlineData("ex.GetCharacterSwitchActivationWay(1)", "[1=[group=1 level=30 need=[1001=2 1002=1] vip=0] 2=[group=2 level=0 vip=5]]")]
    [InlineData("career.GetCareerSkills(1), career.GetCareerSkills(2), career.GetOpenCareers(), career.GetCareerTopgear(1)",
        "[1=11 2=13 3=21], nil, [1=1], [1=7 2=8]")]
    [InlineData("career.GetAttStrs(cs.GetGlobalSetupTextParam2 'Pairs'), career.GetWingsCombProps(1, 2), ex.GetGlobalSetupTextParam2 'Pairs'",
        "[1=Attack 2=500], 2, [1=[1=14 2=500] 2=[1=15 2=300]]")]
    [InlineData("{ ex.GetSweepPoint(25) }, { ex.GetSweepPoint(99) }, { ex.GetSweepPoint(5) }", "[1=3 2=4], [1=5 2=6], []")]
    [InlineData("{ ex.GetLoginRewardItemByBoxID(1, 1) }, { ex.GetLoginRewardItemByBoxID(1, 2) }, { ex.GetLoginRewardItemByBoxID(1, 3) }",
        "[1=7 2=7 3=2], [1=4 2=4 3=50], [1=9 2=9 3=0]")]
    [InlineData("ex.GetLoveEngaIDS(), ex.GetLoveEngaCost(5), ex.GetLoveEngaPointInte(5), cs.GetLoveEngaEverTime(), cs.GetLoveEngaPointNC(5, 2)",
        "[1=5], [3=40], [6=[1=6 2=45 3=0 4=902]], 90, 8")]
    [InlineData("ex.GetSyntItemNewId(9)", "1, 1, 1")]
    [InlineData("ex.GetvipLevelShowItem(1)", "[1=[1=7 2=2] 2=[1=8 2=1]]")]
    [InlineData("select(2, pcall(ex.GetTitleAttribute, 1, 2)):match 'no overload.*'",
        "no overload for method LuaCallCSEx.GetTitleAttribute takes '2' arguments")]
    public void Some_results_are_plain_tables(string query, string expected)
    {
        // Each entry of ActivationWay is a group, a kind, a value and an amount. Kind 1 sets the
        // level and 2 the vip; kinds 3 and 4 add an item to need, with its amount. Group 1 thus
        // needs level 30 and two items, and group 2 only vip 5. A career is open with Open at 1,
        // not at 2.
        Table("CharacterSwitch", "ID,Open,Topgear,ActivationWay", "1,1,7 8,1 1 30 0;1 3 1001 2;2 2 5 0;1 4 1002 1", "2,0,,", "3,2,,");
        // The rows are out of order and slot 1_1_2 is missing. The result is sorted by the index
        // and numbered without a gap: 11, 13, 21.
        Table("Character_Skill", "Index,skillID", "1_2_1,21", "1_1_1,11", "1_1_3,13");
        // The row with the highest threshold not above the value counts: 25 takes the one for 20,
        // 99 the one for 30, and 5 is below them all and returns nothing.
        Table("globalSetupText", "Index,Param2", "Pairs,14 500;15 300", "SweepPoint,10 1 2;20 3 4;30 5 6");
        // A third number in an entry is dropped, so '8 1 9' gives 8 and 1.
        Table("vipLevelNew", "ID,ShowItem", "1,7 2;8 1 9");
        // Box 2 is in both columns, and the answer comes from Coin: 4 and 50 instead of 8 and 0.
        Table("LoginReward", "ID,Item,Coin", "1,1 7 2;2 8 0;3 9 0,2 4 50");
        // Cons yields its third number as the key and the fourth as the amount, hence [3=40].
        Table("LoveEnga", "ID,Cons,PointInte,EverTime,PointNC", "5,1 2 3 40,6 45 0 902,90,1 7;2 8");
        Assert.Equal(expected, Evaluate(query));
    }

    /// <summary>
    /// The expected texts carry an asterisk where a value starts in colour. The functions for the
    /// panel write plain values and apply the format of the text, so 12.345 becomes 12.3; the
    /// others colour the value and leave it whole.
    /// </summary>
    [Theory]
    [InlineData("cs.GetSkillSkillInfoString_SkillShowPanel(1, 2), cs.GetSkillSkillInfoString(1, 2, 2, 1), cs.GetSkillSkillInfoString(2, 1)",
        "13+0.1, *13+*0.1, Not have this desc in Text：Lost")]
    [InlineData("cs.GetSkillSkillInfoString_SkillShowPanel(3, 2), cs.GetSkillSkillInfoString(3, 2)", "12.3, *12.345")]
    [InlineData("cs.GetSkillCorrSkillInfoString(1), cs.GetSkillCorrSkillInfoString(1, 2), cs.GetSkillCorrSkillInfoString_SkillShowPanel(1), "
        + "cs.GetBuffInfoString(1)", "*5+*6, *5+6, 5+6, [12.3]")]
    [InlineData("cs.GetSkillSkillAttrPara(1, 4), cs.GetSkillCorrAttrPara(1, 4), cs.GetBuffAttrPara(1, 4), cs.GetSkillSkillIcon(9), "
        + "cs.GetSkillSkillNameString(1, 'none')", "0.25, 2, 2500, , none")]
    [InlineData("cs.GetGrowthFundCostId(1, 2), cs.GetGrowthFundMaxTypeId(1), cs.GetGrowthFundCostTotalGift(1, 2), "
        + "cs.GetGrowthFundGiftId(1, 2), cs.GetGrowthFundGift(2, 1)", "1007, 2, 300, 1004, [0 8]")]
    [InlineData("cs.GetFight1V1NameByScore(100), cs.GetFight1V1NameByScore(1000), cs.GetFight1V1NameByScore(5000), cs.GetFunctionForeTime(7)",
        "Rope, d, h, [1 2 3 4]")]
    [InlineData("cs.GetPanthonStrengthMaxNeedExp(1, 1), cs.GetPanthonStrengthMaxNeedExp(1, 3), cs.GetPlayerArenaFight(1), cs.GetWeaponEvaluate(1)",
        "30, 0, 999, 1")]
    [InlineData("{ cs.GetPanthonStrengthMaxNeedExp(2, 1) }", "[]", "2_2")]   // Part of a sum would look like all of it.
    [InlineData("cs.GetHolySpriteNextSkillData(2, 1).SkillLv, cs.GetHolySpriteNextSkillData(2, 4), cs.GetMDNextUpSkillInfo(3, 1, 9)", "2, nil, 0")]
    public void Skills_and_growth_are_described(string query, string expected, string problem = "")
    {
        // At level 2 the first parameter has grown from 10 to 13, while the second has a growth of
        // 0 in LvValue and stays 0.1. Text key Lost doesn't exist, so the answer names it.
        // AttrPara 2500 is read as 2500 / 10000 = 0.25.
        Table("SkillBase", "ID,Desc,Desc_Para,LvMax,LvValue,AttrPara", "1,Pair,10 0.1,4,10 0,0 4 2500", "2,Lost,1,4,,", "3,Exact,12.345,4,,");
        // With a second id, only the parameters that differ are coloured: 5 against 4 is, 6
        // against 6 isn't.
        Table("SkillCorr", "ID,Desc,Desc_Para,AttrPara", "1,Pair,5 6,0 4 25000", "2,Pair,4 6,");
        // Unlike the value of a skill, that of a buff isn't divided and stays 2500.
        Table("BuffBase", "ID,Desc,Desc_Para,AttrPara", "1,Tagged,12.3,0 4 2500");
        // Currency 7 is answered as item 1007. Num promises three gifts.
        Table("GrowthAward", "Index,FundId,Type,FundCost,Num", "1_2,1,2,7 980,3", "1_1,1,1,,0");
        // The third gift, 1_2_3, is missing. The total is the sum of those found: 100 + 200 = 300.
        Table("GrowthFund", "Index,FundGift", "1_2_1,4 100", "1_2_2,4 200");
        Table("GrowthAll", "ID,AllGift", "1,1 7;0 8;2 9");
        // A score below the first limit gets the first name, one equal to a limit gets the name of
        // that row, and one above the last limit keeps the last name.
        Table("Fight1V1Base", "ID,Name,Param3", "1,Rope,500", "2,arti_day,1000", "3,HourText,2000");
        // Reading stops at the first gap: 7_3 is missing, so 7_4 isn't reached.
        Table("FunctionFore", "Index,TimeStart,TimeEnd", "7_1,1,2", "7_2,3,4", "7_4,5,6");
        // From level 1 to the highest level 3, the sum is 10 + 20 = 30. The 40 of the last level
        // doesn't count, and from level 3 nothing is left. Row 2_2 is missing, so the second sum
        // fails with an error that names it.
        Table("PantheonEquipStrength", "Index,MaxLv,NeedExp", "1_1,3,10", "1_2,3,20", "1_3,3,40", "2_1,3,10", "2_3,3,40");
        // The search skips levels with an equal SkillLv: from level 1 the next skill level, 2,
        // comes with row 3_2. Nothing follows level 4, hence nil.
        Table("HallowsSoulLvNew", "Index,MaxLevel,SkillLv", "1_2,4,1", "2_2,4,1", "3_2,4,2", "4_2,4,3");
        Table("ReelAwakenNew", "Index,SkillLv", "3_1,1", "3_3,2");
        Assert.Equal(expected, Evaluate(query).Replace("<color=#11ff00>", "*").Replace("</color>", ""));
        ExpectProblem(problem);
    }

    /// <summary>
    /// Arguments are converted to the type of the parameter. 258 keeps its low byte, 2, and bit 2
    /// of 5 is set; 65537 keeps its low 16 bits, 1. A negative number for an unsigned 64-bit
    /// parameter, however, is an overflow that is logged, and the call returns nothing. Equals sees
    /// 1 and 1.0 as different because they arrive as an integer and a float.
    /// </summary>
    [Theory]
    [InlineData("math.type(cs.SetBitNumPosOr1(5, 1)), math.type(cs.GetItemOrder(1)), cs.GetItemOrder(1)", "float, integer, -3", "")]
    [InlineData("cs.IsTrueBitNumPosAnd1(5, 258), cs.GetVipNeedExp(65537)", "true, 50", "")]   // Narrow integers keep their low bits.
    [InlineData("cs.Getteams_baseExp(1) == math.maxinteger, cs.Getteams_baseExp(2, 7)", "true, 7", "")]
    [InlineData("{ cs.Getteams_baseExp(1, -1) }", "[]", "Overflow")]
    [InlineData("{ cs.GetLoveEngaEverTime '3' }", "[]", "invalid arguments to method: LuaCallCS.GetLoveEngaEverTime")]
    [InlineData("{ cs.GetGrowAttrNameStr(1, true, { 1 }) }", "[]", "InvalidCast")]
    [InlineData("cs.Equals(1, 1.0), cs.Equals('a', 'a'), cs.ReferenceEquals(cs.ignoreNames, cs.ignoreNames)", "false, true, true", "")]
    [InlineData("cs.GetSizeDeltaX(nil), cs.SetAssembleFlag(5), cs.ignoreNames.Add", "0, nil, nil", "")]
    public void Values_are_converted_between_scripts_and_the_game_by_their_types(string query, string expected, string problem)
    {
        Table("Item", "ID,Order", "1,-3");
        Table("vipLevelNew", "ID,NeedExp", "1,50");
        // The value exceeds the integers of Lua and arrives there as the largest of them.
        Table("teams_base", "ID,Exp", $"1,{ulong.MaxValue}");
        Assert.Equal(expected, Evaluate(query));
        ExpectProblem(problem);
    }

    /// <summary>
    /// An empty part expects nothing and leaves the list alone. Otherwise one logged error must
    /// contain it, and the list is emptied so that a later check can't match the same errors.
    /// </summary>
    private void ExpectProblem(string part)
    {
        if (part.Length == 0) return;
        Assert.Contains(Errors, error => error.Contains(part));
        Errors.Clear();
    }

    [Theory]
    [InlineData(AreaType.China, "FEE5BDFF AC5820FF")]
    [InlineData(AreaType.Global, "FEE5BDFF AC5820FF")]
    [InlineData(AreaType.TaiWan, "505C63FF D5E5E7FF")]
    [InlineData(AreaType.KR, "505C63FF D5E5E7FF")]
    [InlineData(AreaType.SouthAsia, "505C63FF D5E5E7FF")]
    public void An_edition_has_its_own_palettes_and_the_current_ones_are_not_replaced(AreaType area, string colours)
    {
        // ToArray copies the palette; without the copy, a change in place would alter both sides
        // of the comparison below.
        var (edition, kept) = (GameLocalVersion.Instance.CurArea, LuaCallCSConfig.TextColor.ToArray());
        GameLocalVersion.Instance.CurArea = area;
        var (texts, outlines) = (LuaCallCSConfig.GetTextColor(), LuaCallCSConfig.GetOutlineColor());
        Assert.Equal(kept, LuaCallCSConfig.TextColor);
        // The edition is static, so it is put back before the last check, which may fail.
        GameLocalVersion.Instance.CurArea = edition;
        Assert.Equal((10, 10, colours), (texts.Length, outlines.Length, $"{LuaCallCS.Digits(texts[2])} {LuaCallCS.Digits(outlines[1])}"));
    }

    [Fact]
    public void A_missing_row_is_not_an_error()
    {
        // These three are left out, as they don't accept a missing row.
        string[] insist = [nameof(LuaCallCS.GetPanthonStrengthMaxNeedExp), nameof(LuaCallCS.GetCurrLvHolyPillData),
            nameof(LuaCallCS.GetPlayerHeadIconTexture)];
        // Picks every public static Get function whose first parameter is a primitive key. A new
        // lookup is therefore covered without a change here, as long as Convert can turn 1 into
        // the types of its required parameters.
        var lookups = typeof(LuaCallCS).GetMethods(BindingFlags.Public | BindingFlags.Static).Where(function => function.Name.StartsWith("Get")
            && !insist.Contains(function.Name) && function.GetParameters() is [{ ParameterType.IsPrimitive: true } key, ..]
            && key.ParameterType != typeof(ulong)
            && function.ReturnType != typeof(Engine.Material));
        // No table is stored here except the texts, so the lookups find no row. Optional
        // parameters get their defaults and the others 1; an exception in any function fails the
        // test and is reported with the function.
        Assert.All(lookups, function => function.Invoke(null, [.. function.GetParameters().Select(parameter =>
            parameter.HasDefaultValue ? parameter.DefaultValue : Convert.ChangeType(1, parameter.ParameterType))]));
    }

    public override void Dispose()
    {
        // The fields are cleared first, so that no later test sees values from these tables.
        ClearCaches();
        base.Dispose();
    }

    // The game keeps these for as long as it runs.
    private static void ClearCaches()
    {
        // The fields are private and found by name, so renaming one in LuaCallCS makes this fail
        // at run time, not when compiling. Null makes the game read its tables again.
        foreach (var name in (string[])["BigValueList", "m_attrShowWay", "levelArr"])
            typeof(LuaCallCS).GetField(name, BindingFlags.NonPublic | BindingFlags.Static)!.SetValue(null, null);
    }

    /// <summary>
    /// Gives the shown values of a comma-separated list of Lua expressions. The script returns a
    /// table, whose field answer holds them as one string. If the script doesn't run, RunIns gives
    /// null and the logged errors become the message of the exception.
    /// </summary>
    private string Evaluate(string expressions)
    {
        Write("Scripts/ask.lua", $"{Show}\nreturn {{ answer = all({expressions}) }}");
        using var module = LuaScriptManager.GetInstance().RunIns("ask.lua") ?? throw new InvalidDataException(string.Join("\n", Errors));
        return (string)module["answer"]!;
    }

    /// <summary>
    /// Stores a table under the path that the game opens. The first line holds the column names,
    /// and a second call with the same name replaces the table.
    /// </summary>
    private void Table(string name, params string[] lines) =>
        _tables[$"GenerateData/{name}.bin"] = TableFile.FromCsv($"{name}.csv", string.Join("\n", lines));
}
