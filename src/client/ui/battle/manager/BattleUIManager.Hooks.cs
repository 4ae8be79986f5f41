namespace Mirad;

// Callbacks of scripts. The functions are looked up once and kept for all maps.
public sealed partial class BattleUIManager
{
    private LuaFunction? m_OnMonsterCreate, m_OnMonsterDead, m_OnBossDead, m_OnLocalPlayerDead, m_OnLocalPlayerRevive;
    private LuaFunction? m_OnPlayerEntityInited, m_OnMonsterEntityInited, m_OnCharacterHpUpdate, m_OnBattleUIInited, m_OnScreenChange;
    private bool m_isLuaInit;

    /// <summary>Called when the device was rotated.</summary>
    public void OnScreenChange()
    {
        if (m_isLuaInit) m_OnScreenChange?.CallV_V();
    }

    private void InitLuaFunc()
    {
        if (m_isLuaInit) return;
        using var script = LuaConfigManager.Instance.GetCfg("CSInfoToLua");
        if (script?.LocalLuaTable is not { } table) return;
        m_OnMonsterCreate = table.RawGetFunction("OnMonsterCreate");
        m_OnMonsterDead = table.RawGetFunction("OnMonsterDead");
        m_OnBossDead = table.RawGetFunction("OnBossDead");
        m_OnLocalPlayerDead = table.RawGetFunction("OnLocalPlayerDead");
        m_OnLocalPlayerRevive = table.RawGetFunction("OnLocalPlayerRevive");
        m_OnPlayerEntityInited = table.RawGetFunction("OnPlayerEntityInited");
        m_OnMonsterEntityInited = table.RawGetFunction("OnMonsterEntityInited");
        m_OnCharacterHpUpdate = table.RawGetFunction("OnCharacterHpUpdate");
        m_OnBattleUIInited = table.RawGetFunction("OnBattleUIInited");
        m_OnScreenChange = table.RawGetFunction("OnScreenChange");
        m_isLuaInit = true;
    }
}
