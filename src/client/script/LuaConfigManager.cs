namespace Mirad;

/// <summary>Access to the scripts' global tables.</summary>
public sealed class LuaConfigManager : Singleton<LuaConfigManager>
{
    private LuaConfigTable? luaConfigTable_G;
    private UpFloatTextPanel? upPanel;

    /// <summary>The table of all globals; null before the scripts run.</summary>
    public LuaConfigTable? G_Table => luaConfigTable_G;

    public override void Initialize()
    {
        var globals = LuaScriptManager.GetInstance().Get_G_Table("_G");
        luaConfigTable_G = globals is null ? null : new LuaConfigTable(globals);
    }

    public override void Uninitialize()
    {
        luaConfigTable_G?.Dispose();
        luaConfigTable_G = null;
    }

    /// <summary>A global table, or null if it doesn't exist. Dispose it if you request it every frame.</summary>
    public LuaConfigTable? GetCfg(object key) => LuaScriptManager.destroied ? null : luaConfigTable_G?.GetConfigTable(key);

    /// <summary>Shows a floating message.</summary>
    public void ShowPopupText(string str)
    {
        if (upPanel == null) upPanel = LuaCallCS.GetUpFloatTextPanel();
        if (upPanel != null) upPanel.ShowText(str);
    }

    /// <summary>Called after each script error; set a breakpoint here.</summary>
    public static void PrintCallE() { }

    public static void PrintCall() { }
}
