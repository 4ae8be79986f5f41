/*
 * Calls the Get methods of LuaCallCS by reflection while the tables are empty or hold scant cells,
 * and gathers the names of those that fail. ConfigManager.Open is replaced so that Filled builds
 * each known table in memory, and an unknown file gives null.
 */
using System.Reflection;
using Mirad.Sample;
using Mirad.Schemas;
using Xunit;

namespace Mirad.Tests;

/// <summary>Scripts ask for what an author has left out, too. An error would end the panel that asks.</summary>
public sealed class BlankTableTests() : FightTest(clientRun: false)
{
    [Theory]
    [InlineData(null)]      // the tables have no rows
    [InlineData("")]
    [InlineData("1")]       // lists end early
    [InlineData("1 1")]
    [InlineData("1 1", false)] // before the player is loaded
    public void Every_lookup_has_an_answer(string? cell, bool hasPlayer = true)
    {
        if (hasPlayer) Fighter();
        // Tables that are already loaded would otherwise answer in place of the scant ones.
        ConfigManager.UnLoad();
        ConfigManager.Open = file =>
            TableCatalog.Find(Path.GetFileNameWithoutExtension(file)) is { } table ? new MemoryStream(Filled(table, cell)) : null;
        var failed = new List<string>();
        foreach (var lookup in typeof(LuaCallCS).GetMethods(BindingFlags.Public | BindingFlags.Static).Where(method => method.Name.StartsWith("Get")))
        {
            var arguments = lookup.GetParameters().Select(parameter => parameter.ParameterType).ToList();
            // Only lookups whose arguments can all be made from a 1 are called; a string gets "1"
            // and a bool gets true.
            if (!arguments.TrueForAll(type => type.IsPrimitive || type == typeof(string))) continue;
            try
            {
                lookup.Invoke(null, [.. arguments.Select(type => Convert.ChangeType(1, type))]);
            }
            catch (TargetInvocationException e) when (e.InnerException is NullReferenceException or ArgumentOutOfRangeException)
            {
                failed.Add(lookup.Name);
            }
            catch (TargetInvocationException)
            {
                // Wants another kind of argument, such as a date.
            }
        }
        // The names are collected first, so one run shows all the lookups that failed.
        Assert.Empty(failed);
        Errors.Clear();
    }

    private static byte[] Filled(TableSchema table, string? cell)
    {
        if (cell == null) return TableFile.Empty(table);
        // The text keys include joined ones such as 1_1 and 1_1_2, so that lookups which build a
        // key from several ones can find a row.
        string[] keys = table.HasIntKeys ? ["0", "1", "2"] : ["1", "1_0", "1_1", "1_2", "1_1_1", "1_1_2"];
        // Column types after Utf8 take the whole cell, the others only its first piece: "1 1"
        // stays as it is for the former and becomes "1" for the latter. This relies on the order
        // of ColumnType.
        var cells = table.Columns.Select(column => column.Type > ColumnType.Utf8 ? cell : cell.Split(' ')[0]);
        return TableFile.FromCsv(table.Name + ".csv", $"key,{string.Join(',', table.Columns.Select(column => column.Name))}\n"
            + string.Join('\n', keys.Select(key => $"{key},{string.Join(',', cells)}")));
    }
}
