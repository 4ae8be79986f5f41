namespace Mirad;

/// <summary>
/// Modules: script files that return a table, named by their path in the script folder. If a module has a function
/// "get__", it creates the instances; otherwise the file runs again for each instance.
/// </summary>
public sealed partial class LuaScriptManager
{
    private const string Factory = "get__";

    private readonly Dictionary<string, LuaTable> LuaClasses = [];
    private readonly Dictionary<string, LuaFunction> LuaGet__ = [];

    public Dictionary<string, LuaTable> luaClasses => LuaClasses;

    /// <summary>The table of a module, which is run once.</summary>
    public LuaTable? RunLua(string path)
    {
        if (LuaClasses.TryGetValue(path, out var known)) return known;
        if (path.Length == 0 || LuaState.LoadAndDo(path) is not { } results) return null;
        var table = results[0] as LuaTable
            ?? throw new InvalidCastException($"{path} has to return a table, it returned {results[0]?.GetType().Name ?? "nil"}.");
        LuaClasses.Add(path, table);
        Remember(path, table);
        return table;
    }

    /// <summary>Runs the file of a module again.</summary>
    public LuaTable? RunIns(string path) => LuaState.LoadAndDo(path)?[0] as LuaTable;

    /// <summary>A new instance of a module.</summary>
    public LuaTable? GetLuaClone(string path)
    {
        if (LuaGet__.TryGetValue(path, out var factory)) return Make(path, factory);
        var table = RunIns(path);
        return table is null ? null : CheckLuaGet__(path, table);
    }

    /// <summary>The instance created by the module's factory, or the table itself if it has none.</summary>
    public LuaTable? CheckLuaGet__(string path, LuaTable table) =>
        Remember(path, table) is { } factory ? Make(path, factory) : table;

    /// <summary>A new instance of a module, which is cached too.</summary>
    public LuaTable? GetLuaInstance(string path)
    {
        RunLua(path);
        return GetLuaClone(path);
    }

    /// <summary>The global table of this name or path, or null.</summary>
    public LuaTable? Get_G_Table(string name) => LuaState.GetTable(name);

    private LuaFunction? Remember(string path, LuaTable table)
    {
        var factory = table.RawGetFunction(Factory);
        if (factory is not null) LuaGet__[path] = factory;
        return factory;
    }

    private static LuaTable Make(string path, LuaFunction factory) => factory.Call()?[0] as LuaTable
        ?? throw new InvalidCastException($"The function {Factory} of {path} has to return a table.");
}
