using Common;
using MapElement;
using Mirad.Engine;
using Mirad.Maths;
using Network;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

public partial class GameSceneManager
{
    public const string CameraBounderRootName = "[CameraBounder]";
    public const string MonsterStubRootName = "[MonsterStub]";
    public const string WayPointRootName = "[WayPoint]";
    public const string MonsterWayPointRootName = "[MonsterWayPoint]";
    public const string DynamicBlockerRootName = "[DynamicBlocker]";
    public const string DefaultStartPoint = "StartPoint1";
    public const string MonsterDefaultStartPoint = "MonsterWayPoint";
    public const string SceneEffectRootName = "Effects";
    public const string SceneDynamicEffectRootName = "[SceneDynamicEffects]";
    public const string SceneDragonRootName = "[DragonScene]";
    public const string SceneOnHookRootName = "[OnHookScene]";
    public const string SceneDirectionLightName = "tongyong_light";
    public const string SceneRootName = "SceneRoot";
    public const string SkillRootName = "SceneRoot/skill";
    public const string MainCityStateLua = "gamestate/MainCityState.lua";
    public const string BattleSceneStateLua = "gamestate/BattleSceneState.lua";
    public const string SceneInfoExtName = "_Info.bytes";
    public const uint DefaultStartPointId = 0;
    /// <summary>Bits of what a map shows.</summary>
    public const int DisplayFlagPet = 0, DisplayFlagGuard = 1, DisplayFlagRelic = 2, DisplayFlagWing = 3;
    public const int GuideMapId = 2000999, SkyCityMapId = 2000003, StormDCMapId = 2000004, BorderMapId = 2109001;
    public const int CinematicPlayTypeIndex = 0, CinematicPlayTaskIdIndex = 1, CinematicPlayIndexNum = 2;

    /// <summary>What is updated instead of the world during a cut-scene.</summary>
    public enum ECutSceneType { Undefine = 0, SimpleMoveAnimation = 1, Cinematic = 2 }

    /// <summary>How the last game on the map ended.</summary>
    public enum EGameEndType { Undefine = 0, Win = 1, TimeOut = 2, Death = 3 }

    /// <summary>The light and fog of a scene that is shown instead of the map.</summary>
    public struct SceneEnvironmentSetting
    {
        public int ambientMode;
        public Color ambientLight, fogColor;
        public bool fog;
        public float fogStartDistance, fogEndDistance;
    }

    // The scene as a whole.
    private Transform? m_root;
    private EntityContainer? m_entityContainer;
    private readonly Dictionary<int, List<Character>> m_characters = [];
    private readonly Messenger m_msger = new(0);
    private HeartBeaterChecker? m_heartBeater;
    private ProloadAssetsStructure? m_gameProloadAssets;
    private readonly SceneMessageHandler m_messages;
    private readonly PostCreateCache m_postCreateCache;
    private readonly PostRemoveCache m_postRemoveCache = new();
    private List<int>? m_mapAISinglepveIDs, m_mapAITeampveIDs, m_mapAIGVGIDs;

    // The current map.
    private ELoadingStep m_loadingFlag;
    private int m_mapId = -1;
    private MapsettingData? m_mapSettingData, m_lastMapSettingData;
    private MapAISettingData? m_mapAISetData;
    private EMapAI m_currentMapAI = EMapAI.MainCity;
    private PKFlag m_currentPKType;
    private PKType m_mapPKType;
    private byte m_currentPKNum;
    private byte m_sceneDisplayFlag = 255;
    private int m_sceneModelLod, m_sceneVFXLod;
    private string m_levelName = "", m_levelBGMusic = "";
    private bool m_isChangedSceneAsset = true;
    private bool m_isLoadingScene;
    private Teleportation? _teleportation;

    // Its places and objects.
    private Navigator? m_navigator;
    private readonly PathGridCache m_pathDataStroe = new();
    private Transform? m_sceneDynamicVFXEffects, m_sceneDragonRoot, m_onHookRoot;
    private AsyncOperation? m_residentLoad;
    private uint m_startPointId;
    private int m_moveWayPointId;
    private GameObject? m_moveDirectionVfxsObj;
    private SceneEnvironmentSetting m_dragonSceneSetting;

    // What holds the world back.
    private ECutSceneType m_cutSceneType;
    internal bool m_isPlayedEndCinematic;
    private EGameEndType m_gameEndType;
    private bool m_isDealSettleFolw;
    private TimedTask? m_delayPlayEndCinematic;
    private readonly List<TaskNpc> m_taskNpcData = [];

    public int m_TriggerMainDungeonID;
    /// <summary>Players of several servers meet here, so names include the server.</summary>
    public bool isWorldServerState;
    public int teamCount;
}
