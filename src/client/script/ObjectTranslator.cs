using System.Runtime.CompilerServices;
using System.Text;
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>
/// Converts between C# and Lua values. Objects are passed as userdata with an index;
/// the object stays in a list here until the Lua garbage collector frees the userdata.
/// </summary>
public sealed unsafe partial class ObjectTranslator
{
    private static readonly object True = true, False = false;

    // A cache, because scripts use the same names of widgets, events and fields repeatedly.
    private static readonly string?[] s_texts = new string?[512];
    private const int MaxCachedLength = 40;

    private readonly Lua _lua;
    private readonly Dictionary<object, int> _indices = new(new Identity());
    private readonly Dictionary<Type, int> _metatables = [];
    private object?[] _objects = new object?[256];
    private int[] _free = new int[256];
    private int _freeCount;
    private int _used;
    // A Lua table from index to userdata, with weak values.
    private readonly int _userdatas;

    internal ObjectTranslator(Lua lua, int userdatas)
    {
        _lua = lua;
        _userdatas = userdatas;
    }

    /// <summary>The number of objects that scripts refer to.</summary>
    public int ObjectsCount => _used - _freeCount;

    public void Push(nint L, object? o)
    {
        switch (o)
        {
            case null: lua_pushnil(L); break;
            case bool value: Push(L, value); break;
            case int value: lua_pushinteger(L, value); break;
            case string value: Push(L, value); break;
            case float value: lua_pushnumber(L, value); break;
            case double value: lua_pushnumber(L, value); break;
            case LuaBase value: value.Push(L); break;
            case long value: lua_pushinteger(L, value); break;
            case ulong value: lua_pushinteger(L, checked((long)value)); break;
            case uint value: lua_pushinteger(L, value); break;
            case short value: lua_pushinteger(L, value); break;
            case ushort value: lua_pushinteger(L, value); break;
            case byte value: lua_pushinteger(L, value); break;
            case sbyte value: lua_pushinteger(L, value); break;
            case char value: lua_pushnumber(L, value); break;
            case decimal value: lua_pushnumber(L, (double)value); break;
            default: PushObject(L, o); break;
        }
    }

    // Used by bound functions to push their results, by the type of the member.

    public void Push(nint L, bool value) => lua_pushboolean(L, value ? 1 : 0);
    public void Push(nint L, int value) => lua_pushinteger(L, value);
    public void Push(nint L, long value) => lua_pushinteger(L, value);
    public void Push(nint L, short value) => lua_pushinteger(L, value);
    public void Push(nint L, sbyte value) => lua_pushinteger(L, value);
    public void Push(nint L, byte value) => lua_pushinteger(L, value);
    public void Push(nint L, float value) => lua_pushnumber(L, value);
    public void Push(nint L, double value) => lua_pushnumber(L, value);
    // Existing scripts expect these types as floating-point numbers: message ids print as 54624.0.
    public void Push(nint L, ushort value) => lua_pushnumber(L, value);
    public void Push(nint L, uint value) => lua_pushnumber(L, value);
    public void Push(nint L, ulong value) => lua_pushinteger(L, (long)Math.Min(value, long.MaxValue));

    [SkipLocalsInit]
    public void Push(nint L, string? value)
    {
        if (value is null)
        {
            lua_pushnil(L);
            return;
        }
        var most = value.Length * 3;
        var bytes = most <= 512 ? stackalloc byte[512] : new byte[most];
        Push(L, bytes[..Encoding.UTF8.GetBytes(value, bytes)]);
    }

    public void Push(nint L, ReadOnlySpan<byte> text)
    {
        fixed (byte* start = text) lua_pushlstring(L, start, (nuint)text.Length);
    }

