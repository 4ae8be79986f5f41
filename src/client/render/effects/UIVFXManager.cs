namespace Mirad;

/// <summary>Effects that scripts show; currently only the sign for automatic walking.</summary>
public sealed class UIVFXManager : Singleton<UIVFXManager>
{
    private bool m_IsInit;
    private LuaFunction? m_PlayPathFindingFunc, m_StopPathFindingFunc, m_ClearVFXFunc;

    /// <summary>Stores the script's functions; only the first call has an effect.</summary>
    public void SetLuaCallback(LuaTable? script)
    {
        if (script == null || m_IsInit) return;
        m_IsInit = true;
        m_PlayPathFindingFunc = script.RawGetFunction("playPathFindingVFX");
        m_StopPathFindingFunc = script.RawGetFunction("stopPathFindingVFX");
        m_ClearVFXFunc = script.RawGetFunction("clear");
    }

    public override void Uninitialize()
    {
        m_ClearVFXFunc?.Tell();
        m_PlayPathFindingFunc = m_StopPathFindingFunc = null;
    }

    public void PlayPathFindingVFX() => m_PlayPathFindingFunc?.Tell();
    public void StopPathFindingVFX() => m_StopPathFindingFunc?.Tell();
}
