namespace Mirad;

/// <summary>
/// A game state implemented by a script file, which returns a table with any of init_lua(state), init, start,
/// update(dt), pause, resume and release. The login is one; the world state is derived from it.
/// </summary>
public class LuaExecState : gxGameState
{
    private LuaTable? luaClass;
    private LuaFunction? InitLuaRef, InitRef, StartRef, UpdateRef, ReleaseRef, PauseRef, ResumeRef;

    public LuaTable? LocalLuaTable => luaClass;

    /// <summary>Runs the file and binds its functions. Call it before pushing the state.</summary>
    public void InitLua(string path)
    {
        luaClass = LuaScriptManager.GetInstance().RunIns(path);
        if (luaClass is null)
        {
            Log.Error($"The game can't continue: the script {path} is missing or returns no table.");
            return;
        }
        InitLuaRef = luaClass.RawGetFunction("init_lua", path);
        InitRef = luaClass.RawGetFunction("init", path);
        StartRef = luaClass.RawGetFunction("start", path);
        UpdateRef = luaClass.RawGetFunction("update", path);
        ReleaseRef = luaClass.RawGetFunction("release", path);
        PauseRef = luaClass.RawGetFunction("pause", path);
        ResumeRef = luaClass.RawGetFunction("resume", path);
        InitLuaRef?.Tell(this);
    }

    public override bool IsKindOf(int index) => index == GameStateKind.LuaExecState;

    public override int Init() => InitRef?.Ask(0) ?? 0;

    public void Start() => StartRef?.Tell();
    public override void Pause() => PauseRef?.Tell();
    public override void Resume() => ResumeRef?.Tell();

    public override void Update(float dt)
    {
        if (UpdateRef is null) return;
        // The login's panels are shown over a 3-D scene, which has to be updated too.
        GameSceneManager.Instance.entities?.Update(dt);
        CameraManager.Instance.Update(dt);
        UpdateScript(dt);
    }

    protected void UpdateScript(float dt) => UpdateRef?.TellNumber(dt);

    public override void Release()
    {
        ReleaseRef?.Tell();
        ReleaseLua();
        ReleaseAssets();
    }

    /// <summary>Releases the script; the state can't be used afterwards.</summary>
    protected void ReleaseLua()
    {
        foreach (var function in (ReadOnlySpan<LuaFunction?>)[InitLuaRef, InitRef, StartRef, UpdateRef, ReleaseRef, PauseRef, ResumeRef])
            function?.Dispose();
        InitLuaRef = InitRef = StartRef = UpdateRef = ReleaseRef = PauseRef = ResumeRef = null;
        luaClass?.Dispose();
        luaClass = null;
    }

    private static void ReleaseAssets()
    {
        ResourcesManager.sharedInstance.DisposeAction(false);
        ZuzOzidi.VFXManager.Instance.RemoveAllVFX(false);
        ZuzOzidi.VFXManager.Instance.Sweep(true);
        ZuzOzidi.GameAssetsLoader.Sweep(true);
        ResourcesManager.sharedInstance.ReleaseAssetsBundleInfos(true);
        TextureLoader.Sweep();
        Scenes.ReleaseUnused();
        Lua.InLua?.LuaGC();
        GC.Collect();
    }
}