    public void PushObject(nint L, object? o)
    {
        if (o is null)
        {
            lua_pushnil(L);
            return;
        }
        // Scripts can change the components of a vector, so each push creates a new copy. Enumeration values
        // share one userdata while scripts use it, and can therefore be table keys.
        var shared = o is not ValueType or Enum;
        if (shared && _indices.TryGetValue(o, out var index))
        {
            lua_rawgeti(L, Registry, _userdatas);
            if (lua_rawgeti(L, -1, index) == Userdata)
            {
                Remove(L, -2);
                return;
            }
            // Scripts have dropped the userdata, but its finaliser hasn't run yet.
            Pop(L, 2);
        }
        index = AddObject(o);
        if (shared) _indices[o] = index;
        PushNewObject(L, o, index);
    }

    private void PushNewObject(nint L, object o, int index)
    {
        host_newudata(L, index);
        PushMetatable(L, o);
        lua_setmetatable(L, -2);
        lua_rawgeti(L, Registry, _userdatas);
        lua_pushvalue(L, -2);
        lua_rawseti(L, -2, index);
        Pop(L, 1);
    }

    private void PushMetatable(nint L, object o)
    {
        var type = o.GetType();
        if (!_metatables.TryGetValue(type, out var reference))
        {
            LuaBinder.NewMetatable(L, _lua, o);
            reference = luaL_ref(L, Registry);
            _metatables.Add(type, reference);
        }
        lua_rawgeti(L, Registry, reference);
    }

    private int AddObject(object o)
    {
        int index;
        if (_freeCount > 0) index = _free[--_freeCount];
        else
        {
            index = _used++;
            if (index == _objects.Length) Array.Resize(ref _objects, index * 2);
        }
        _objects[index] = o;
        return index;
    }

    /// <summary>Called when the Lua garbage collector frees a userdata.</summary>
    internal void Collected(nint L)
    {
        var index = host_rawnetobj(L, 1);
        if (index < 0 || _objects[index] is not { } o) return;
        ClearObject(L, 1);
        _objects[index] = null;
        if (_freeCount == _free.Length) Array.Resize(ref _free, _freeCount * 2);
        _free[_freeCount++] = index;
        // The object may have been pushed again since, with another index.
        if (_indices.TryGetValue(o, out var current) && current == index) _indices.Remove(o);
    }

    public object? GetObject(nint L, int index)
    {
        switch (lua_type(L, index))
        {
            case Userdata:
                var i = host_tonetobject(L, index);
                return i >= 0 ? _objects[i] : new LuaUserData(CreateReference(L, index), _lua);
            case LuaNative.Boolean: return lua_toboolean(L, index) != 0 ? True : False;
            case Number:
                if (lua_isinteger(L, index) != 0) return host_tointeger(L, index);
                return host_tonumber(L, index);
            case LuaNative.String: return Text(L, index);
            case Table: return new LuaTable(CreateReference(L, index), _lua);
            case Function: return new LuaFunction(CreateReference(L, index), _lua);
            default: return null;
        }
    }

    private static int CreateReference(nint L, int index)
    {
        lua_pushvalue(L, index);
        return luaL_ref(L, Registry);
    }

    private static string Text(nint L, int index)
    {
        nuint length;
        var text = lua_tolstring(L, index, &length);
        var bytes = new ReadOnlySpan<byte>(text, (int)length);
        if (bytes.Length > MaxCachedLength) return Encoding.UTF8.GetString(bytes);
        // Lua interns short strings, so the address identifies the string until Lua reuses it.
        ref var place = ref s_texts[(int)((nint)text >> 4 & s_texts.Length - 1)];
        return place is { } kept && Ascii.Equals(bytes, kept) ? kept : place = Encoding.UTF8.GetString(bytes);
    }

    // Compares objects by reference, because a destroyed engine object equals null.
    private sealed class Identity : IEqualityComparer<object>
    {
        bool IEqualityComparer<object>.Equals(object? a, object? b) => ReferenceEquals(a, b) || a is Enum && a.Equals(b);

        int IEqualityComparer<object>.GetHashCode(object o) => o is Enum ? o.GetHashCode() : RuntimeHelpers.GetHashCode(o);
    }
}
