using System.Globalization;

namespace Mirad;

/// <summary>A view of a script table with reads by type.</summary>
public sealed class LuaConfigTable(LuaTable value) : IDisposable
{
    private LuaTable? table = value;

    public LuaTable? LocalLuaTable => table;

    private LuaTable Table => table ?? throw new ObjectDisposedException(nameof(LuaConfigTable));

    /// <summary>A table inside this one, by the text of the key or else by the key itself.</summary>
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

    /// <summary>A field as a given type: null for a missing one, an error for another type. Whole numbers are long.</summary>
    public T? Get<T>(object keyName) => Table.Get<T>(keyName);

    public void Dispose()
    {
        table?.Dispose();
        table = null;
    }
}
