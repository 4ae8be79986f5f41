using System.Runtime.CompilerServices;
using System.Text;

namespace Mirad;

/// <summary>Helper functions built on the library's own.</summary>
internal static unsafe partial class LuaNative
{
    /// <summary>Returned for a value that isn't an object of the game.</summary>
    public const int NoObject = -1;

    // The userdata of an object. The tag is stored in it, so that reading it doesn't need to check the metatable.
    private struct ObjectHandle
    {
        public ulong Tag;
        public int Index;
    }

    private static ulong host_gettag() => 0x746A_624F_5473_6F48;

    /// <summary>Pushes a script file as a function, or the error. Error messages refer to the file by <paramref name="name"/>.</summary>
    /// The file can't be read.
    public static int host_loadfile(nint L, string path, string name)
    {
        using var file = Common.FileUtilsExtend.OpenFileStream(path) ?? throw new IOException($"{path} cannot be read.");
        var bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        // Some editors write a byte-order mark.
        var mark = Encoding.UTF8.Preamble;
        var code = bytes.AsSpan(bytes.AsSpan().StartsWith(mark) ? mark.Length : 0);
        // Only the package and verified updates reach the script folder, so precompiled files are allowed here.
        return LoadChunk(L, code, "@" + name, precompiled: true);
    }

    public static int LoadChunk(nint L, ReadOnlySpan<byte> code, string name, bool precompiled)
    {
        var title = Encoding.UTF8.GetBytes(name + "\0");
        fixed (byte* start = code, chunk = title, mode = precompiled ? "bt\0"u8 : "t\0"u8)
            return luaL_loadbufferx(L, start, (nuint)code.Length, chunk, mode);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static int host_pcall(nint L, int arguments, int results, int handler) => lua_pcallk(L, arguments, results, handler, 0, 0);

    public static void host_pushfunction(nint L, delegate* unmanaged[Cdecl]<nint, int> function) => lua_pushcclosure(L, function, 0);

    /// <summary>Pushes a userdata with the index of an object.</summary>
    public static void host_newudata(nint L, int index) =>
        *(ObjectHandle*)lua_newuserdata(L, (nuint)sizeof(ObjectHandle)) = new ObjectHandle { Tag = host_gettag(), Index = index };

    /// <summary>The index in a userdata of the host, whatever its metatable.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static int host_rawnetobj(nint L, int index)
    {
        var handle = HandleAt(L, index);
        return handle != null ? handle->Index : NoObject;
    }

    /// <summary>The index of the object that a script value refers to.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static int host_tonetobject(nint L, int index) => host_rawnetobj(L, index);

    /// <summary>A script's finaliser may keep a collected userdata alive. It no longer refers to an object then.</summary>
    public static void ForgetObject(nint L, int index) => HandleAt(L, index)->Index = NoObject;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static double host_tonumber(nint L, int index) => lua_tonumberx(L, index, null);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static long host_tointeger(nint L, int index) => lua_tointegerx(L, index, null);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static ObjectHandle* HandleAt(nint L, int index)
    {
        var handle = (ObjectHandle*)lua_touserdata(L, index);
        return handle != null && lua_rawlen(L, index) == (nuint)sizeof(ObjectHandle) && handle->Tag == host_gettag() ? handle : null;
    }
}
