/*
 * Checks the value containers DataTableEx, DataArray and DataTable: which writes they accept, what
 * a value reads as when another type is requested, and what missing entries give. Indexed entries
 * live beside named ones, and their count is the highest written index plus one, gaps included.
 * Each test fills a new container, so the order of the tests doesn't matter.
 */
using Common;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class ValueTableTests
{
    [Fact]
    public void Values_keep_their_type_and_convert_to_others()
    {
        var table = new DataTableEx();
        table.Set("v", new Vector3(1, 2, 3));
        table.Set("n", 3.9f);
        Assert.True(table.Set(3, "12"));
        Assert.False(table.Set(-1, 1));
        Assert.Equal(new Vector3(1, 2, 3), table.Get<Vector3>("v"));
        // A number read as a rotation gives the identity, whereas a missing key gives the default
        // value, which is all zeros.
        Assert.Equal(Quaternion.Identity, table.Get<Quaternion>("n"));
        Assert.Equal(default, table.Get<Quaternion>("none"));
        // 3.9 is cut to 3, and the text "12" is parsed. Index 3 makes the count 4, although index
        // 1 holds nothing.
        Assert.Equal((3, 12, 4, false), (table.GetInteger("n"), table.Get<int>(3), table.GetArrayCount(), table.Contains(1)));
    }

    [Fact]
    public void Nested_tables_are_indented_and_recursion_ends()
    {
        var table = new DataTableEx();
        var inner = new DataTableEx();
        inner.Set("x", 2);
        table.Set("a", 1);
        table.Set("sub", inner);
        table.Set(0, 5);
        table.Set(2, "s");
        // Named entries are printed first, and the empty index 1 is left out.
        Assert.Equal("a = 1\nsub:\n\tx = 2\n\n\n[0] = 5\n[2] = s\n", table.ToString());
        inner.Set("back", table);
        // The tables now contain each other; the inner reference to the outer one prints as
        // nothing, which ends the recursion.
        Assert.Contains("\tback = \n", table.ToString());
    }

    [Fact]
    public void A_number_array_returns_complete_vectors_or_zero()
    {
        var values = new DataArray();
        values.SetVector3(6, new Vector3(1, 2, 3));
        values.SetInt(-1, 5);
        // The vector at 6 fills 6 to 8, so the array grows to 9. The write at -1 is ignored.
        Assert.Equal(9, values.values.Length);
        Assert.Equal((2, 0f, new Vector3(1, 2, 3)), (values.GetInt(7), values.GetFloat(9), values.GetVector3(6)));
        // A vector at 7 would need 7, 8 and 9. As 9 is past the end, the result is zero rather
        // than a partial vector.
        Assert.Equal(default, values.GetVector3(7));
    }

    // The kind of value that was written, and what it reads as.
    [Theory]
    [InlineData(true, true, 1, 1L, 1.0, "True")]
    [InlineData(7, true, 7, 7L, 7.0, "7")]
    [InlineData(8_000_000_000L, true, unchecked((int)8_000_000_000L), 8_000_000_000L, 8e9, "8000000000")]
    [InlineData(2.75, true, 2, 2L, 2.75, "2.75")]
    [InlineData("12", false, 12, 12L, 12.0, "12")]
    [InlineData("true", true, 0, 0L, 0.0, "true")]
    [InlineData("x", false, 0, 0L, 0.0, "x")]
    public void A_value_converts_to_any_other_kind(object written, bool flag, int whole, long large, double number, string text)
    {
        var table = new DataTable();
        // The value arrives boxed, so each case unboxes it to call Set with its real type.
        switch (written)
        {
            case bool value: table.Set("v", value); break;
            case int value: table.Set("v", value); break;
            case long value: table.Set("v", value); break;
            case double value: table.Set("v", value); break;
            case string value: table.Set("v", value); break;
        }
        // Numbers are true unless zero, but the text "12" is false. 8,000,000,000 as int wraps
        // twice by 4,294,967,296 to -589,934,592.
        Assert.Equal((flag, whole, large, number, text),
            (table.Get<bool>("v"), table.Get<int>("v"), table.Get<long>("v"), table.Get<double>("v"), table.Get<string>("v")));
    }

    [Fact]
    public void A_removed_value_reads_as_default_and_others_keep_their_index()
    {
        var table = new DataTable();
        for (var i = 0; i < 3; i++) table.Set(i, i + 1);
        Assert.True(table.Add("name", "a"));
        Assert.False(table.Add("name", "b"));
        Assert.Equal((true, false, true, false), (table.Remove(1), table.Remove(9), table.Remove("name"), table.Remove("name")));
        // Removing index 1 moves nothing: index 2 still reads 3 and the count stays 3.
        Assert.Equal((1, 0, 3, 3, ""), (table.GetInteger(0), table.GetInteger(1), table.GetInteger(2), table.GetArrayCount(),
            table.GetString("name")));
        Assert.False(table.TryGet("name", out string? _));
        table.Clear();
        Assert.Equal((0, 0), (table.GetArrayCount(), table.GetTableCount()));
    }
}
