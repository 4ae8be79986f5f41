/*
 * Checks how ConfigManager and the generated row classes load binary tables, look up rows and
 * report bad data, and how TableFile turns CSV into those tables. No disk is involved: the
 * constructor points ConfigManager.Open at a dictionary of byte arrays, which tests fill through
 * Ship or by hand before they first use a table. ConfigManager is static, so loaded tables outlive
 * a test unless UnLoad drops them. Reports from its callbacks gather in one list, which a test
 * must clear after checking it, because Dispose fails on leftovers.
 */
using Mirad.Sample;
using Mirad.Schemas;
using Xunit;

namespace Mirad.Tests;

/// <summary>
/// xUnit runs the tests of one collection one after another, which the static callbacks and loaded
/// tables of ConfigManager require. Another class that uses them belongs in this collection too.
/// </summary>
[Collection("tables")]
public sealed class TableTests : IDisposable
{
    private readonly Dictionary<string, byte[]> _files = [];
    /// <summary>
    /// Records attempts to open, including those for files that don't exist.
    /// </summary>
    private readonly List<string> _opened = [];
    private readonly List<string> _reports = [];

    public TableTests()
    {
        ConfigManager.Open = file =>
        {
            _opened.Add(file);
            return _files.TryGetValue(file, out var bytes) ? new MemoryStream(bytes) : null;
        };
        ConfigManager.ColumnsDiffer = ConfigManager.DuplicateKey = _reports.Add;
        ConfigManager.LoadFailed = (file, failure) => _reports.Add($"{file}: {failure.Message}");
        // Drops tables that earlier code may have loaded, so that this test reads its own files.
        ConfigManager.UnLoad();
    }

    /// <summary>
    /// xUnit creates an instance per test, so this runs after each one and turns an unexpected
    /// report into a failure.
    /// </summary>
    public void Dispose()
    {
        ConfigManager.UnLoad();
        Assert.Empty(_reports);
    }

    /// <summary>
    /// Compiles the CSV text and stores it under the path that ConfigManager asks for. A table that
    /// is already loaded doesn't change until UnLoad.
    /// </summary>
    private void Ship(string table, string csv) => _files[$"GenerateData/{table}.bin"] = TableFile.FromCsv($"{table}.csv", csv);

    [Fact]
    public void A_row_gives_each_column_by_property_index_and_name()
    {
        Ship("Item", """
            ID,Name,IconPath,MaxAmount,UseParam4,GetWay,supportEnlarge
            5,龙牙 , Icons/tooth,99,1 2; ; 3,7 8,0.5
            7,rope
            """);
        // Cells are trimmed, so "龙牙 " becomes "龙牙". In lists of lists a semicolon separates the
        // inner lists and a space their numbers: "1 2; ; 3" gives [1, 2], [] and [3].
        var tooth = ItemData.Get(5)!;
        Assert.Equal((5, "龙牙", "Icons/tooth", 99, 0.5f), (tooth.ID, tooth.Name, tooth.IconPath, tooth.MaxAmount, tooth.supportEnlarge));
        Assert.Equal([7, 8], tooth.GetWay);
        Assert.Equal([[1, 2], [], [3]], tooth.UseParam4);
        // The property and the access by name share one cached list, not two equal copies.
        Assert.Same(tooth.GetWay, tooth.GetSingleInt("GetWay"));
        // A getter of another type converts 99 to 99f but gives "" as text; an unknown name gives
        // 0 rather than an exception.
        Assert.Equal((99, 99f, "", 0), (tooth.GetInt("MaxAmount"), tooth.GetFloat("MaxAmount"), tooth.GetString("MaxAmount"),
            tooth.GetInt("nothing")));
        Assert.Equal(5, tooth.GetInt("ID"));

        var rope = ItemData.Get(7)!;
        // The row "7,rope" ends early: its remaining cells read as 0, "" or, for a list, null.
        Assert.Equal(("rope", 0, ""), (rope.Name, rope.MaxAmount, rope.IconPath));
        Assert.Null(rope.GetWay);
        // Reading the second row must not disturb the one fetched before.
        Assert.Equal("龙牙", tooth.Name);
        Assert.Throws<ArgumentOutOfRangeException>(() => rope.GetInt(1000));

        Assert.Equal((5, "龙牙"), (tooth.Get<int>(tooth.Table.GetIndex("ID")), tooth.Get<string>(tooth.Table.GetIndex("Name"))));
        Assert.Same(tooth.GetWay, tooth.Get<List<int>>(tooth.Table.GetIndex("GetWay")));
        Assert.Throws<NotSupportedException>(() => tooth.Get<object>(0));

        var kept = tooth.GetWay;
        // Only decoded field values are dropped. The row stays usable and builds an equal but new
        // list, without opening the file again.
        ConfigManager.UnloadCachedFieldData();
        Assert.NotSame(kept, tooth.GetWay);
        Assert.Equal(kept, tooth.GetWay);
        Assert.Single(_opened);
    }

