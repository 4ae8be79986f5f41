/*
 * Looks up the script functions that are told about events of the fight and keeps them in fields.
 * InitLuaFunc must have succeeded before any of them can be called; until then the fields are null
 * and callers skip them with a null check.
 */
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
        if (m_isLuaInit) m_OnScreenChange?.Tell();
    }

    private void InitLuaFunc()
    {
        // Makes repeated calls harmless, so the lookup can be requested for each map.
        if (m_isLuaInit) return;
        const string name = "CSInfoToLua";
        using var script = LuaConfigManager.Instance.GetCfg(name);
        // Returns with the flag still false, so a later call tries again if the table was not
        // available.
        if (script?.LocalLuaTable is not { } table) return;
        m_OnMonsterCreate = table.RawGetFunction("OnMonsterCreate", name);
        m_OnMonsterDead = table.RawGetFunction("OnMonsterDead", name);
        m_OnBossDead = table.RawGetFunction("OnBossDead", name);
        m_OnLocalPlayerDead = table.RawGetFunction("OnLocalPlayerDead", name);
        m_OnLocalPlayerRevive = table.RawGetFunction("OnLocalPlayerRevive", name);
        m_OnPlayerEntityInited = table.RawGetFunction("OnPlayerEntityInited", name);
        m_OnMonsterEntityInited = table.RawGetFunction("OnMonsterEntityInited", name);
        m_OnCharacterHpUpdate = table.RawGetFunction("OnCharacterHpUpdate", name);
        m_OnBattleUIInited = table.RawGetFunction("OnBattleUIInited", name);
        m_OnScreenChange = table.RawGetFunction("OnScreenChange", name);
        // Set last, so that an exception during the lookups also leaves the way open for another
        // try.
        m_isLuaInit = true;
    }
}
