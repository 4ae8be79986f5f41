using Common;

namespace Mirad;

// Panels with a script.
public sealed partial class UIManager
{
    public LuaUIBaseExecutor? OpenSceneInLua(string prefabName) => OpenSceneInLuaInternal(prefabName, "", true);

    public LuaUIBaseExecutor? OpenSceneInLua(string prefabName, string luaFilePath, bool play = true) =>
        OpenSceneInLuaInternal(prefabName, luaFilePath, play);

    public void OpenUI(string name, string luaPath) => OpenSceneInLua(name, luaPath);

    /// <summary>Creates a panel in the background.</summary>
    public UIScene? PreLoadUI(string prefabName, string luaPath, int cameraLayer, int sortLayerID, bool active = false)
    {
        var scene = OpenSceneInternal<LuaUIBaseExecutor>(prefabName, cameraLayer, sortLayerID, false, false, mayBeMissing: true);
        if (scene == null) return null;
        if (!string.IsNullOrEmpty(luaPath)) SetScript(scene, prefabName, luaPath);
        scene.SetActive(active);
        return scene;
    }

    /// <summary>The open panel of this name; null if it has no script.</summary>
    public LuaUIBaseExecutor? FindUISceneByNameInLua(string name) => FindUISceneByName<LuaUIBaseExecutor>(name);

    private LuaUIBaseExecutor? OpenSceneInLuaInternal(string prefabName, string luaFilePath, bool play)
    {
        var scene = OpenSceneInternal<LuaUIBaseExecutor>(prefabName, LayerUI_0, UISceneChain.UnDefine, play, false);
        if (scene != null) SetScript(scene, prefabName, luaFilePath);
        return scene;
    }

    /// <summary>If the script fails to start, the panel stays open without behaviour.</summary>
    private static void SetScript(LuaUIBaseExecutor scene, string prefabName, string luaFilePath)
    {
        try
        {
            scene.LuaFilePath = luaFilePath;
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}
