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
    private bool _startIsDue;
    private LuaTable? LuaClass;
    private LuaFunction? AwakeRef, StartRef, UpdateRef, SecondUpdateRef, AnimationCallRef, LateUpdateRef;
    private LuaFunction? EnableRef, DisableRef, PreDisableRef, DestroyRef, SetActiveRef, OnESCKeyDownRef;
    private readonly Dictionary<string, LuaFunction> localLuaFunctions = [];
    private Vector3 lasePos;
    private bool _hasOtherActive;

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
        get => OwnActive ?? base.active;
        set
        {
            if (OwnActive is not null) SetActive(value);
            base.active = value;
        }
    }

    /// <summary>The script's field "active". It may belong to something else in the script, and then isn't used.</summary>
    private bool? OwnActive
    {
        get
        {
            var own = LuaClass?.RawGet("active");
            if (own is null or bool) return (bool?)own;
            (own as LuaBase)?.Dispose();
            if (!_hasOtherActive) Log.Error($"{luaFilePath}: the panel's field \"active\" tells whether it is shown. Name yours differently.");
            _hasOtherActive = true;
            return null;
        }
    }

    public LuaTable? GetLuaTable() => LuaClass;

    /// <summary>Calls a function of the module by name. A missing one is logged and has no results.</summary>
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
        // Another script may have had the panel.
        var isShown = IsActiveAndEnabled;
        if (isShown) CallDisable();
        EndScript();
        LuaClass = instance;
        AwakeRef = instance.RawGetFunction("awake", luaFilePath);
        StartRef = instance.RawGetFunction("start", luaFilePath);
        UpdateRef = instance.RawGetFunction("update", luaFilePath);
        SecondUpdateRef = instance.RawGetFunction("secondUpdate", luaFilePath);
        AnimationCallRef = instance.RawGetFunction("animationCall", luaFilePath);
        LateUpdateRef = instance.RawGetFunction("lateUpdate", luaFilePath);
        EnableRef = instance.RawGetFunction("enable", luaFilePath);
        DisableRef = instance.RawGetFunction("disable", luaFilePath);
        PreDisableRef = instance.RawGetFunction("preDisable", luaFilePath);
        DestroyRef = instance.RawGetFunction("destroy", luaFilePath);
        SetActiveRef = instance.RawGetFunction("setActive", luaFilePath);
        OnESCKeyDownRef = instance.RawGetFunction("onEscKeyDown", luaFilePath);
        _startIsDue = true;
        AwakeRef?.Tell(this);
        // If it has just hidden itself, it is told when it appears.
        if (!isShown || IsActiveAndEnabled) CallEnable();
        done = true;
        Enabled = true;
    }

    // Called by both binding and OnEnabled; a script gets one call each time the panel appears.
    private void CallEnable()
    {
        if (enalbeCall || EnableRef is null) return;
        enalbeCall = true;
        EnableRef.Tell();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        CallEnable();
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        CallStart();
    }

    private void CallStart()
    {
        if (!_startIsDue) return;
        _startIsDue = false;
        StartRef?.Tell();
    }

    protected override void OnFrame()
    {
        // A script that took over the panel has missed the first frame.
        CallStart();
        UpdateRef?.TellNumber(Clock.Delta);
        RunDelayedCalls(Clock.Delta);
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        LateUpdateRef?.Tell();
    }

    public override void SecondUpdate() => SecondUpdateRef?.Tell();

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (!LuaScriptManager.destroied) CallDisable();
    }

    private void CallDisable()
    {
        enalbeCall = false;
        DisableRef?.Tell();
        DropDelayedCalls();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (!LuaScriptManager.destroied) EndScript();
    }

    private void EndScript()
    {
        DestroyRef?.Tell();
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

    public override void SetActive(bool active)
    {
        if (SetActiveRef is null) base.SetActive(active);
        else SetActiveRef.Tell(active);
    }

    public override void OnPreDisable() => PreDisableRef?.Tell();

    public override void OnTransition(TransType type, bool isEnd)
    {
        if (!isEnd || type is not (TransType.TransTo or TransType.TransBackTo or TransType.TransOut)) return;
        AnimationCallRef?.Tell();
    }

    public override bool OnESCKeyDown() => OnESCKeyDownRef?.AskAll() is [.., not (null or false)];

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
        if (Transform is not RectTransform place || place.AnchoredPosition3D == OutOfSight) return;
        lasePos = place.AnchoredPosition3D;
        place.AnchoredPosition3D = OutOfSight;
    }

    public void MoveBack()
    {
        if (Transform is RectTransform place && place.AnchoredPosition3D == OutOfSight) place.AnchoredPosition3D = lasePos;
    }
}
