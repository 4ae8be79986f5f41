namespace Mirad;

/// <summary>What the local player does.</summary>
public static partial class LuaCallCS
{
    /// <summary>Ends the walk that the game leads the player on.</summary>
    public static void LocalPlayerStop() => Unbuilt.Report();

    /// <summary>Above 1 where players of several servers meet.</summary>
    public static int m_severState;

    /// <summary>The rules that the map follows.</summary>
    public static MapAISettingData? GetMapAiSetting(int mapid) =>
        (MapsettingData.Get(mapid) is { } row ? MapAISettingData.Get($"{row.MapAi}_{row.MapAi1_Type}") : null) ?? MapAISettingData.Get("666_0");

    public static int GetGlobalSetupParam(string str, int defaultVale = 0) => string.IsNullOrEmpty(str) ? defaultVale : globalSetupData.Get(str)?.Param ?? defaultVale;
}
