using System.Globalization;
using System.Runtime.CompilerServices;
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>Converts the arguments of bound functions.</summary>
public sealed unsafe partial class ObjectTranslator
{
    /// <summary>An integer out of range is an error; any other number is truncated and clamped to the range.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static int GetAsInt(nint L, int index)
    {
        int isNumber;
        var whole = lua_tointegerx(L, index, &isNumber);
        return isNumber != 0 && whole == (int)whole ? (int)whole : ClampToInt(L, index);
    }

    public static uint GetAsUInt(nint L, int index)
    {
        int isNumber;
        var whole = lua_tointegerx(L, index, &isNumber);
        if (isNumber != 0 && whole == (uint)whole) return (uint)whole;
        if (lua_isinteger(L, index) != 0) throw new OverflowException($"{whole} does not fit in 32 bits without sign.");
        return (uint)host_tonumber(L, index);
    }

    private static int ClampToInt(nint L, int index)
    {
        if (lua_isinteger(L, index) != 0)
            throw new OverflowException($"{host_tointeger(L, index)} does not fit in 32 bits.");
        // The runtime's conversions clamp to the range and return 0 for NaN.
        return (int)host_tonumber(L, index);
    }

    public static long GetAsLong(nint L, int index)
    {
        int isNumber;
        var whole = lua_tointegerx(L, index, &isNumber);
        return isNumber != 0 ? whole : (long)host_tonumber(L, index);
    }

    public static ulong GetAsULong(nint L, int index) => checked((ulong)GetAsLong(L, index));

    public static double GetAsDouble(nint L, int index) => host_tonumber(L, index);

    public static bool GetAsBool(nint L, int index) => lua_toboolean(L, index) != 0;

    /// <summary>Numbers are converted to strings, nil to null and anything else to "0".</summary>
    public static string? GetAsText(nint L, int index) => lua_type(L, index) switch
    {
        LuaNative.String => Text(L, index),
        Number => lua_isinteger(L, index) != 0
            ? host_tointeger(L, index).ToString(CultureInfo.InvariantCulture)
            : host_tonumber(L, index).ToString(CultureInfo.InvariantCulture),
        Nil or None => null,
        _ => "0",
    };

    /// <summary>An instance of a class, or null for nil.</summary>
    public T? Get<T>(nint L, int index) where T : class => (T?)(host_tonetobject(L, index) is >= 0 and var i ? _objects[i] : GetObject(L, index));

    /// <summary>A copy of a value; it has to be of exactly this type.</summary>
    public T GetValue<T>(nint L, int index) where T : struct => GetObject(L, index) switch
    {
        T value => value,
        null => throw new NullReferenceException($"{typeof(T).Name} expected, got nil."),
        var other when typeof(T).IsEnum && other.GetType() == typeof(T).GetEnumUnderlyingType() => (T)Enum.ToObject(typeof(T), other),
        var other => throw new InvalidCastException($"{typeof(T).Name} expected, got {other.GetType().Name}."),
    };

    public T? GetOptional<T>(nint L, int index) where T : struct =>
        lua_type(L, index) <= Nil ? null : GetValue<T>(L, index);

    /// <summary>Reads a value of any type. The JIT removes the other branches.</summary>
    internal T TakeAs<T>(nint L, int index)
    {
        if (typeof(T) == typeof(int)) return Same<int, T>(GetAsInt(L, index));
        if (typeof(T) == typeof(float)) return Same<float, T>((float)GetAsDouble(L, index));
        if (typeof(T) == typeof(bool)) return Same<bool, T>(GetAsBool(L, index));
        return (T)GetAs(L, index, typeof(T))!;
    }

    /// <summary>Pushes a value of any type, numbers without boxing.</summary>
    internal void PushAs<T>(nint L, T value)
    {
        if (typeof(T) == typeof(int)) Push(L, Same<T, int>(value));
        else if (typeof(T) == typeof(float)) Push(L, Same<T, float>(value));
        else if (typeof(T) == typeof(bool)) Push(L, Same<T, bool>(value));
        else if (typeof(T) == typeof(long)) Push(L, Same<T, long>(value));
        else if (typeof(T) == typeof(short)) Push(L, Same<T, short>(value));
        else if (typeof(T) == typeof(sbyte)) Push(L, Same<T, sbyte>(value));
        else if (typeof(T) == typeof(byte)) Push(L, Same<T, byte>(value));
        else if (typeof(T) == typeof(double)) Push(L, Same<T, double>(value));
        else if (typeof(T) == typeof(ushort)) Push(L, Same<T, ushort>(value));
        else if (typeof(T) == typeof(uint)) Push(L, Same<T, uint>(value));
        else if (typeof(T) == typeof(ulong)) Push(L, Same<T, ulong>(value));
        else Push(L, (object?)value);
    }

    private static TTo Same<TFrom, TTo>(TFrom value) => Unsafe.As<TFrom, TTo>(ref value);

