/*
 * Checks how tables and arrays of mixed values convert, print and grow, and what they give for
 * keys or positions they do not hold.
 */
using Common;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class ValueTableTests
{
    [Fact]
    public void Values_remember_their_kind_and_read_as_any_other()
    {
        var table = new DataTableEx();
        table.Set("v", new Vector3(1, 2, 3));
        table.Set("n", 3.9f);
        Assert.True(table.Set(3, "12"));
        Assert.False(table.Set(-1, 1));
        Assert.Equal(new Vector3(1, 2, 3), table.Get<Vector3>("v"));
        // A value that cannot become a rotation gives the identity, but a missing key gives the
        // default, which is all zeros.
        Assert.Equal(Quaternion.Identity, table.Get<Quaternion>("n"));
        Assert.Equal(default, table.Get<Quaternion>("none"));
        // 3.9 is cut to 3 and "12" is parsed. Setting index 3 makes the array four long, with the
        // places before it empty.
        Assert.Equal((3, 12, 4, false), (table.GetInteger("n"), table.Get<int>(3), table.GetArrayCount(), table.Contains(1)));
    }

    [Fact]
    public void A_table_inside_another_is_indented_and_one_inside_itself_ends()
    {
        var table = new DataTableEx();
        var inner = new DataTableEx();
        inner.Set("x", 2);
        table.Set("a", 1);
        table.Set("sub", inner);
        table.Set(0, 5);
        table.Set(2, "s");
        Assert.Equal("a = 1\nsub:\n\tx = 2\n\n\n[0] = 5\n[2] = s\n", table.ToString());
        // The tables now contain each other. The inner reference prints its name and nothing more,
        // which ends the recursion.
        inner.Set("back", table);
        Assert.Contains("\tback = \n", table.ToString());
    }

    [Fact]
    public void An_array_of_numbers_gives_whole_vectors_or_none()
    {
        var values = new DataArray();
        values.SetVector3(6, new Vector3(1, 2, 3));
        values.SetInt(-1, 5);
        // A vector at 6 needs places 6 to 8, so the array grows to nine; the write at -1 is
        // ignored.
        Assert.Equal(9, values.values.Length);
        Assert.Equal((2, 0f, new Vector3(1, 2, 3)), (values.GetInt(7), values.GetFloat(9), values.GetVector3(6)));
        // A vector at 7 would need place 9, so none of it is returned.
        Assert.Equal(default, values.GetVector3(7));
    }
}
