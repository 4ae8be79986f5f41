/*
 * Calls the native host functions on a Lua state that has just the standard library, without the
 * script manager. xUnit makes an instance for each case, so every case has its own state and
 * temporary file, and its first value lies at stack index 1. Push compiles and runs an expression
 * to put its value there; Dispose closes the state and deletes the file.
 */
using Xunit;
using static Mirad.LuaNative;

namespace Mirad.Tests;

/// <summary>What the host adds to the Lua library, on a bare state.</summary>
public sealed unsafe class NativeScriptTests : IDisposable
{
    private readonly nint L = luaL_newstate();
    private readonly string _file = Path.GetTempFileName();

    public NativeScriptTests() => luaL_openlibs(L);

    [Theory]
    [InlineData("return 6 * 7", true, true, "42")]
    [InlineData("\uFEFFreturn '灯'", true, true, "灯")]
    [InlineData("\nreturn +", false, false, "lantern.lua:2:")]
    [InlineData("error('dark')", true, false, "lantern.lua:1: dark")]
    public void A_file_pushes_its_result_or_an_error(string script, bool loads, bool runs, string top)
    {
        File.WriteAllText(_file, script);
        Assert.Equal(loads, host_loadfile(L, _file, "lantern.lua") == Ok);
        // A chunk runs only if it loaded. Either way one value must remain on the stack, the
        // result or the message, which the next two lines check.
        Assert.Equal(runs, loads && host_pcall(L, 0, 1, 0) == Ok);
        Assert.Equal(1, lua_gettop(L));
        Assert.StartsWith(top, ObjectTranslator.GetAsText(L, 1));
    }

    [Fact]
    public void A_precompiled_file_runs()
    {
        Push("string.dump(function() return 42 end)");
        nuint length;
        var chunk = lua_tolstring(L, -1, &length);
        // Bytecode contains zero bytes, so its length has to come from Lua. The pointer is valid
        // as long as the string stays on the stack.
        File.WriteAllBytes(_file, new ReadOnlySpan<byte>(chunk, (int)length));
        // Tuple items are evaluated from left to right, so the file is loaded before it is called.
        Assert.Equal((Ok, Ok), (host_loadfile(L, _file, "lantern.lua"), host_pcall(L, 0, 1, 0)));
        Assert.Equal(42, host_tointeger(L, -1));
    }

    [Theory]
    [InlineData("nil", 0.0)]
    [InlineData("2.5", 2.5)]
    [InlineData("'0x10'", 16.0)]
    [InlineData("'sixteen letters!'", 0.0)] // As long as the userdata of an object.
    [InlineData("{}", 0.0)]
    [InlineData("io.stdout", 0.0)]
    public void A_Lua_value_is_not_an_object_but_may_be_a_number(string value, double number)
    {
        Push(value);
        Assert.Equal((NoObject, NoObject, number), (host_tonetobject(L, 1), host_rawnetobj(L, 1), host_tonumber(L, 1)));
    }

    [Fact]
    public void The_userdata_of_an_object_holds_its_index()
    {
        // 70000 needs more than 16 bits, so a shortened index would show.
        host_newudata(L, 70000);
        Assert.Equal((70000, 70000), (host_tonetobject(L, 1), host_rawnetobj(L, 1)));
    }

    private void Push(string value)
    {
        Assert.Equal(Ok, LoadChunk(L, System.Text.Encoding.UTF8.GetBytes("return " + value), "value", precompiled: false));
        Assert.Equal(Ok, host_pcall(L, 0, 1, 0));
    }

    public void Dispose()
    {
        lua_close(L);
        File.Delete(_file);
    }
}
