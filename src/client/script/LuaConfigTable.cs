using System.Globalization;

namespace Mirad;

/// <summary>Typed access to a Lua table.</summary>
public sealed class LuaConfigTable(LuaTable value) : IDisposable
{
    private LuaTable? table = value;

    public LuaTable? LocalLuaTable => table;

    private LuaTable Table => table ?? throw new ObjectDisposedException(nameof(LuaConfigTable));

    /// <summary>A nested table, by the key as a string or else by the key itself.</summary>
    public LuaConfigTable? GetConfigTable(object key)
    {
        var found = Table.RawGet(Convert.ToString(key, CultureInfo.InvariantCulture)!) ?? Table[key];
        return found switch
        {
            null => null,
            LuaTable inner => new LuaConfigTable(inner),
            _ => throw new InvalidCastException($"The scripts' \"{key}\" has to be a table, it is {found.GetType().Name}."),
        };
    }

    public object? this[object key] => Table[key];

    /// <summary>A field of the given type: null if it is missing; throws for another type. Integers are long.</summary>
    public T? Get<T>(object keyName) => Table.Get<T>(keyName);

    public void Dispose()
    {
        table?.Dispose();
        table = null;
    }
}
