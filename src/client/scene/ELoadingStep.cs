namespace Mirad;

public partial class GameSceneManager
{
    /// <summary>The remaining steps of entering a map. A step only runs while its bit is set, and clears it.</summary>
    [Flags]
    public enum ELoadingStep
    {
        Nothing = 0, LoadSceneAssets = 1, LoadLevel = 2, LoadSceneMesh = 4, LoadSceneObjectRoots = 8, LoadPathGrid = 16,
        PreSyncLoadRelateVFX = 32, PreAsyncLoadRelateVFX = 64, LoadWaypoint = 128, LoadSceneCamera = 256, LoadLightMapAndProbes = 512,
        ImplementGameSetting = 1024, LoadGameSavaData = 2048, LoadSceneTip = 4096, EnableSceneWeather = 8192, PreLoadUI = 16384,
        EnterHomeScene = 32768, EnterGamePlayScene = 65536, EnterMainScene = 131072, EnterMapResult = 262144, LoadGuide = 524288,
        SendEnterMapMsg = 1048576,

        Common = LoadSceneAssets | LoadLevel | LoadSceneMesh | LoadSceneObjectRoots | LoadPathGrid | PreAsyncLoadRelateVFX | LoadWaypoint
            | LoadSceneCamera | LoadLightMapAndProbes | ImplementGameSetting | EnableSceneWeather | PreLoadUI | EnterMapResult | SendEnterMapMsg,
        LoadMainScene = Common | LoadGameSavaData | EnterMainScene,
        LoadGamePlayScene = Common | LoadSceneTip | EnterGamePlayScene,
        LoadLogion = Common | LoadGameSavaData | LoadSceneTip | EnterMainScene | LoadGuide,
        /// <summary>The steps that are skipped when the level is already loaded.</summary>
        LevelOnly = LoadLevel | LoadSceneMesh | LoadPathGrid | LoadLightMapAndProbes | LoadGameSavaData | LoadGuide,
    }
}
