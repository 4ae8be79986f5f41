using System.Collections;
using static Mirad.LuaNative;
using HostFunction = System.IntPtr;

namespace Mirad;

/// <summary>
/// Registers classes for scripts: a global table with the static members of each class, and a
/// metatable for the instances of each type, created when the first one is pushed.
/// Functions are passed as addresses of unmanaged callers-only methods.
/// </summary>
public static unsafe class LuaBinder
{
    // Indices in a type's metatable.
    private const int Methods = 1, Getters = 2, Setters = 3;

    // Stack indices while a class is being registered.
    private const int ClassTable = 1, SetterTable = 3, GetterTable = 5;

    private static readonly Dictionary<Type, Action<nint>> m_typeList = [];

    /// <summary>
    /// Starts a class table, named after the type by default; the stack has to be empty.
    /// Returns the height of the stack for <see cref="EndReg"/>.
    /// </summary>
    public static int RegClass(nint L, Type t, Action<nint> bind, string? name = null)
    {
        m_typeList.TryAdd(t, bind);
        return OpenTable(L, name ?? t.Name);
    }

    /// <summary>Starts a global table of this name.</summary>
    public static int OpenTable(nint L, string name)
    {
        var top = lua_gettop(L);
        lua_createtable(L, 0, 8);
        lua_rawgeti(L, Registry, Globals);
        Name(L, name);
        lua_pushvalue(L, ClassTable);
        lua_rawset(L, -3);
        Pop(L, 1);
        Name(L, "setTable");
        lua_createtable(L, 0, 0);
        Name(L, "getTable");
        lua_createtable(L, 0, 0);
        return top;
    }

    /// <summary>A static function that checks its arguments itself.</summary>
    public static void RegFunction(nint L, string libName, HostFunction func, int? number = null)
    {
        Name(L, libName);
        Function(L, func, number);
        lua_rawset(L, ClassTable);
    }

    /// <summary>
    /// A static function with a fixed number of arguments, which responds to a wrong one with
    /// <see cref="ObjectTranslator.WrongCount"/>; the error contains the full name. Functions shared by several tables get their
    /// number as the first upvalue.
    /// </summary>
    public static void RegFunction(nint L, string libName, HostFunction func, bool givesValue, string fullName, int? number = null)
    {
        Name(L, libName);
        Checked(L, func, givesValue, fullName, number);
        lua_rawset(L, ClassTable);
    }

    /// <summary>A static function with any number of results, whose arguments are counted by the binder.</summary>
    public static void RegCounted(nint L, string libName, HostFunction func, int count, string fullName, int number)
    {
        Name(L, libName);
        var lua = Lua.Of(L);
        lua.PushPrelude(L, "counted");
        Function(L, func, number);
        Name(L, fullName);
        lua_pushinteger(L, count);
        lua.Protected(L, 3, 1);
        lua_rawset(L, ClassTable);
    }

    /// <summary>A static property; 0 means no getter or setter.</summary>
    public static void RegVar(nint L, string name, HostFunction getter, HostFunction setter, int? number = null)
    {
        if (getter != 0)
        {
            Name(L, name);
            Function(L, getter, number);
            lua_rawset(L, GetterTable);
        }
        if (setter != 0)
        {
            Name(L, name);
            Function(L, setter, number);
            lua_rawset(L, SetterTable);
        }
    }

    public static void EndReg(nint L, Type t, int oldtop)
    {
        lua_rawset(L, ClassTable);
        lua_rawset(L, ClassTable);
        var lua = Lua.Of(L);
        lua.PushPrelude(L, "class");
        Name(L, t.FullName!);
        lua.Protected(L, 1, 1);
        lua_setmetatable(L, ClassTable);
        lua_settop(L, oldtop);
    }

    /// <summary>Adds a method to the metatable on top of the stack. For use in an instance binder.</summary>
    public static void BindFunction(nint L, string libName, HostFunction func) => Put(L, Methods, libName, func);

    /// <summary>The same for a method with a fixed number of arguments, including the object.</summary>
    public static void BindFunction(nint L, string libName, HostFunction func, bool givesValue, string fullName)
    {
        lua_rawgeti(L, -1, Methods);
        Name(L, libName);
        Checked(L, func, givesValue, fullName);
        lua_rawset(L, -3);
        Pop(L, 1);
    }

    public static void BindVar(nint L, string name, HostFunction getter, HostFunction setter, int? number = null)
    {
        if (getter != 0) Put(L, Getters, name, getter, number);
        if (setter != 0) Put(L, Setters, name, setter, number);
    }

    /// <summary>Adds a metamethod, such as "__add", to the metatable on top of the stack.</summary>
    public static void BindOperator(nint L, string name, HostFunction func)
    {
        Name(L, name);
        Function(L, func);
        lua_rawset(L, -3);
    }

    /// <summary>Runs the binder of exactly this type, not of its base classes.</summary>
    public static bool Bind(nint L, Type t)
    {
        if (!m_typeList.TryGetValue(t, out var bind)) return false;
        bind(L);
        return true;
    }

    /// <summary>Pushes the metatable for the object's type.</summary>
    internal static void NewMetatable(nint L, Lua lua, object o)
    {
        lua.Prelude(L, o is IList ? "list" : o is ClassProxy ? "proxy" : "object");
        Bind(L, o.GetType());
        if (o is Delegate)
            BindOperator(L, "__call", (nint)(delegate* unmanaged[Cdecl]<nint, int>)&HostFunctions.Invoke);
    }

    private static void Put(nint L, int table, string name, HostFunction func, int? number = null)
    {
        lua_rawgeti(L, -1, table);
        Name(L, name);
        Function(L, func, number);
        lua_rawset(L, -3);
        Pop(L, 1);
    }

    private static void Name(nint L, string name) => ObjectTranslatorPool.Share.Push(L, name);

    private static void Function(nint L, HostFunction func, int? number = null)
    {
        if (number is { } value) lua_pushinteger(L, value);
        lua_pushcclosure(L, (delegate* unmanaged[Cdecl]<nint, int>)func, number is null ? 0 : 1);
    }

    private static void Checked(nint L, HostFunction func, bool givesValue, string fullName, int? number = null)
    {
        var lua = Lua.Of(L);
        lua.PushPrelude(L, givesValue ? "checked_value" : "checked");
        Function(L, func, number);
        Name(L, fullName);
        lua.Protected(L, 2, 1);
    }
}