    /// <summary>Reads a value whose type is only known at run time, with the same conversions.</summary>
    internal object? GetAs(nint L, int index, Type type)
    {
        if (type.IsEnum || !type.IsPrimitive && type != typeof(string)) return CheckCast(GetObject(L, index), type);
        return Type.GetTypeCode(type) switch
        {
            TypeCode.String => GetAsText(L, index),
            TypeCode.Boolean => GetAsBool(L, index),
            TypeCode.Int32 => GetAsInt(L, index),
            TypeCode.Int16 => (short)GetAsInt(L, index),
            TypeCode.SByte => (sbyte)GetAsInt(L, index),
            TypeCode.Byte => (byte)GetAsInt(L, index),
            TypeCode.UInt32 => GetAsUInt(L, index),
            TypeCode.UInt16 => (ushort)GetAsUInt(L, index),
            TypeCode.Int64 => GetAsLong(L, index),
            TypeCode.UInt64 => GetAsULong(L, index),
            TypeCode.Single => (float)GetAsDouble(L, index),
            TypeCode.Double => GetAsDouble(L, index),
            _ => throw new InvalidCastException($"Scripts cannot pass a {type.Name}."),
        };
    }

    private static object? CheckCast(object? value, Type type)
    {
        var wanted = Nullable.GetUnderlyingType(type) ?? type;
        if (value is null ? !type.IsValueType || wanted != type : wanted.IsInstanceOfType(value)) return value;
        throw new InvalidCastException($"{wanted.Name} expected, got {value?.GetType().Name ?? "nil"}.");
    }

    /// <summary>True if the value is valid for a parameter of type <typeparamref name="T"/>; used to select an overload.</summary>
    public bool CheckType<T>(nint L, int pos) => CheckType(L, typeof(T), pos);

    public bool CheckType(nint L, Type t, int pos)
    {
        if (t == typeof(object)) return true;
        switch (lua_type(L, pos))
        {
            case Nil: return !t.IsValueType;
            case LuaNative.Boolean: return t == typeof(bool);
            case Number: return t.IsPrimitive;
            case LuaNative.String: return t == typeof(string);
            case Table: return t == typeof(LuaTable);
            case Function: return t == typeof(LuaFunction);
            case Userdata:
                var i = host_tonetobject(L, pos);
                if (i < 0 || _objects[i] is not { } o)
                    throw new InvalidCastException($"Argument {pos} is not an object of the game.");
                return t.IsInstanceOfType(o) || Nullable.GetUnderlyingType(t) == o.GetType();
            default: return false;
        }
    }

    /// <summary>Error: no overload matches the arguments.</summary>
    public int luaL_error(nint L, string message)
    {
        Report(L, "Exception:" + message, TypeAndText);
        return 0;
    }

    /// <summary>Error: a function of the game threw.</summary>
    public int luaL_error(nint L, Exception e)
    {
        Report(L, $"Exception:{e}--Exception:{e.Message}", TypeAndText);
        return 0;
    }

    /// <summary>Error: a member couldn't be read or written.</summary>
    public int luaL_error(nint L, Exception e, string message)
    {
        Report(L, $"Exception:{e}--{message}", PathOf);
        return 0;
    }

    /// <summary>The same for a bound variable, by its name.</summary>
    public int luaL_error(nint L, Exception e, string variable, bool isStatic) =>
        luaL_error(L, e, isStatic || lua_type(L, 1) <= Nil || GetObject(L, 1) is null ? $"attempt to index {variable} on a nil value" : e.Message);

    /// <summary>
    /// Pushes the results of a failed function with a return value: nil, and false to tell the prelude that there is no value.
    /// </summary>
    public int Failed(nint L, Exception e)
    {
        luaL_error(L, e);
        lua_pushnil(L);
        lua_pushboolean(L, 0);
        return 2;
    }

    /// <summary>A wrong number of arguments. The error is raised in the prelude; see "checked" there.</summary>
    public static int WrongCount(nint L, bool givesValue)
    {
        var count = lua_gettop(L);
        if (givesValue) lua_pushnil(L);
        lua_pushinteger(L, count);
        return givesValue ? 2 : 1;
    }

    private void Report(nint L, string message, Func<object, string> describe)
    {
        var arguments = new System.Text.StringBuilder("param:");
        for (int i = 1, top = lua_gettop(L); i <= top; i++)
            arguments.Append("ix").Append(i).Append(':').Append(Describe(L, i, describe)).Append("   ");
        Log.Error(arguments);
        Log.Error(message + _lua.CallerOn(L));
        LuaConfigManager.PrintCallE();
    }

    private string Describe(nint L, int index, Func<object, string> describe)
    {
        var o = GetObject(L, index);
        try
        {
            return o is null ? "nil" : describe(o);
        }
        catch (Exception e)
        {
            // An exception in ToString must not hide the error that is being reported.
            return e.GetType().Name;
        }
        finally
        {
            (o as LuaBase)?.Dispose();
        }
    }

    private static string TypeAndText(object o) => $"{o.GetType().FullName} {o}";

    // A type name alone, such as "Label", wouldn't identify the panel.
    private static string PathOf(object o)
    {
        var place = $"{o}";
        var own = LuaCallCS.GetTranformType(o as EngineObject);
        for (var above = own.OrNull()?.Parent; above != null; above = above.Parent) place = $"{above.Name}/{place}";
        return place;
    }
}
