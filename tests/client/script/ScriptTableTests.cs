/*
 * Checks how Lua reads the design tables through globals such as MonsterExpData. No table file is
 * needed on disk: Table() turns CSV text into the binary format and keeps it in _files, and
 * ConfigManager.Open is pointed at that dictionary. ConfigManager is static, so the constructor
 * and Dispose() both unload it, and the shared collection keeps xUnit from running these tests
 * alongside others of that collection.
 */
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

/// <summary>The design tables as scripts read them.</summary>
[Collection("game")]
public sealed class ScriptTableTests : IDisposable
{
    private readonly ScriptWorld _world = new();
    private readonly Dictionary<string, byte[]> _files = [];

    public ScriptTableTests()
    {
        ConfigManager.UnLoad();
        // Looks the file up at the moment of opening, so tables added later count as well. Null
        // stands for a missing file.
        ConfigManager.Open = file => _files.TryGetValue(file, out var bytes) ? new MemoryStream(bytes) : null;
        Table("MonsterExp", $"ID,Exp1,Exp3\n12,5,{ulong.MaxValue}\n-7,0,1\n{int.MaxValue},0,2");
        Table("globalSetup", "Index,Param,name\n12,1,灯\n2.5,2\n0,3");
        Table("Character_Create", "ID,Career,LoopIdleTime,Show_Equip,ShowSkill\n1,-4,0.1,7 8,9\n2");
    }

    /// <summary>
    /// Number keys are cut towards zero (12.9 finds 12, -7.9 finds -7), and a float that is too
    /// large ends at the highest int. Lists count from 0. An unsigned value beyond Lua's integers
    /// is read as the largest one. Load() returns no value at all, so it adds nothing to the
    /// answer.
    /// </summary>
    [Theory]
    [InlineData("MonsterExpData.Count, MonsterExpData.Keys()[1], MonsterExpData.Get(13), MonsterExpData.Load()", "3 -7 nil")]
    [InlineData("MonsterExpData.Get(12.9).ID, MonsterExpData.Get('12').ID, MonsterExpData.Get(-7.9).ID, MonsterExpData.Get(1e12).Exp3", "12 12 -7 2")]
    [InlineData("globalSetupData.Get(12.0).Param, globalSetupData.Get(2.5).Param, globalSetupData.Get(true).Param", "1 2 3")]
    // Exp3 is marked for scripts, Exp1 and name are not.
    [InlineData("MonsterExpData.Get(12).Exp3, MonsterExpData.Get(12).Exp1, globalSetupData.Get(12).name", "9223372036854775807 5 灯")]
    [InlineData("hero.Career, hero.LoopIdleTime, hero.Show_Equip[1], hero.ShowSkill.Count", "-4 0.10000000149012 8 1")]
    [InlineData("rawequal(hero.Show_Equip, hero.Show_Equip), Character_CreateData.Get(2).Show_Equip, #hero.Tendency", "true nil 0")]
    [InlineData("hero:GetShort('Career'), hero:GetShort(1), hero:GetSingleInt('ShowSkill')[0], hero:GetInt('Nothing')", "-4 -4 9 0")]
    [InlineData("(function() MonsterExpData.Count = 5 return MonsterExpData.Count end)(), MonsterExpData.Nothing", "3 nil")]
    [InlineData("ArenaData.Count, ArenaData.Keys(), ArenaData.Get('1_1'), ArenaData.Get(nil)", "0 nil nil nil")] // It has no file.
    public void Scripts_read_rows_by_their_keys(string question, string answer) => Assert.Equal([answer], _world.Run($"""
        local hero = Character_CreateData.Get(1)
        local values = table.pack({question})
        for i = 1, values.n do values[i] = tostring(values[i]) end
        return table.concat(values, " ")
        """));

    /// <summary>
    /// Unlike the float 1e12, an integer beyond 32 bits is refused. The call then returns no
    /// values, which select('#') counts as 0.
    /// </summary>
    [Theory]
    [InlineData("MonsterExpData.Get(1 << 31)", "does not fit in 32 bits")]
    [InlineData("globalSetupData.Get(nil)", "ArgumentNullException")]
    public void An_invalid_key_is_logged_and_the_script_continues(string call, string error)
    {
        Assert.Equal([0L], _world.Run($"return select('#', {call})"));
        Assert.Contains(error, _world.Errors[1]);
        _world.Errors.Clear();
    }

    /// <summary>
    /// The colon passes the table itself as an additional first argument, so Get receives two. Such
    /// mistakes throw, whereas an invalid key is only logged.
    /// </summary>
    [Theory]
    [InlineData("MonsterExpData:Get(12)", "no overload for method MonsterExpData.Get takes '2' arguments")]
    [InlineData("MonsterExpData.Keys(1)", "no overload for method MonsterExpData.Keys takes '1' arguments")]
    [InlineData("MonsterExpData:Load()", "no overload for method MonsterExpData.Load takes '1' arguments")]
    [InlineData("MonsterExpData.Get(12).Exp3 = 1", "'Exp3' cannot be written")]
    public void A_wrong_call_ends_the_script(string script, string error)
    {
        Assert.Contains(error, Assert.Throws<LuaException>(() => _world.Run(script)).Message);
        _world.Errors.Clear();
    }

    [Fact]
    public void A_file_added_later_is_found()
    {
        // The missing file reads as an empty table, and that result must not be remembered.
        Assert.Equal([0L], _world.Run("return ErrorMessageData.Count"));
        Table("ErrorMessage", "ID,ErrorString\n4,Too far");
        Assert.Equal(["Too far"], _world.Run("return ErrorMessageData.Get(4).ErrorString"));
    }

    [Fact]
    public void Scripts_reach_every_column_of_every_table()
    {
        _world.Run("function cell(class, name) return class.Get(1)[name] end");
        var state = _world.Manager.ShareState;
        var cell = (LuaFunction)state["cell"]!;
        foreach (var table in TableCatalog.All)
        {
            // Each column holds its own number, so that mixed-up columns are noticed.
            var names = table.Columns.Select(column => column.Name).Prepend("key");
            // For columns a, b and c this writes "key,a,b,c" and "1,1,2,3": the key 1, then each
            // column's position.
            Table(table.Name, $"{string.Join(',', names)}\n{string.Join(',', table.Columns.Select((_, i) => i + 1).Prepend(1))}");
            using var rows = (LuaTable)state[table.Name + "Data"]!;
            for (var i = 0; i < table.Columns.Count; i++)
                Assert.Equal((table.Name, $"{i + 1}"), (table.Name, Innermost(cell.Call(rows, table.Columns[i].Name)![0])));
        }
    }

    /// <summary>
    /// A column may hold a list, even a nested one, so this follows the first elements down to the
    /// plain value.
    /// </summary>
    private static string Innermost(object? value) => value is System.Collections.IList list ? Innermost(list[0]) : $"{value}";

    private void Table(string name, string csv) => _files[$"GenerateData/{name}.bin"] = TableFile.FromCsv($"{name}.csv", csv);

    public void Dispose()
    {
        ConfigManager.UnLoad();
        _world.Dispose();
    }
}
