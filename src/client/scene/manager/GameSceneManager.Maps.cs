using Common;
using Mirad.Engine;
using Mirad.Maths;
using Network;
using ZuzOzidi;

namespace Mirad;

// The current map, and its rules.
public partial class GameSceneManager
{
    public const int GuideMapId = 2000999, SkyCityMapId = 2000003, StormDCMapId = 2000004, BorderMapId = 2109001;
    /// <summary>Bits of what a map shows.</summary>
    public const int DisplayFlagPet = 0, DisplayFlagGuard = 1, DisplayFlagRelic = 2, DisplayFlagWing = 3;

    // Set anew for every map, as soon as the player is on the way there.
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

    private List<int>? m_mapAISinglepveIDs, m_mapAIGVGIDs;

    public int mapId { get => m_mapId; set => m_mapId = value; }
    public MapsettingData? mapsettingData => m_mapSettingData;
    public MapAISettingData? mapAISetData => m_mapAISetData;
    public EMapAI currentMapAI { get => m_currentMapAI; set => m_currentMapAI = value; }
    public PKFlag currentPKType { get => m_currentPKType; set => m_currentPKType = value; }
    public PKType MapPKType { get => m_mapPKType; set => m_mapPKType = value; }
    public List<List<short>>? pKModeList => m_mapSettingData?.PKmode;
    public byte CurrentPKNum { get => m_currentPKNum; set => m_currentPKNum = value; }
    public string levelName => m_levelName;
    public string levelBGMusic => m_levelBGMusic;
    public int SceneModelLod { get => m_sceneModelLod; set => m_sceneModelLod = value; }
    public int SceneVFXLod { get => m_sceneVFXLod; set => m_sceneVFXLod = value; }

    /// <summary>The path search of the map; null before the first one.</summary>
    public Navigator? navigator => m_navigator;
    /// <summary>The parent of the objects from the map's file.</summary>
    public Transform? sceneObjectsRoot => _map.ObjectsRoot;
    public Transform? SceneDynamicVFXEffects => m_sceneDynamicVFXEffects;
    public Transform? SceneDragonRoot => m_sceneDragonRoot;
    public Messenger msger => m_msger;
    public HeartBeaterChecker? HeartBeater => m_heartBeater;

    public ELoadingStep LoadingFlag { get => m_loadingFlag; set => m_loadingFlag = value; }
    public bool IsLoadingAllOk => m_loadingFlag == ELoadingStep.Nothing;
    /// <summary>The map is ready, and the player stands at its place there.</summary>
    internal bool HasArrived => IsLoadingAllOk && StateMachine.Instance.CurrentState() is not GameLoadingState;
    /// <summary>Does the new map use another level than the previous one?</summary>
    public bool IsChangedSceneAsset { get => m_isChangedSceneAsset; set => m_isChangedSceneAsset = value; }

    public bool IsCityScene => m_currentMapAI is EMapAI.MainCity or EMapAI.GuildCamp;

    /// <summary>True where the player can stay instead of going on.</summary>
    public bool IsAnyCity => IsCityScene || IsSkyCityScene;
    public bool IsMainScene => m_currentMapAI == EMapAI.MainCity;
    public bool IsGuildCampScene => m_currentMapAI == EMapAI.GuildCamp;
    public bool IsDatingScene => m_currentMapAI == EMapAI.Dating;
    public bool IsGuardGuild => m_currentMapAI == EMapAI.GuardGuild;
    public bool IsSinglePveScene => m_mapSettingData != null && (m_mapAISinglepveIDs?.Contains(m_mapSettingData.MapAi) ?? false);
    public bool IsSkyCityScene => m_mapSettingData?.ID == SkyCityMapId;
    public bool IsGuideScene => m_mapId == GuideMapId;
    /// <summary>The map determines whom players can fight.</summary>
    public bool IsForceMode => m_mapSettingData?.Force == 1;
    /// <summary>This client runs the fight.</summary>
    public bool isLocalMode => m_mapSettingData?.OnClient == 1;
    public EMapAI1 MapVariant => (EMapAI1)(m_mapSettingData?.MapAi1_Type ?? 0);
    public bool IsPvPGuide => MapVariant == EMapAI1.TheOmenGuide;
    public bool IsBattleFieldGuide => MapVariant == EMapAI1.BattleFieldGuide;

    private void InitMapAISetting()
    {
        m_mapAISinglepveIDs = FirstList("MapAI_ScenesShow_singlepve");
        m_mapAIGVGIDs = FirstList("MapAI_ScenesShow_gvg");

        static List<int>? FirstList(string key) => globalSetupTextData.Get(key)?.Param2 is { Count: > 0 } lists ? lists[0] : null;
    }

    /// <summary>Picks one of several names separated by "|", and stops the current music.</summary>
    public string ParseMusicInfo(string? musicInfo)
    {
        if (string.IsNullOrEmpty(musicInfo)) return "";
        SFXManager.Instance.StopMusic();
        var names = musicInfo.Split('|');
        return names[Dice.Range(0, names.Length)];
    }

    /// <summary>Packs the flags into bits, the first one lowest.</summary>
    public static byte ParseDisplayFlag(IReadOnlyList<sbyte>? flags)
    {
        var bits = 0;
        for (var i = 0; i < flags?.Count; i++) bits |= flags[i] << i;
        return (byte)bits;
    }

    /// <summary>Does the map show this kind of follower, for example <see cref="DisplayFlagPet"/>?</summary>
    public bool IsDisplay(int flag) => (m_sceneDisplayFlag >> flag & 1) != 0;

    /// <summary>Forces the next entry to load its level, even if it is the same.</summary>
    public void ForceLoadSceneAssets() => m_levelName = "";

    /// <summary>The login is on no map, and the next entry loads its level in any case.</summary>
    public void ForgetMap()
    {
        (m_mapId, m_mapSettingData, m_mapAISetData, m_currentMapAI, m_levelBGMusic) = (-1, null, null, EMapAI.MainCity, "");
        ForceLoadSceneAssets();
    }

    public void EnableSceneObjects(bool enable)
    {
        if (_map.ObjectsRoot != null) _map.ObjectsRoot.GameObject.SetActive(enable);
    }

    public void EnableSceneDynamicBlocker(bool enable)
    {
        if (_map.BlockerRoot != null) _map.BlockerRoot.GameObject.SetActive(enable);
    }
}
