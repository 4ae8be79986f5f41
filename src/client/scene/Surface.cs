/*
 * Gives the scene, camera and ranking classes members whose methods pass straight to
 * Unbuilt.Report, apart from Initialize, which sets up the heartbeat checker. Many of the
 * properties return a fixed null, zero or false, so callers have to cope with those values. The
 * classes are partial and share their state with their other declarations.
 */
using VeRazov;
using ZuzOzidi;

namespace Mirad;

public partial class GameSceneManager : Singleton<GameSceneManager>
{
    /// <summary>
    /// Created with the manager and never replaced, as there is no setter. The type is nullable all
    /// the same, so callers reach it with a null check.
    /// </summary>
    public Network.HeartBeaterChecker? HeartBeater { get; } = new();
    /// <summary>
    /// Gives null on every read, so callers take their path for no player; the ripple in
    /// LoadingSequence, for example, then changes no layer.
    /// </summary>
    public LocalPlayer? localPlayer => null;
    public EntityContainer? entities { get; } = new();
    /// <summary>
    /// The list can't be replaced, only filled and emptied, so a reference that a caller keeps
    /// stays current. The same goes for remotePlayers.
    /// </summary>
    public List<Character> monsters { get; } = [];
    public List<Character> remotePlayers { get; } = [];
    public GameObject? SceneVFXEffects => null;
    public MapsettingData? mapsettingData => null;
    public int mapId => 0;
    public uint StartPointId => 0;
    public EMapAI currentMapAI => default;
    public bool isLocalMode => false;
    /// <summary>
    /// Fixed at true, so code that waits for it goes on at once.
    /// </summary>
    public bool IsLoadingAllOk => true;
    public bool IsPvPGuide => false;
    public bool IsBattleFieldGuide => false;
    /// <summary>
    /// Unlike the flags above it can be set; it starts as false and keeps the last value written.
    /// </summary>
    public bool IsChangedSceneAsset { get; set; }

    public override void Initialize() => HeartBeater?.Initialize();
    public void SettingGameFPS(bool paused) => Unbuilt.Report();
    public void PreLoadGlobalAssets(bool ImmediatelyUnloadBundle) => Unbuilt.Report();
    public void CreateEntitysPool() => Unbuilt.Report();
    public void ResetAppBrightness() => Unbuilt.Report();
    public void EnableImplementGlow(bool enable) => Unbuilt.Report();
    public void EnableImplementWiggle(bool enable) => Unbuilt.Report();
    public void TryPlaySceneMusicAndAmbient(string music) => Unbuilt.Report();
    public void ClosePhotoPanel() => Unbuilt.Report();
    public void UnloadSceneEntitys() => Unbuilt.Report();
    public void LoadNullLevel() => Unbuilt.Report();
    public void ForceLoadSceneAssets() => Unbuilt.Report();
    public int FindRandomStartPointIndex() => Unbuilt.Report<int>();
    public void ResetStartPointId() => Unbuilt.Report();
    public void UpdateTrigger() => Unbuilt.Report();
    public int GetBorderType() => Unbuilt.Report<int>();
}

public sealed partial class SceneLoader : Singleton<SceneLoader>
{
    public void SyncLoadSceneBundleInfo(string sceneName, bool copyScene) => Unbuilt.Report();
    public void LoadScene(string sceneName, bool additive, bool useReferenceCount, bool copyScene) => Unbuilt.Report();
    public void HandleLowMemory() => Unbuilt.Report();
}

public static partial class GameSceneState
{
    public static void ReleaseAll() => Unbuilt.Report();
}

public static partial class ShowRankingPlayer
{
    public static void DestoryLingDiModel() => Unbuilt.Report();
}

public partial class CameraManager : Singleton<CameraManager>
{
    public Camera? mainCamera => null;
    public void LoadCamera() => Unbuilt.Report();
    public void EnableMainCamera(bool enable) => Unbuilt.Report();
    public void EnableCameraControl(bool enable) => Unbuilt.Report();
    public void SetCameraLayerCullDistances(float distance) => Unbuilt.Report();
}

public partial class TriggerColliderManager : Singleton<TriggerColliderManager>;
