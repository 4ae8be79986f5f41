using static Mirad.LuaNative;

namespace Mirad;

/// <summary>A Lua table. Raw reads ignore its metatable; the indexer uses it.</summary>
public sealed class LuaTable : LuaBase
{
    internal LuaTable(int reference, Lua interpreter) : base(reference, interpreter) { }

    /// <summary>The field of this name, or null.</summary>
    public object? RawGet(string name)
    {
        var lua = Interpreter;
        var L = lua.ShareLuaState;
        var top = lua_gettop(L);
        Push(L);
        lua.Translator.Push(L, name);
        lua_rawget(L, -2);
        var value = lua.Translator.GetObject(L, -1);
        lua_settop(L, top);
        return value;
    }

    /// <summary>The function of this name, or null. Another value is logged, and counts as none.</summary>
    /// <param name="owner">The script or global table, for that message.</param>
    public LuaFunction? RawGetFunction(string name, string owner = "a script")
    {
        var value = RawGet(name);
        if (value is not (null or LuaFunction)) Log.Error($"{owner}: \"{name}\" has to be a function, it is {Describe(value)}.");
        return value as LuaFunction;
    }

    public object? this[object key]
    {
        get => Interpreter.PreludeFunction("get").CallWithOO_O(this, key);
        set => Interpreter.PreludeFunction("set").Call(this, key, value);
    }

    /// <summary>The field with respect to the metatable: null if it is missing; throws for another type.</summary>
    public T? Get<T>(object key) => this[key] switch
    {
        null when default(T) is null => default,
        T value => value,
        var other => throw new InvalidCastException($"\"{key}\" has to be {typeof(T).Name}, it is {Describe(other)}."),
    };

    /// <summary>The length of the array part.</summary>
    public int Count
    {
        get
        {
            var L = Interpreter.ShareLuaState;
            Push(L);
            var count = (int)lua_rawlen(L, -1);
            Pop(L, 1);
            return count;
        }
    }

    /// <summary>All values of the table, in no particular order.</summary>
    public List<object?> Values()
    {
        var L = Interpreter.ShareLuaState;
        var values = new List<object?>();
        Push(L);
        for (lua_pushnil(L); lua_next(L, -2) != 0; Pop(L, 1)) values.Add(Interpreter.Translator.GetObject(L, -1));
        Pop(L, 1);
        return values;
    }

    private static string Describe(object? value) => value is null ? "nil" : value.GetType().Name;
}
