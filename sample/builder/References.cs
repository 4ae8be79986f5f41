/*
 * Looks up the names that tables, panels, maps and scripts use, and throws a SourceException at
 * the first that leads nowhere. Except for the maps behind gates, they all end in Require, which
 * asks Known for the set of valid names. Known has Find build each set once and then keeps it, so
 * the file set must be complete before Check runs. A target is "text", "clip" or "cinematic", a
 * path pattern with one star, or a table; "|" separates alternatives.
 */
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Mirad.Schemas;

namespace Mirad.Sample;

/// <summary>
/// Checks that what tables, maps and scripts name exists, because the game would only lack it without a word: a row, a text, a model.
/// src/tables/references.list describes where the tables' columns lead.
/// </summary>
public sealed partial class References(FileSet files, SourceFolder sources)
{
    private const string Resources = "resources/", ClipFile = ".clip.xml";

    private readonly Dictionary<string, CsvFile> _tables =
        sources.Named("tables", ".csv").ToDictionary(table => table.Name, table => CsvFile.Read(table.File, sources.Text(table.File)));
    /// <summary>
    /// Valid names by target, filled on first use. Files added later wouldn't be noticed.
    /// </summary>
    private readonly Dictionary<string, HashSet<string>> _known = [];

    /// <summary>
    /// Index is the position within each list of a cell, or -1 for all positions.
    /// </summary>
    private sealed record Column(string Name, int Index, string Target);

    public void Check()
    {
        // Each line has a table's name, followed by any number of words that Read splits into
        // column and target.
        foreach (var line in new TextFile("references.list", Description()).Lines())
        {
            var name = line.Word("the table");
            var schema = TableCatalog.Find(name) ?? throw line.Error($"there is no table {name}.");
            while (!line.IsEmpty)
            {
                var column = Read(line.Word("a column"));
                var type = schema.Columns.Find(other => other.Name == column.Name)?.Type ?? throw line.Error($"{name} has no column {column.Name}.");
                // The description is checked against the schema even if the sources lack the
                // table; only its rows are skipped then.
                if (_tables.TryGetValue(name, out var table)) Check(table, column, type);
            }
        }
        CheckPanels("panels.csv", "template");
        CheckPanels("guide_targets.csv", "panel");
        Check(SampleWorld.Maps(sources));
        CheckScripts();
    }

    private void CheckScripts()
    {
        foreach (var file in sources.Files("scripts", ".lua"))
        {
            // Latin-1 makes one character of each byte, so decoding can't fail whatever the script
            // contains.
            foreach (var (index, line) in Encoding.Latin1.GetString(sources.Bytes(file)).Split('\n').Index())
            {
                // What follows "--" is a Lua comment and isn't checked.
                foreach (Match other in ScriptName().Matches(line.Split("--")[0]))
                {
                    // One of the groups is empty. "core.Text" becomes "core/Text", and
                    // "ui/ChatPanel/ChatPanel.lua" arrives without its extension.
                    var name = other.Groups[1].Value.Replace('.', '/') + other.Groups[2].Value;
                    // A script may be a file or a folder with an init.lua. The index starts at
                    // zero, but lines at one.
                    Require(file, index + 1, "/Scripts/*.lua|/Scripts/*/init.lua", name, "");
                }
            }
        }
    }

    /// <summary>
    /// As in: require "core.Text", "ui/ChatPanel/ChatPanel.lua". Names without a folder may be Lua's own, such as "debug", and what is
    /// followed by dots is only the beginning of a name.
    /// </summary>
    [GeneratedRegex("""\brequire\s*\(?\s*["'](\w+(?:\.\w+)+)["'](?!\s*\.\.)|["'](\w+(?:/\w+)+)\.lua["']""")]
    private static partial Regex ScriptName();

    private void CheckPanels(string file, string column)
    {
        var csv = CsvFile.Read(file, sources.Text(file));
        foreach (var (line, cells) in csv.Rows)
        {
            // The first cell names the panel if the column is missing, the row is too short or the
            // cell is empty.
            var panel = cells.ElementAtOrDefault(csv.Columns.IndexOf(column)) is { Length: > 0 } template ? template : cells[0];
            Require(file, line, "*", panel, "");
        }
    }

    private static string Description()
    {
        using var text = new StreamReader(typeof(References).Assembly.GetManifestResourceStream("references.list")!);
        return text.ReadToEnd();
    }

    private static Column Read(string word)
    {
        var colon = word.IndexOf(':');
        var (name, target) = (word[..colon], word[(colon + 1)..]);
        // "drops[1]:Item" splits into "drops", "1" and an empty rest, which gives index 1. Without
        // brackets there is only one part, and the index is -1.
        return name.Split('[', ']') is [var list, var index, _] ? new(list, int.Parse(index), target) : new(name, -1, target);
    }

    private void Check(CsvFile table, Column column, ColumnType type)
    {
        var at = table.Columns.IndexOf(column.Name);
        // A file may leave out a column that its schema has.
        if (at < 0) return;
        foreach (var (line, cells) in table.Rows)
        {
            foreach (var value in at < cells.Count ? ValuesOf(cells[at], column.Index, type) : [])
                Require(table.File, line, column.Target, value, " in " + column.Name);
        }
    }

