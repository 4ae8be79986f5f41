using System.Collections.Concurrent;

namespace Mirad;

/// <summary>
/// Owns the interpreter, runs "main.lua", ticks the scripts' timer and calls functions of scripts.
/// Exists from the start-up sequence until the program ends.
/// </summary>
public sealed partial class LuaScriptManager : Behaviour
{
    /// <summary>References whose handles were garbage-collected; released in the tick, because Lua runs on the main thread.</summary>
    public static ConcurrentQueue<LuaRef> refGCList { get; set => field = value ?? throw new ArgumentNullException(nameof(value)); } = new();

    /// <summary>True after the scripts have ended: no reference may be released and no function called any more.</summary>
    public static bool destroied;

    /// <summary>Read by scripts: messages are sent through the functions of "netmsg".</summary>
    public bool USE_NETPROTO_GTS = true;

    private static LuaScriptManager? instance;

    private Lua LuaState = null!;
    private bool main_Ok;
    private LuaFunction? initRef, pushCallFunction, equalsFunction;
    private LuaFunction? timeUpdateRef, timeSetRef, collectRef;
    private double m_serverTime;
    private int seclocal;

    /// <summary>The manager, or null before it is created.</summary>
    public static LuaScriptManager? Instance => instance;

    public static LuaScriptManager GetInstance()
    {
        if (instance != null) return instance;
        var holder = new GameObject("[LuaScriptManager]");
        if (Common.Root.ProgramRoot.OrNull() is { } root) holder.Transform.SetParent(root);
        else EngineObject.KeepAcrossLoads(holder);
        destroied = false;
        return holder.Add<LuaScriptManager>();
    }

    public static void Destory()
    {
        if (instance == null) return;
        var holder = instance.GameObject;
        instance = null;
        EngineObject.DestroyNow(holder);
    }

    public Lua ShareState => LuaState;

    /// <summary>The device's offset from UTC in seconds.</summary>
    public int Seclocal => seclocal;

    /// <summary>The server's time in seconds since 1970.</summary>
    public double serverTime => m_serverTime;

    /// <summary>Runs the scripts' garbage collector. Returns the memory in use afterwards, in kilobytes.</summary>
    public int collect() => LuaState.LuaGC();

    /// <summary>Finds the type for a script name: a component or another class of the game.</summary>
    public Type? FindType(string name) => LuaState.FindType(name);

    /// <summary>True if both are the same Lua function.</summary>
    public bool CheckEquals(LuaFunction? f1, LuaFunction? f2) =>
        equalsFunction?.Ask(false, f1, f2) == true;

    protected override void OnCreated()
    {
        // Set before "main.lua" runs, because that may already use it.
        instance = this;
        seclocal = (int)TimeZoneInfo.Local.GetUtcOffset(WallClock.Now).TotalSeconds;
        LuaState = new Lua();
        if (LuaState.LoadAndDo("main.lua") is not [1L, LuaFunction init, ..]) return;
        initRef = init;
        main_Ok = true;
    }

    protected override void OnFirstFrame()
    {
        if (main_Ok && initRef!.AskAll(this) is { } results)
        {
            if (results is [1L, LuaFunction gateway, ..]) pushCallFunction = gateway;
            if (results.Length > 2) equalsFunction = (LuaFunction?)results[2];
        }
        BindTimer();
    }

    protected override void OnFrame()
    {
        var dt = Clock.Delta;
        m_serverTime += dt;
        UIComponentAnim.Instance.Update(dt);
        timeUpdateRef?.TellNumber(dt);
        ReleaseCollected();
    }

    protected override void OnDestroyed()
    {
        LuaNetProtoGTS.Uninitialize();
        LuaState.Dispose();
        destroied = true;
        if (instance == this) instance = null;
    }

    internal static void ReleaseCollected()
    {
        while (refGCList.TryDequeue(out var released)) released.L.Release(released.reference, collected: false);
    }
}