    [Fact]
    public void Keys_keep_the_order_of_the_file()
    {
        // The replacement turns the header into "key,DestCamp,Relation". The rows are deliberately
        // unsorted, and the space after 1_2 must not become part of the key.
        Ship("CampRelation", "ID,DestCamp,Relation\n2_1,1,2\n1_2 ,2,2".Replace("ID,", "key,"));
        Assert.Equal(["2_1", "1_2"], CampRelationData.Keys());
        Assert.Equal(2, CampRelationData.Get("1_2")!.Relation);
        Assert.Null(CampRelationData.Get("3_1"));
    }

    [Fact]
    public void A_missing_table_is_searched_at_every_access()
    {
        // A missing file is neither reported nor remembered, so the table shipped below is found
        // without UnLoad.
        Assert.Null(ItemData.Get(5));
        Assert.Null(ItemData.Keys());
        Assert.Equal(0, ItemData.Count);
        Ship("Item", "ID\n5");
        Assert.Equal(1, ItemData.Count);
    }

    [Fact]
    public void A_table_is_read_from_these_bytes()
    {
        // One part; text keys; two columns: "a" of bytes, "b" a list of texts; rows "k" and "k" again.
        _files["GenerateData/Hand.bin"] = WireEncodingTests.Hex("""
            01 00  01 00  02 00  02 00 01 00 61 00  0E 00 01 00 62 00  02 00
            01 00 6B FF  FE  02 00 01 00 78 00 00 00
            01 00 6B 00  05  00 00
            """.ReplaceLineEndings(" "));
        var table = ConfigManager.LoadConfig("Hand")!;
        // Both rows stay in the key list, but the lookup returns the first one, whose byte FE is
        // -2 when read as signed.
        Assert.Equal(["k", "k"], table.m_stringKeys);
        var row = table.Get("k")!;
        Assert.Equal(-2, row.GetByte("a"));
        Assert.Equal(["x", ""], row.GetSingleString("b"));
        Assert.Equal("the config have the same key = k", Assert.Single(_reports));
        _reports.Clear();
    }

    [Fact]
    public void Rows_before_a_truncated_one_are_kept()
    {
        // Int keys; the columns "a" and "b" of 32 bits; row 1 is whole, row 2 ends behind its key.
        _files["GenerateData/Cut.bin"] = WireEncodingTests.Hex("""
            01 00  00 00  02 00  04 00 01 00 61 00  04 00 01 00 62 00  02 00
            01 00 00 00  07 00 00 00  08 00 00 00
            02 00 00 00
            """.ReplaceLineEndings(" "));
        var table = ConfigManager.LoadConfig("Cut")!;
        Assert.Equal(8, table.Get(1)!.GetInt("b"));
        // A row counts only once it has been read completely, so the key 2 alone doesn't make it
        // findable.
        Assert.Null(table.Get(2));
        Assert.Single(_reports);
        _reports.Clear();
    }

    [Fact]
    public void Parts_are_joined_and_a_truncated_one_keeps_its_first_rows()
    {
        Ship("Item", "ID,Name\n" + string.Join('\n', Enumerable.Range(1, 20).Select(id => $"{id},item {id}")));
        var whole = _files["GenerateData/Item.bin"];
        // Subtracting the table without rows leaves the bytes of the 20 rows. Their texts differ
        // in length ("item 9", "item 10"), so this is an average.
        var rowSize = (whole.Length - TableFile.Empty(TableCatalog.Find("Item")!).Length) / 20;
        // The first two bytes hold the number of parts, low byte first, and become 3. The other
        // parts continue the bytes at 500 and 900, wherever in a row that falls.
        _files["GenerateData/Item.bin"] = [3, 0, .. whole[2..500]];
        _files["GenerateData/Item1.bin"] = whole[500..900];
        _files["GenerateData/Item2.bin"] = whole[900..];
        Assert.Equal("item 20", ItemData.Get(20)!.Name);

        // Without this the joined table would stay loaded and the shortened part would never be
        // read.
        ConfigManager.UnLoad();
        _files["GenerateData/Item2.bin"] = whole[900..^(rowSize * 5)];
        Assert.Equal("item 10", ItemData.Get(10)!.Name);
        // Cutting five average rows leaves about 15, hence a range instead of an exact count.
        Assert.InRange(ItemData.Count, 10, 16);
        Assert.StartsWith("GenerateData/Item2.bin: ", Assert.Single(_reports));
        _reports.Clear();
    }

