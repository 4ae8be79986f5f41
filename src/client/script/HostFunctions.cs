/*
 * Builds the table of host functions for the prelude and adds the print functions to the Lua
 * globals. Access to members takes two steps: Reader or Writer looks the member up and returns a
 * closure that holds it as upvalue 1, and ReadVariable, WriteVariable or CallMethod later takes it
 * from there and works on the arguments of that call. Values cross between Lua and managed code
 * through the shared translator. The number that a function returns tells Lua how many values on
 * top of the stack are its results.
 */
using System.Collections;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>
/// The built-in functions of every Lua state. Like all functions that scripts call, they catch all
/// exceptions and then return nothing: exceptions must not cross the Lua library, and Lua errors must not
/// cross managed code.
/// </summary>
internal static unsafe class HostFunctions
{
    private static ObjectTranslator Translator => ObjectTranslatorPool.Share;

    /// <summary>Pushes the table that is passed to the prelude.</summary>
    public static void Push(nint L)
    {
        // The 8 is only a size hint; the table grows as ClassFunctions adds its entries to it as
        // well.
        lua_createtable(L, 0, 8);
        Add(L, "collected", &Collected);
        Add(L, "text", &Text);
        Add(L, "equal", &Equal);
        Add(L, "reader", &Reader);
        Add(L, "writer", &Writer);
        Add(L, "element", &Element);
        Add(L, "load", &Load);
        ClassFunctions.Push(L);
        // Add writes into the table on top of the stack, so from here on the functions become
        // globals instead of entries for the prelude.
        lua_rawgeti(L, Registry, Globals);
        Add(L, "Print", &Print);
        Add(L, "print", &Print);
        Add(L, "_print", &PrintInfo);
        Add(L, "_printw", &PrintWarning);
        Add(L, "_printe", &PrintError);
        // Removes the globals again, which leaves the prelude's table on top as the result.
        Pop(L, 1);
    }

    /// <summary>
    /// The target table must be on top of the stack. Name and function are pushed above it, which
    /// puts it at -3, and lua_rawset removes both, so the stack ends as it began.
    /// </summary>
    internal static void Add(nint L, string name, delegate* unmanaged[Cdecl]<nint, int> function)
    {
        Translator.Push(L, name);
        host_pushfunction(L, function);
        lua_rawset(L, -3);
    }

