namespace Mirad;

/// <summary>
/// A panel whose behaviour is a script module. The module may have any of the functions awake(panel), enable, start, update(dt), lateUpdate,
/// secondUpdate, animationCall, preDisable, disable, setActive(wanted), onEscKeyDown and destroy, and a field
/// active.
/// </summary>
public partial class LuaUIBaseExecutor : UIScene
{
    private static readonly Vector3 OutOfSight = new(100000, 0, 0);

    /// <summary>Set by templates. The module is loaded when the object wakes, not for the template itself.</summary>
    public string luaFilePath = "";

    private LuaScriptManager? lm;
    private bool done;
    private bool enalbeCall;
    private LuaTable? LuaClass;
    private LuaFunction? AwakeRef, StartRef, UpdateRef, SecondUpdateRef, AnimationCallRef, LateUpdateRef;
    private LuaFunction? EnableRef, DisableRef, PreDisableRef, DestroyRef, SetActiveRef, OnESCKeyDownRef;
    private Dictionary<string, LuaFunction> localLuaFunctions = [];
    private Vector3 lasePos;

    /// <summary>The path of the module. Setting another one creates an instance immediately.</summary>
    [NotData]
    public string LuaFilePath
    {
        get => luaFilePath;
        set
        {
            if (value == luaFilePath) return;
            lm = LuaScriptManager.GetInstance();
            luaFilePath = value ?? "";
            if (luaFilePath.Length > 0) InitLua();
        }
    }

    public override bool active
    {
        get => LuaClass?.RawGet("active") is { } own ? (bool)own : base.active;
        set
        {
            if (LuaClass?.RawGet("active") is not null) SetActive(value);
            base.active = value;
        }
    }

    public LuaTable? GetLuaTable() => LuaClass;

    /// <summary>Calls a function of the module by name. A missing one is logged and returns null.</summary>
    public object?[]? CallLuaFunction(string funcName, params object?[] objs)
    {
        if (!localLuaFunctions.TryGetValue(funcName, out var function))
        {
            function = LuaClass?.RawGetFunction(funcName);
            if (function is null)
            {
                Common.ULogFile.sharedInstance.LogError($"{luaFilePath} 没有找到方法：{funcName}"); // "Function not found"
                return [];
            }
            localLuaFunctions.Add(funcName, function);
        }
        return function.Call(objs);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (lm == null) lm = LuaScriptManager.GetInstance();
        if (done || luaFilePath.Length == 0) return;
        luaFilePath = luaFilePath.Replace('\\', '/');
        InitLua();
    }

    private void InitLua()
    {
        var instance = lm!.GetLuaClone(luaFilePath);
        if (instance is null) Common.ULogFile.sharedInstance.LogError($"没发现lua文件：{luaFilePath}{Lua.Caller}"); // "Lua file not found"
        else SetupLua(instance);
    }

    private void SetupLua(LuaTable instance)
    {
        LuaClass = instance;
        localLuaFunctions = [];
        AwakeRef = instance.RawGetFunction("awake");
        StartRef = instance.RawGetFunction("start");
        UpdateRef = instance.RawGetFunction("update");
        SecondUpdateRef = instance.RawGetFunction("secondUpdate");
        AnimationCallRef = instance.RawGetFunction("animationCall");
        LateUpdateRef = instance.RawGetFunction("lateUpdate");
        EnableRef = instance.RawGetFunction("enable");
        DisableRef = instance.RawGetFunction("disable");
        PreDisableRef = instance.RawGetFunction("preDisable");
        DestroyRef = instance.RawGetFunction("destroy");
        SetActiveRef = instance.RawGetFunction("setActive");
        OnESCKeyDownRef = instance.RawGetFunction("onEscKeyDown");
        try { AwakeRef?.CallWithO_V(this); }
        catch (LuaException e) { Log.Exception(e); }
        try { CallEnable(); }
        catch (LuaException e) { Log.Exception(e); }
        done = true;
        Enabled = true;
    }

    // Called by both binding and OnEnabled; a script gets one call each time the panel appears.
    private void CallEnable()
    {
        if (enalbeCall || EnableRef is null) return;
        enalbeCall = true;
        EnableRef.CallV_V();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        try { CallEnable(); }
        catch (LuaException e) { Log.Exception(e); }
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        StartRef?.CallV_V();
    }

    protected override void OnFrame()
    {
        var dt = Clock.Delta;
        try { UpdateRef?.CallWithF_V(dt); }
        catch (LuaException e) { Log.Exception(e); }
        RunDelayedCalls(dt);
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        try { LateUpdateRef?.CallV_V(); }
        catch (LuaException e) { Log.Exception(e); }
    }

    public override void SecondUpdate()
    {
        try { SecondUpdateRef?.CallV_V(); }
        catch (LuaException e) { Log.Exception(e); }
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (LuaScriptManager.destroied) return;
        enalbeCall = false;
        try { DisableRef?.CallV_V(); }
        finally { DropDelayedCalls(); }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (LuaScriptManager.destroied) return;
        try { DestroyRef?.CallV_V(); }
        finally
        {
            foreach (var function in (ReadOnlySpan<LuaFunction?>)
                     [AwakeRef, StartRef, UpdateRef, SecondUpdateRef, AnimationCallRef, LateUpdateRef,
                      EnableRef, DisableRef, PreDisableRef, DestroyRef, SetActiveRef, OnESCKeyDownRef])
                function?.Dispose();
            foreach (var function in localLuaFunctions.Values) function.Dispose();
            localLuaFunctions.Clear();
            AwakeRef = StartRef = UpdateRef = SecondUpdateRef = AnimationCallRef = LateUpdateRef = null;
            EnableRef = DisableRef = PreDisableRef = DestroyRef = SetActiveRef = OnESCKeyDownRef = null;
            LuaClass?.Dispose();
            LuaClass = null;
        }
    }

    public override void SetActive(bool active)
    {
        if (SetActiveRef is null)
        {
            base.SetActive(active);
            return;
        }
        try { SetActiveRef.CallWithO_V(active); }
        catch (LuaException e) { Log.Exception(e); }
    }

    public override void OnPreDisable() => PreDisableRef?.CallV_V();

    public override void OnTransition(TransType type, bool isEnd)
    {
        if (!isEnd || type is not (TransType.TransTo or TransType.TransBackTo or TransType.TransOut)) return;
        try { AnimationCallRef?.CallV_V(); }
        catch (LuaException e) { Log.Exception(e); }
    }

    public override bool OnESCKeyDown()
    {
        try { return OnESCKeyDownRef?.CallVoid_Bool() ?? false; }
        catch (LuaException e)
        {
            Log.Exception(e);
            return false;
        }
    }

    public void SetAlpha1()
    {
        if (canvasGroup != null) canvasGroup.Alpha = 1;
    }

    /// <summary>Sets the wrap mode of a player's clips by name.</summary>
    public void SetAnimationWrapModle(ClipPlayer? animation, string modle)
    {
        if (animation != null) animation.Wrap = Enum.Parse<WrapMode>(modle, ignoreCase: true);
    }

    /// <summary>Moves the panel out of view; it stays active.</summary>
    public void MoveOut()
    {
        if (Transform is not RectTransform place) return;
        lasePos = place.AnchoredPosition3D;
        place.AnchoredPosition3D = OutOfSight;
    }

    public void MoveBack()
    {
        if (Transform is RectTransform place) place.AnchoredPosition3D = lasePos;
    }
}
