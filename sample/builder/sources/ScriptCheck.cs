/*
 * Loads a script into a fresh Lua state, which compiles it but doesn't call it, and turns a syntax
 * error into a SourceException with the line taken from Lua's message.
 */
using System.Runtime.InteropServices;
using System.Text;
using System.Text.RegularExpressions;

namespace Mirad.Sample;

/// <summary>Compiles a script as the game does, without running it.</summary>
internal static unsafe partial class ScriptCheck
{
    private const string Lua = LuaLibrary.Name;

    static ScriptCheck() => LuaLibrary.Serve(typeof(ScriptCheck).Assembly);

    public static void Check(string file, byte[] script)
    {
        // The game skips the byte order mark too.
        if (script.AsSpan().StartsWith(Encoding.UTF8.Preamble)) script = script[Encoding.UTF8.Preamble.Length..];
        var state = luaL_newstate();
        try
        {
            // The @ makes Lua name the file in its messages, and "t" refuses precompiled chunks. 0
            // means success.
            if (luaL_loadbufferx(state, script, (nuint)script.Length, "@" + file, "t") == 0) return;
            // The message is copied into a string here, since lua_close frees Lua's own.
            var message = Encoding.UTF8.GetString(MemoryMarshal.CreateReadOnlySpanFromNullTerminated(lua_tolstring(state, -1, 0)));
            var place = Place().Match(message);
            throw new SourceException(file, place.Success ? int.Parse(place.Groups[1].Value) : 0, place.Success
                ? message[(place.Index + place.Length)..] : message);
        }
        finally
        {
            lua_close(state);
        }
    }

    [GeneratedRegex(@":(\d+): ")]
    private static partial Regex Place();

    [DllImport(Lua)] private static extern nint luaL_newstate();
    [DllImport(Lua)] private static extern void lua_close(nint state);
    [DllImport(Lua)] private static extern int luaL_loadbufferx(nint state, byte[] buffer, nuint size, string name, string mode);
    [DllImport(Lua)] private static extern byte* lua_tolstring(nint state, int index, nint length);
}
