namespace Mirad;

/// <summary>
/// Modules: script files that return a table, named by their path below the script folder. A module with a function
/// "get__" hands out an instance at each call of it; the file of any other module runs anew for each instance.
/// </summary>
public sealed partial class LuaScriptManager
{
    private const string Factory = "get__";

    private readonly Dictionary<string, LuaTable> LuaClasses = [];
    private readonly Dictionary<string, LuaFunction> LuaGet__ = [];

    public Dictionary<string, LuaTable> luaClasses => LuaClasses;

    /// <summary>The table of a module, run once.</summary>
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

    /// <summary>Runs the file of a module anew.</summary>
    public LuaTable? RunIns(string path) => LuaState.LoadAndDo(path)?[0] as LuaTable;

    /// <summary>An instance of a module.</summary>
    public LuaTable? GetLuaClone(string path)
    {
        if (LuaGet__.TryGetValue(path, out var factory)) return Make(path, factory);
        var table = RunIns(path);
        return table is null ? null : CheckLuaGet__(path, table);
    }

    /// <summary>The instance that the module's factory makes, or the table itself when it has none.</summary>
    public LuaTable? CheckLuaGet__(string path, LuaTable table) =>
        Remember(path, table) is { } factory ? Make(path, factory) : table;

    /// <summary>An instance of a module, which is kept too.</summary>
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
