/*
 * Gives scripts the static methods of Enum. Register puts the functions into the class table that
 * is being built, and each of them hands its own work to PushResult as a lambda. PushResult checks
 * the argument count, reads the enumeration type from argument 1, pushes the single result and
 * turns exceptions into script errors. Value reads argument 2 for those that need an enumeration
 * value.
 */
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>The functions in the class table of every enumeration. Their first argument is the type, as returned by FindType.</summary>
internal static unsafe class EnumFunctions
{
    public static void Register(nint L)
    {
        Add(L, "GetValues", &GetValues);
        Add(L, "GetName", &GetName);
        Add(L, "IsDefined", &IsDefined);
        Add(L, "GetUnderlyingType", &GetUnderlyingType);
        // Parse and ToObject bypass Add, so they are registered without the flag and the full name
        // that it passes. They also give PushResult a count of -1.
        LuaBinder.RegFunction(L, "Parse", (nint)(delegate* unmanaged[Cdecl]<nint, int>)&Parse);
        LuaBinder.RegFunction(L, "ToObject", (nint)(delegate* unmanaged[Cdecl]<nint, int>)&ToObject);
        Add(L, "Format", &Format);
    }

    private static void Add(nint L, string name, delegate* unmanaged[Cdecl]<nint, int> function) =>
        LuaBinder.RegFunction(L, name, (nint)function, true, "Enum." + name);

    private static ObjectTranslator Translator => ObjectTranslatorPool.Share;

    /// <summary>
    /// A negative count accepts any number of arguments and reports exceptions through luaL_error.
    /// Otherwise the count must match exactly, and exceptions go through Failed.
    /// </summary>
    private static int PushResult(nint L, int count, Func<nint, Type, object?> answer)
    {
        if (count >= 0 && lua_gettop(L) != count) return ObjectTranslator.WrongCount(L, true);
        try
        {
            Translator.Push(L, answer(L, Translator.Get<Type>(L, 1)!));
            return 1;
        }
        catch (Exception e) { return count < 0 ? Translator.luaL_error(L, e) : Translator.Failed(L, e); }
    }

    // Scripts pass an enumeration value or its number.
    private static object Value(nint L, Type type) => Translator.GetObject(L, 2) switch
    {
        Enum value => value,
        null => throw new ArgumentNullException(type.Name),
        var number => Enum.ToObject(type, Convert.ToInt64(number, CultureInfo.InvariantCulture)),
    };

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int GetValues(nint L) => PushResult(L, 1, static (_, type) => Enum.GetValues(type));

    /// <summary>
    /// Enum.GetName gives null for a number that has no name in the enumeration.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int GetName(nint L) => PushResult(L, 2, static (L, type) => Enum.GetName(type, Value(L, type)));

    /// <summary>
    /// Text is looked up as a member name, with case respected; anything else is converted by Value
    /// first.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int IsDefined(nint L) => PushResult(L, 2, static (L, type) =>
        Translator.GetObject(L, 2) is string name ? Enum.IsDefined(type, name) : Enum.IsDefined(type, Value(L, type)));

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int GetUnderlyingType(nint L) => PushResult(L, 1, static (_, type) => Enum.GetUnderlyingType(type));

    /// <summary>
    /// The third argument, ignoring case, is optional, which is why the count isn't checked. With
    /// two arguments the case must match.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Parse(nint L) => PushResult(L, -1, static (L, type) =>
        Enum.Parse(type, ObjectTranslator.GetAsText(L, 2)!, lua_gettop(L) > 2 && ObjectTranslator.GetAsBool(L, 3)));

    /// <summary>
    /// An enumeration value comes back unchanged, whatever its type. A number is converted even if
    /// no member has it.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int ToObject(nint L) => PushResult(L, -1, static (L, type) => Value(L, type));

    /// <summary>
    /// For example, the format "D" gives the number and "G" the name.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Format(nint L) => PushResult(L, 3, static (L, type) => Enum.Format(type, Value(L, type), ObjectTranslator.GetAsText(L, 3)!));
}