    private static IEnumerable<string> ValuesOf(string cell, int index, ColumnType type)
    {
        const StringSplitOptions Clean = StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries;
        // The type decides the separators: text has lists between commas, semicolons or braces and
        // items between bars; numbers have semicolons and spaces.
        var isText = type is ColumnType.Ascii or ColumnType.Utf8 or ColumnType.AsciiList or ColumnType.Utf8List or ColumnType.TextLists;
        // With index 0, "{sword|2},{shield|1}" gives sword and shield, and the numeric "101 5;102
        // 3" gives 101 and 102. Lists too short for the index give nothing. Numbers in text are
        // dropped, as are zero and negative ones elsewhere, because they refer to no row.
        return cell.Split(isText ? [',', ';', '{', '}'] : [';'], Clean).Select(list => list.Split(isText ? '|' : ' ', Clean))
            .SelectMany(list => index < 0 ? list : index < list.Length ? [list[index]] : [])
            .Where(value => !float.TryParse(value, CultureInfo.InvariantCulture, out var number) || !isText && number > 0);
    }

    private void Check(List<MapSource> maps)
    {
        foreach (var map in maps)
        {
            foreach (var (table, beings) in ((string, IEnumerable<MapSource.Being>)[])
                [("MonsterBase", map.Monsters), ("Npc", map.Npcs.Concat(map.Givers)), ("Dungeon_machine", map.Machines)])
            {
                foreach (var being in beings) Row(being.Line, table, being.Data);
            }
            foreach (var find in map.Collections)
            {
                Row(find.Line, "Collection", find.Data);
                Row(find.Line, "PetBase", find.Pet);
                Row(find.Line, "HallowsBaseNew", find.Relic);
                Row(find.Line, "ShengdunShowNew", find.Shield);
            }
            foreach (var gate in map.Gates)
            {
                Row(gate.Line, "Dungeon_Teleport", gate.Data);
                // Maps aren't a table, so a gate's target is compared with the ids of the maps
                // themselves.
                if (!maps.Exists(other => other.Id == gate.Target))
                    throw SourceException.Unknown(map.File, gate.Line, "map", $"{gate.Target}", maps.Select(other => $"{other.Id}"));
            }

            void Row(int line, string table, int row)
            {
                // Zero means that the map names no row.
                if (row != 0) Require(map.File, line, table, $"{row}", "");
            }
        }
    }

    /// <param name="place">What the message says behind the value.</param>
    private void Require(string file, int line, string target, string value, string place)
    {
        var choices = target.Split('|');
        // One alternative is enough, and later sets are built only if the earlier ones lack the
        // value.
        if (choices.Any(choice => Known(choice).Contains(value))) return;
        var what = target.Contains('*') ? "file" : target is "text" or "clip" or "cinematic" ? target : $"row of {target}";
        throw SourceException.Unknown(file, line, what, value, choices.SelectMany(Known), place);
    }

    private HashSet<string> Known(string target)
    {
        // The game ignores case when it looks up resources, but not for its other files.
        var comparer = target.Contains('*') && !target.StartsWith('/') ? StringComparer.OrdinalIgnoreCase : StringComparer.Ordinal;
        // The comparer depends only on the target, so a kept set always has the right one.
        if (!_known.TryGetValue(target, out var known)) _known.Add(target, known = new(Find(target), comparer));
        return known;
    }

    /// <summary>
    /// The sequences are lazy and run when Known fills its set.
    /// </summary>
    private IEnumerable<string> Find(string target)
    {
        switch (target)
        {
            case "text":
                // A text counts as known if any layer has it.
                return sources.Layers("texts.csv").SelectMany(layer => CsvFile.Read(layer.File, layer.Text).Rows).Select(row => row.Cells[0]);
            case "clip":
                // Clips come from the animations inside models and from files of their own, where
                // "walk.clip.xml" gives "walk".
                return files.Files.Where(file => AssetBundles.IsModel(file.Key))
                    .SelectMany(file => AssetBundles.TextsIn(file.Key, file.Value, "animations", "name"))
                    .Concat(files.Files.Keys.Where(path => path.EndsWith(ClipFile)).Select(path => Path.GetFileName(path)[..^ClipFile.Length]));
            case "cinematic":
                return sources.Files("cinematics", ".cinematic").SelectMany(file => new TextFile(file, sources.Text(file)).Lines())
                    .Where(line => line.TryTake("clip")).Select(line => line.Word("the name"));
        }
        // Without exactly one star the target is a table, whose first cells are the keys. A
        // missing table gives an empty set, so any reference to it fails.
        if (target.Split('*') is not [var start, var end])
            return _tables.GetValueOrDefault(target)?.Rows.Select(row => row.Cells[0].Trim()) ?? [];
        return (start.StartsWith('/') ? files.Files.Keys.Select(path => "/" + path)
            : files.Files.Keys.Where(path => path.StartsWith(Resources)).Select(AssetBundles.NameOf))
            .Where(path => path.StartsWith(start) && path.EndsWith(end)).Select(path => path[start.Length..^end.Length]);
    }
}
