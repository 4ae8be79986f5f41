namespace Mirad;

/// <summary>A game state that scripts create from a module with any of Init, Update(dt) and release.</summary>
public sealed class LuaGameState : gxGameState
{
    private readonly string m_luaPath;
    private LuaTable? m_LuaTable;
    private LuaFunction? _init, _update, _release;

    public LuaGameState(string luaPath)
    {
        m_luaPath = luaPath;
        m_LuaTable = LuaScriptManager.GetInstance().GetLuaClone(luaPath);
        _init = m_LuaTable?.RawGetFunction("Init", luaPath);
        _update = m_LuaTable?.RawGetFunction("Update", luaPath);
        _release = m_LuaTable?.RawGetFunction("release", luaPath);
    }

    /// <summary>Creates a state and replaces the current one with it.</summary>
    public static void newLuaGameState(string luaPath) => StateMachine.Instance.ChangeState(new LuaGameState(luaPath));

    public override int Init()
    {
        _init?.Tell();
        return 0;
    }

    public override void Update(float dt) => _update?.TellNumber(dt);

    public override void Release()
    {
        _release?.Tell();
        _init?.Dispose();
        _update?.Dispose();
        _release?.Dispose();
        m_LuaTable?.Dispose();
        _init = _update = _release = null;
        m_LuaTable = null;
        Scenes.ReleaseUnused();
    }

    public override string ToString() => $"{nameof(LuaGameState)} {m_luaPath}";
}
