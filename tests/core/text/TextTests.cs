/*
 * Checks the string helpers for file names and character codes, and how DataTable stores, converts
 * and prints values. Each test builds its own input and shares no state with the others.
 */
using Common;
using Xunit;

namespace Mirad.Tests;

public class TextTests
{
    [Theory]
    [InlineData(@"a\b\c.tar.gz", "a/b/", "c.tar", "gz")]
    [InlineData("README", "", "README", "")]
    public void A_file_name_is_split_into_its_parts(string name, string path, string baseName, string extension)
    {
        // Backslashes become slashes, the path keeps its last slash, and only the last dot starts
        // the extension.
        StringUtils.SplitFullFilename(name, out var b, out var e, out var p);
        Assert.Equal((path, baseName, extension), (p, b, e));
    }

    [Fact]
    public void Characters_are_converted_to_codes_and_back()
    {
        Assert.Equal(@"\u41\ue9", StringUtils.WordToUnicode("Aé"));
        Assert.Equal("Aé", StringUtils.UnicodeToWord(@"\u41\ue9"));
        // ZZ is not a hexadecimal number; decoding ends there, so the valid code for B after it is
        // lost too.
        Assert.Equal("A", StringUtils.UnicodeToWord(@"\u41\uZZ\u42"));
        Assert.Equal("é", StringUtils.DecodeFromUtf8("\u00C3\u00A9"));
    }

    [Fact]
    public void A_value_table_converts_between_kinds()
    {
        var table = new DataTable();
        Assert.True(table.Set(5, 4_000_000_000u));
        // Writing index 5 makes the count 6. Read as int, the value wraps: 4,000,000,000 -
        // 4,294,967,296 = -294,967,296.
        Assert.Equal((6, -294_967_296, 4_000_000_000u), (table.GetArrayCount(), table.GetInteger(5), table.Get<uint>(5)));
        Assert.False(table.Set(-1, 1));
        // Index 3 lies below the count but was never written.
        Assert.False(table.TryGet<long>(3, out _));
        table.Set("text", " true ");
        Assert.True(table.GetBoolean("text"));
        Assert.False(table.Add("text", 1));
        table.Set("text", "3.5");
        // Text with a fraction is no integer and gives 0, not 3.
        Assert.Equal((0, 3.5), (table.GetInteger("text"), table.GetNumber("text")));
        table.Set(0, new Maths.Vector3(1, 2, 3));
        Assert.Equal(new Maths.Vector3(1, 2, 3), table.Get<Maths.Vector3>(0));
        Assert.Throws<InvalidCastException>(() => table.Get<Maths.Vector2>(0));
        // A double that is too large is clamped, unlike the uint above, which wraps.
        Assert.Equal(int.MaxValue, new DataTable.Value(1e20).ToInteger());
        Assert.Equal(["1E+20", "0.1", "-2.5"], new[] { 1e20, 0.1, -2.5 }.Select(number => new DataTable.Value(number).ToString()));
    }

    [Fact]
    public void A_recursive_value_table_can_be_printed()
    {
        var table = new DataTable();
        table.Set("a", 1);
        var inner = new DataTable();
        inner.Set(1, true);
        inner.Set("outer", table);
        table.Set("b", inner);
        // Named entries come before indexed ones, and "..." replaces the table that is already
        // being printed.
        Assert.Equal("a = 1\nb:\n\touter:\n...\n\n\t[1] = True\n\n", table.ToString());
    }
}
