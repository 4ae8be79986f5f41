namespace Mirad;

/// <summary>
/// A component whose behaviour is a script module. The module may have the functions awake(behaviour), start,
/// update, enable, disable and destroy.
/// </summary>
public sealed class LuaBaseExecutor : Behaviour
{
    /// <summary>Set by templates. The module is loaded when the object wakes, not for the template itself.</summary>
    public string luaFilePath = "";

    private LuaScriptManager? lm;
    private bool done;
    private LuaTable? LuaClass;
    private LuaFunction? AwakeRef, StartRef, UpdateRef, DestroyRef, EnableRef, DisableRef;
    private Dictionary<string, LuaFunction> localLuaFunctions = [];

    /// <summary>The path of the module. Setting it creates a new instance.</summary>
    [NotData]
    public string LuaFilePath
    {
        get => luaFilePath;
        set
        {
            lm = LuaScriptManager.GetInstance();
            luaFilePath = value ?? "";
            if (luaFilePath.Length > 0) InitLua();
        }
    }

    /// <summary>Calls a function of the module by name. A missing one is logged and has no results.</summary>
    public object?[]? CallLuaFunction(string funcName, params object?[] objs)
    {
        if (!localLuaFunctions.TryGetValue(funcName, out var function))
        {
            function = LuaClass?.RawGetFunction(funcName);
            if (function is null)
            {
                Log.Error($"{luaFilePath} 没有找到方法：{funcName}"); // "Function not found"
                return [];
            }
            localLuaFunctions.Add(funcName, function);
        }
        return function.Call(objs);
    }

    protected override void OnCreated()
    {
        if (lm == null) lm = LuaScriptManager.GetInstance();
        if (done) return;
        Enabled = true;
        if (luaFilePath.Length > 0) InitLua();
    }

    private void InitLua()
    {
        LuaClass = lm!.GetLuaClone(luaFilePath);
        if (LuaClass is null)
        {
            Log.Error($"没发现lua文件：{luaFilePath}{Lua.Caller}"); // "Lua file not found"
            return;
        }
        localLuaFunctions = [];
        AwakeRef = LuaClass.RawGetFunction("awake", luaFilePath);
        StartRef = LuaClass.RawGetFunction("start", luaFilePath);
        UpdateRef = LuaClass.RawGetFunction("update", luaFilePath);
        EnableRef = LuaClass.RawGetFunction("enable", luaFilePath);
        DisableRef = LuaClass.RawGetFunction("disable", luaFilePath);
        DestroyRef = LuaClass.RawGetFunction("destroy", luaFilePath);
        AwakeRef?.Tell(this);
        done = true;
        Enabled = true;
    }

    protected override void OnFirstFrame() => StartRef?.Tell();
    protected override void OnFrame() => UpdateRef?.Tell();
    protected override void OnEnabled() => EnableRef?.Tell();

    protected override void OnDisabled()
    {
        if (!LuaScriptManager.destroied) DisableRef?.Tell();
    }

    protected override void OnDestroyed()
    {
        if (!LuaScriptManager.destroied) DestroyRef?.Tell();
    }

    protected override void OnReleased() => localLuaFunctions.Clear();
}
