/*
 * Checks that Lua results keep their types and order, and that 6 and '3' combine bitwise to 2.
 */
using Xunit;

namespace Mirad.Tests;

[Collection("game")]
public sealed class ScriptHostTests
{
    [Fact]
    public void A_script_runs()
    {
        using var world = new ScriptWorld();
        Assert.Equal([7L, "a", true], world.Run("return 3 + 4, 'a', true"));
        Assert.Equal([2], world.Run("return LuaMath.AndOperationValue(6, '3')").Select(Convert.ToInt32));
    }
}
