using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Mirad;

/// <summary>
/// The functions of the Lua 5.3 library that the game uses.
/// Lua raises errors with longjmp, which must not cross managed frames. So code that scripts call may
/// only use the functions of the first two groups; everything that can run a metamethod has to use
/// <see cref="Call"/>.
/// </summary>
internal static unsafe class LuaNative
{
    private const string Library = LuaLibrary.Name;

    public const int Registry = -1_000_000 - 1000;
    public const int AllResults = -1;
    /// <summary>The registry index of the table of globals.</summary>
    public const int Globals = 2;

    public const int None = -1, Nil = 0, Boolean = 1, LightUserdata = 2, Number = 3, String = 4,
        Table = 5, Function = 6, Userdata = 7, Thread = 8;

    public const int Ok = 0;
    public const int GcCollect = 2, GcCount = 3, GcStep = 5;

    /// <summary>Returned for a value that isn't an object of the game.</summary>
    public const int NoObject = -1;

    /// <summary>
    /// Registers the library's location. The JIT compiler binds the SuppressGCTransition functions below when it
    /// compiles a call to them, so this has to run before everything else.</summary>
#pragma warning disable CA2255
    [ModuleInitializer]
    internal static void FindLibrary() => LuaLibrary.Serve(typeof(LuaNative).Assembly);
#pragma warning restore CA2255

    // Short functions that neither allocate nor call back, so the GC transition can be skipped.

    [DllImport(Library), SuppressGCTransition] public static extern int lua_gettop(nint L);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_rawequal(nint L, int first, int second);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_settop(nint L, int index);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_pushvalue(nint L, int index);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_rotate(nint L, int index, int n);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_type(nint L, int index);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_isinteger(nint L, int index);
    [DllImport(Library), SuppressGCTransition] public static extern long lua_tointegerx(nint L, int index, int* isNumber);
    [DllImport(Library), SuppressGCTransition] public static extern double lua_tonumberx(nint L, int index, int* isNumber);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_toboolean(nint L, int index);
    [DllImport(Library), SuppressGCTransition] public static extern void* lua_touserdata(nint L, int index);
    [DllImport(Library), SuppressGCTransition] public static extern nuint lua_rawlen(nint L, int index);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_pushnil(nint L);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_pushinteger(nint L, long value);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_pushnumber(nint L, double value);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_pushboolean(nint L, int value);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_rawget(nint L, int index);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_rawgeti(nint L, int index, long key);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_setmetatable(nint L, int index);
    /// <summary>Only for strings: Lua would convert a number on the stack to a string.</summary>
    [DllImport(Library), SuppressGCTransition] public static extern byte* lua_tolstring(nint L, int index, nuint* length);

    // Functions that allocate. They may run finalisers of scripts, which are guarded and never raise errors.

    [DllImport(Library)] public static extern int lua_checkstack(nint L, int slots);
    [DllImport(Library)] public static extern byte* lua_pushlstring(nint L, byte* text, nuint length);
    [DllImport(Library)] public static extern void lua_pushcclosure(nint L, delegate* unmanaged[Cdecl]<nint, int> function, int upvalues);
    [DllImport(Library)] public static extern void lua_createtable(nint L, int items, int fields);
    [DllImport(Library)] public static extern void* lua_newuserdata(nint L, nuint size);
    [DllImport(Library)] public static extern void lua_rawset(nint L, int index);
    [DllImport(Library)] public static extern void lua_rawseti(nint L, int index, long key);
    /// <summary>Raises an error only for a key that isn't in the table, so always pass the key of the previous call.</summary>
    [DllImport(Library)] public static extern int lua_next(nint L, int table);
    [DllImport(Library)] public static extern int luaL_ref(nint L, int table);
    [DllImport(Library)] public static extern void luaL_unref(nint L, int table, int reference);

    // Functions that run scripts, always protected.

    [DllImport(Library)] public static extern int lua_pcallk(nint L, int arguments, int results, int handler, nint context, nint continuation);
    [DllImport(Library)] public static extern int luaL_loadbufferx(nint L, byte* code, nuint length, byte* name, byte* mode);

    // Functions that create and close the state, called while no script is running.

    [DllImport(Library)] public static extern nint luaL_newstate();
    [DllImport(Library)] public static extern void luaL_openlibs(nint L);
    [DllImport(Library)] public static extern void lua_close(nint L);
    [DllImport(Library)] public static extern nint lua_atpanic(nint L, delegate* unmanaged[Cdecl]<nint, int> function);
    [DllImport(Library)] public static extern int lua_gc(nint L, int what, int data);

    public static int lua_upvalueindex(int i) => Registry - i;

    public static void Pop(nint L, int count) => lua_settop(L, -count - 1);

    public static void Remove(nint L, int index)
    {
        lua_rotate(L, index, -1);
        Pop(L, 1);
    }

    // The userdata of an object. The tag is stored in it, so that reading it doesn't need to check the metatable.
    private struct ObjectHandle
    {
        public ulong Tag;
        public int Index;
    }

    private static ulong host_gettag() => 0x746A_624F_5473_6F48;

    /// <summary>Pushes a script file as a function, or the error. Error messages refer to the file by <paramref name="name"/>.</summary>
    /// <exception cref="IOException">The file can't be read.</exception>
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
    public static void ClearObject(nint L, int index) => HandleAt(L, index)->Index = NoObject;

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