    [Fact]
    public void A_different_header_is_reported_once()
    {
        _files["GenerateData/CampRelation.bin"] = TableFile.Empty(TableCatalog.Find("Item")!);
        // CampRelation has text keys and the shipped header int keys. The second access must use
        // the remembered table, without a second report.
        Assert.Equal(0, CampRelationData.Count);
        Assert.Equal(0, CampRelationData.Count);
        Assert.Contains("keys", Assert.Single(_reports));
        _reports.Clear();
    }

    [Fact]
    public void A_table_of_another_version_is_read_by_the_names_of_its_columns()
    {
        // Int keys; a column "New" that the program doesn't know, "Number" with 32 instead of 16 bits, and no "ID".
        _files["GenerateData/AddLimit.bin"] = WireEncodingTests.Hex("""
            01 00  00 00  02 00  04 00 03 00 4E 00 65 00 77 00  04 00 06 00 4E 00 75 00 6D 00 62 00 65 00 72 00  01 00
            05 00 00 00  2A 00 00 00  07 00 00 00
            """.ReplaceLineEndings(" "));
        var row = AddLimitData.Get(5)!;
        // Columns are matched by name: Number is 7 despite its other width, and New is reachable
        // by name as 42 (hex 2A). ID is 0 although the row's key is 5, since the property reads
        // the column and not the key.
        Assert.Equal((7, 0, 42), (row.Number, row.ID, row.GetInt("New")));
        Assert.Single(_reports);
        _reports.Clear();
    }

    [Fact]
    public void A_table_that_ends_before_its_header_is_reported_once()
    {
        _files["GenerateData/Item.bin"] = [1];
        // Unlike a missing file, a broken one is remembered, so the second access adds no report.
        Assert.Null(ItemData.Get(5));
        Assert.Equal(0, ItemData.Count);
        Assert.Single(_reports);
        _reports.Clear();
    }

    [Fact]
    public void Every_table_can_be_empty()
    {
        var names = typeof(ConfigManager).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(ConfigCache)) && !type.IsAbstract)
            .Select(type => type.Name);
        // Fails if a table has no row class or a row class has no table.
        Assert.Equal(TableCatalog.All.Select(table => table.Name + "Data").Order(StringComparer.Ordinal), names.Order(StringComparer.Ordinal));
        foreach (var table in TableCatalog.All)
        {
            _files[$"GenerateData/{table.Name}.bin"] = TableFile.Empty(table);
            var rows = typeof(ConfigManager).Assembly.GetType($"Mirad.{table.Name}Data")!;
            // Count is static and declared on the base class; reflection doesn't return inherited
            // static members by default, so the base type is asked.
            Assert.Equal(0, rows.BaseType!.GetProperty("Count")!.GetValue(null));
            Assert.NotNull(ConfigManager.GetConfig(table.Name));
        }
    }

    [Theory]
    [InlineData("Item", "ID,Naem\n5,x", "Item.csv:1: unknown column \"Naem\". Nearest are Name, ")]
    [InlineData("Item", "ID,MaxAmount\n# the first\n5,70000", "Item.csv:3: MaxAmount: 70000 is too large or small for I16.")]
    [InlineData("Item", "ID\n5\n5", "Item.csv:3: duplicate key 5, first used in line 2.")]
    [InlineData("Item", "ID\n5\n05", "Item.csv:3: ID: the key 5 was used in line 2 already.")]
    [InlineData("CampRelation", "key\n2_1\n2_1 ", "CampRelation.csv:3: key: the key 2_1 was used in line 2 already.")]
    [InlineData("Item", "ID,Level\n5,high", "Item.csv:2: Level: expected a whole number, not \"high\".")]
    [InlineData("Item", "ID,supportEnlarge\n5,\"0,5\"", "Item.csv:2: supportEnlarge: expected a number, not \"0,5\".")]
    [InlineData("Items", "ID\n5", "Items.csv: unknown table \"Items\". Nearest are Item,")]
    public void Errors_are_reported_with_file_and_line(string table, string csv, string message)
        => Assert.StartsWith(message, Assert.Throws<SourceException>(() => TableFile.FromCsv($"{table}.csv", csv)).Message);
}