    /// <summary>Called for an unprotected Lua error, after which the library would abort the process silently.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static int Panic(nint L)
    {
        // Ends the process, so the return below is never reached. The error value is on top of the
        // stack.
        Environment.FailFast("The scripts failed outside a protected call: " + ObjectTranslator.GetAsText(L, -1));
        return 0;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Collected(nint L)
    {
        Translator.Collected(L);
        return 0;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Text(nint L)
    {
        try
        {
            Translator.Push(L, Translator.GetObject(L, 1)?.ToString());
            return 1;
        }
        catch (Exception e) { return Translator.luaL_error(L, e); }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Equal(nint L)
    {
        try
        {
            // Only values are compared by content; an object always has the same userdata.
            var a = Translator.GetObject(L, 1);
            var b = Translator.GetObject(L, 2);
            // Two boxed vectors with the same coordinates are equal, and so are two nulls. Boxed
            // values of different types, such as an int 1 and a long 1, are not, because Equals
            // also compares the type.
            lua_pushboolean(L, ReferenceEquals(a, b) || a is ValueType && a.Equals(b) ? 1 : 0);
            return 1;
        }
        catch (Exception e) { return Translator.luaL_error(L, e); }
    }

    /// <summary>(object, name) returns the getter or the method, and true if it is a method.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Reader(nint L)
    {
        try
        {
            // The lookup happens here, once; the closure that is returned can be called again
            // without it.
            var member = Member(L);
            if (member is null)
            {
                ReportMissing(L);
                return 0;
            }
            if (member is MethodGroup group) PushMethod(L, group);
            else
            {
                Translator.PushObject(L, member);
                lua_pushcclosure(L, &ReadVariable, 1);
            }
            // Tells the caller how to use the first result: a getter is called with the object to
            // get the value, while a method is itself the value.
            lua_pushboolean(L, member is MethodGroup ? 1 : 0);
            return 2;
        }
        catch (Exception e) { return Translator.luaL_error(L, e); }
    }

    /// <summary>
    /// Also used by ClassFunctions for constructors and for methods chosen by signature. CallMethod
    /// expects exactly this layout, with the group as upvalue 1.
    /// </summary>
    public static void PushMethod(nint L, MethodGroup group)
    {
        Translator.PushObject(L, group);
        lua_pushcclosure(L, &CallMethod, 1);
    }

    /// <summary>(object, name) returns the setter, or nothing.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Writer(nint L)
    {
        try
        {
            // An unknown name, a method and a read-only variable all end here with no result, and
            // nothing is logged.
            if (Member(L) is not HostVariable { CanWrite: true } variable) return 0;
            Translator.PushObject(L, variable);
            lua_pushcclosure(L, &WriteVariable, 1);
            return 1;
        }
        catch (Exception e) { return Translator.luaL_error(L, e); }
    }

    // Scripts may ask a class for what only some versions have; an object that lacks a name is most likely a slip.
    private static void ReportMissing(nint L)
    {
        // A null object is passed over silently too, since the pattern matches only an actual
        // object.
        if (Translator.GetObject(L, 1) is { } o and not ClassProxy)
            Log.Error($"The {o.GetType()}.{ObjectTranslator.GetAsText(L, 2)} No Find,Please Check{Lua.Of(L).CallerOn(L)}");
    }

    /// <summary>
    /// A ClassProxy stands for the class it holds, so the name is looked up on that class and not
    /// on ClassProxy itself. Other objects are searched by their runtime type. Without an object or
    /// a name the result is null, which the callers treat as a missing member.
    /// </summary>
    private static object? Member(nint L)
    {
        if (Translator.GetObject(L, 1) is not { } o || ObjectTranslator.GetAsText(L, 2) is not { } name) return null;
        return o is ClassProxy held ? HostMembers.OfClass(held.Type, name) : HostMembers.Of(o.GetType(), name);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int ReadVariable(nint L)
    {
        try
        {
            ((HostVariable)Translator.GetObject(L, lua_upvalueindex(1))!).Push(L, Translator, Translator.GetObject(L, 1)!);
            return 1;
        }
        catch (Exception e) { return Translator.luaL_error(L, e, e.Message); }
    }

    /// <summary>
    /// Called with the object as argument 1 and the new value as argument 2.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int WriteVariable(nint L)
    {
        try
        {
            ((HostVariable)Translator.GetObject(L, lua_upvalueindex(1))!).Take(L, 2, Translator, Translator.GetObject(L, 1)!);
            return 0;
        }
        catch (Exception e) { return Translator.luaL_error(L, e, e.Message); }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int CallMethod(nint L)
    {
        try
        {
            var group = (MethodGroup)Translator.GetObject(L, lua_upvalueindex(1))!;
            // Call leaves the results on the stack and returns their count. If the exception has
            // an inner one, the catch reports that instead, so that a script sees the cause and
            // not the wrapper of a reflective call.
            return group.Call(L, Translator);
        }
        catch (Exception e) { return Translator.luaL_error(L, e.InnerException ?? e); }
    }

    /// <summary>Calls a delegate from a script.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static int Invoke(nint L)
    {
        try
        {
            // Unlike in CallMethod, the target is argument 1 and not an upvalue; the group comes
            // from the delegate's type.
            var target = (Delegate)Translator.GetObject(L, 1)!;
            return MethodGroup.OfDelegate(target.GetType()).Call(L, Translator);
        }
        catch (Exception e) { return Translator.luaL_error(L, e.InnerException ?? e); }
    }

    /// <summary>(list, key) returns the element or the count; a second result is the error for an invalid index.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Element(nint L)
    {
        try
        {
            if (Translator.GetObject(L, 1) is not IList list)
            {
                // Errors of access are returned as nil and a message, in this order, and not
                // raised here, so the caller decides what to do with them.
                lua_pushnil(L);
                Translator.Push(L, "trying to index an invalid array reference");
                return 2;
            }
            switch (lua_type(L, 2))
            {
                // Other text falls through to the default and gives no result. That includes
                // digits such as "1", because lua_type reports the actual type without conversion.
                case LuaNative.String when ObjectTranslator.GetAsText(L, 2) is "Count" or "Length":
                    lua_pushinteger(L, list.Count);
                    return 1;
                case Number:
                    // Integers are taken as they are. Fractions are rounded to the nearest whole
                    // number and halves to the even one, so 2.5 reads index 2 and 3.5 reads index
                    // 4.
                    var index = lua_isinteger(L, 2) != 0
                        ? host_tointeger(L, 2)
                        : (long)Math.Round(host_tonumber(L, 2), MidpointRounding.ToEven);
                    // Indices count from 0, unlike in Lua tables: with three elements, 0 to 2 are
                    // valid, and -1 and 3 give the error.
                    if (index >= 0 && index < list.Count)
                    {
                        // Lists of int are read through their own types, since the indexer of
                        // IList would box each number.
                        if (list is int[] numbers) lua_pushinteger(L, numbers[index]);
                        else if (list is List<int> many) lua_pushinteger(L, many[(int)index]);
                        else Translator.Push(L, list[(int)index]);
                        return 1;
                    }
                    lua_pushnil(L);
                    Translator.Push(L, $"array index out of bounds: {index} {list.Count}");
                    return 2;
                default:
                    return 0;
            }
        }
        catch (Exception e) { return Translator.luaL_error(L, e, e.Message); }
    }

    /// <summary>(file) returns it as a function; nothing if there is no such script, or nil and the error.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Load(nint L)
    {
        try
        {
            var file = ObjectTranslator.GetAsText(L, 1)!;
            // No result at all means that the script doesn't exist, which the caller can tell from
            // nil and a message for one that failed to load.
            if (!Lua.ScriptExists(file)) return 0;
            if (host_loadfile(L, Lua.GetLuaScriptsPath(file), file) == Ok) return 1;
            // The failed load left its message on top. After nil is pushed the order is message,
            // nil, and the rotation swaps them into nil, message.
            lua_pushnil(L);
            lua_rotate(L, -2, 1);
            return 2;
        }
        catch (Exception e)
        {
            // Gives the same shape as a failed load, so the caller handles both alike, and no Lua
            // error is raised.
            lua_pushnil(L);
            Translator.Push(L, e.Message);
            return 2;
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Print(nint L)
    {
        try
        {
            var line = new StringBuilder();
            // Goes by the stack's height, so nil arguments are printed too: 1, nil, true becomes
            // "1    nil    true". Tables and functions show only their kind.
            for (int i = 1, top = lua_gettop(L); i <= top; i++)
            {
                if (i > 1) line.Append("    ");
                line.Append(lua_type(L, i) switch
                {
                    Nil => "nil",
                    LuaNative.Boolean => lua_toboolean(L, i) != 0 ? "true" : "false",
                    Number or LuaNative.String => ObjectTranslator.GetAsText(L, i),
                    Table => "table",
                    Function => "function",
                    _ => Translator.GetObject(L, i)?.ToString(),
                });
            }
            Log.Info(line.ToString());
        }
        catch (Exception e) { return Translator.luaL_error(L, e); }
        return 0;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int PrintInfo(nint L) => PrintTo(L, Log.Info);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int PrintWarning(nint L) => PrintTo(L, Log.Warning);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int PrintError(nint L) => PrintTo(L, Log.Error);

    /// <summary>
    /// Logs the first argument only, unlike Print, and "nil" if it is missing or null.
    /// </summary>
    private static int PrintTo(nint L, Action<string> log)
    {
        try { log(Translator.GetObject(L, 1)?.ToString() ?? "nil"); }
        catch (Exception e) { return Translator.luaL_error(L, e); }
        return 0;
    }
}
