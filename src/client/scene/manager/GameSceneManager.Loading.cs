using VisualEffect;
using Common;
using Mirad.Engine;
using Network;

namespace Mirad;

// How the player enters a map.
public partial class GameSceneManager
{
    // Statistics points of the first start, as counted by the operator.
    private const int FirstEntryPoint = 3001, FirstPlacePoint = 3002;
    private const int MaxMissedArrivals = 3;

    private ELoadingStep m_loadingFlag;
    private bool m_isChangedSceneAsset = true;
    private bool m_isLoadingScene;
    private int m_missedArrivals;

    /// <summary>Enters a map, once its assets are available. Ignored while another map is being entered.</summary>
    /// <param name="firstEnter">The first map after the login.</param>
    /// <param name="x">The ground point where the player will arrive.</param>
    public void LoadScene(int mapDataId, bool firstEnter = false, float x = 0, float z = 0)
    {
        if (m_isLoadingScene || DownLoadAssetHelper.IsHighPriorityDownloadSceneAssets) return;
        if (MapsettingData.Get(mapDataId) == null)
        {
            Log.Error($"There is no map {mapDataId}.");
            return;
        }
        if (firstEnter) WebTools.sendPointer(FirstEntryPoint, 0, "");
        ResetSceneData();
        m_isChangedSceneAsset = true;
        SceneLoader.Instance.SetPreloadPosition(FuncExtend.GetTerrainPosition(new Maths.Vector2(x, z)));
        if (DownLoadAssetHelper.IsSceneAssetsExist(mapDataId)) EnterLoadingScene(mapDataId, firstEnter);
        else DownloadFirst(() =>
        {
            // The server may not have waited so long.
            if (Networker.Instance.Kept.CanRepeatWay) NetSender.Instance.ResetEnterMap();
            else LoadScene(mapDataId, firstEnter, x, z);
        });
    }

    private static void DownloadFirst(Action enter)
    {
        DownLoadAssetHelper.EnterMapCallBack = enter;
        LuaCallCS.TryHideUIScene("LoadingPanel", false);
        if (DownLoadAssetHelper.TryOpenDiskInsufficientTip(false)) return;
        if (DownLoadAssetHelper.EnableAutoDownloadAsset || DownLoadAssetHelper.EnableDownloadAllAsset
            || DownLoadAssetHelper.IsGameloadingDownloadFileCanSkipTip())
        {
            DownLoadAssetHelper.TryAutoDownloadAssets(false);
            DownLoadAssetHelper.SwitchToDownloadSceneState();
            return;
        }
        DownLoadAssetHelper.CancelCallBack = DownLoadAssetHelper.TurnBack;
        DownLoadAssetHelper.ConfirmCallBack = DownLoadAssetHelper.SwitchToDownloadSceneState;
    }

    private void EnterLoadingScene(int mapDataId, bool firstEnter)
    {
        var map = MapsettingData.Get(mapDataId)!;
        TaskManager.Instance.OnMapLoads(mapDataId);
        m_isChangedSceneAsset = map.MapRes != m_levelName;
        m_mapId = mapDataId;
        m_lastMapSettingData = m_mapSettingData;
        TakeMap(map);
        m_loadingFlag = IsCityScene ? ELoadingStep.LoadMainScene : firstEnter ? ELoadingStep.LoadLogion : ELoadingStep.LoadGamePlayScene;
        GameSceneState.ReleaseAll();
        StateMachine.Instance.ChangeState(new GameLoadingState(), true);
        // After the login the server has already placed the player, so it isn't asked again.
        if (firstEnter) m_loadingFlag &= ~ELoadingStep.SendEnterMapMsg;
        m_isLoadingScene = StateMachine.Instance.CurrentState() is GameLoadingState;
    }

    /// <summary>Whether a map is being loaded, or its files are.</summary>
    public static bool IsOnTheWay => StateMachine.Instance.CurrentState() is GameLoadingState || DownLoadAssetHelper.IsGameloadingDownloadAsset;

    /// <summary>False at the login and on the way into a map.</summary>
    public bool IsOnMap => IsLoadingAllOk && StateMachine.Instance.CurrentState() is GameSceneState && !IsOnTheWay;

    /// <summary>The server hasn't confirmed the arrival. A new session usually helps; if not, the player must not wait for ever.</summary>
    internal void MissArrival()
    {
        if (++m_missedArrivals < MaxMissedArrivals) m_heartBeater?.SetHeartBeatOutTime();
        else m_heartBeater?.ShowGoLogin("");
    }

    /// <summary>Gives up the map that the player is on the way into, if there is one.</summary>
    public void StopLoading()
    {
        DownLoadAssetHelper.CancelMapDownload();
        (StateMachine.Instance.CurrentState() as GameLoadingState)?.Stop();
        (m_isLoadingScene, m_loadingFlag, m_missedArrivals) = (false, ELoadingStep.Nothing, 0);
    }

    private void TakeMap(MapsettingData map)
    {
        m_mapSettingData = map;
        m_mapAISetData = LuaCallCS.GetMapAiSetting(m_mapId);
        m_currentMapAI = (EMapAI)map.MapAi;
    }

    /// <summary>Reads the map's row, and requests the level's assets if the level changes.</summary>
    /// <param name="action">Called when the assets are available; never if the level doesn't change.</param>
    public void InitSceneInfoAndLoadSceneAssets(Action? action)
    {
        if ((m_loadingFlag & ELoadingStep.LoadSceneAssets) == 0) return;
        var map = MapsettingData.Get(m_mapId)!;
        TakeMap(map);
        m_levelName = map.MapRes;
        m_levelBGMusic = ParseMusicInfo(map.Music);
        m_sceneDisplayFlag = ParseDisplayFlag(map.Show);
        m_mapPKType = (PKType)map.PkType;
        m_currentPKType = IsForceMode ? PKFlag.Force : (PKFlag)(map.PKmode?.FirstOrDefault()?.FirstOrDefault() ?? 0);
        m_sceneVFXLod = m_sceneModelLod = IsSinglePveScene ? SceneModelL0D.LOD0 : SceneModelL0D.LOD1;
        ResetMapState();

        if (m_isChangedSceneAsset) LoadSceneAssets(m_levelName, action);
        else
        {
            m_loadingFlag &= ~ELoadingStep.LevelOnly;
            // The same scenery may have other ways.
            if (map.PathGrid != m_lastMapSettingData?.PathGrid) m_loadingFlag |= ELoadingStep.LoadPathGrid;
        }
        m_loadingFlag &= ~ELoadingStep.LoadSceneAssets;
    }

    // What the last map left behind.
    private void ResetMapState()
    {
        m_postRemoveCache.ClearAll();
        // Clearing the queue instead would still deliver what is due, to the wrong map.
        m_msger.Erase(SceneMessageHandler.OutlivesMap);
        m_msger.UnregisterCallback(HandleGameMessage);
        m_msger.RegisterCallback(HandleGameMessage);
    }

    public void LoadSceneAssets(string sceneName, Action? action)
    {
        SceneLoader.Instance.LoadSceneBlockInfo(sceneName);
        SceneLoader.Instance.AsyncLoadSceneBundleInfo(sceneName, action);
    }

    /// <summary>Resets what the previous map has set on the local player.</summary>
    private void ResetSceneData()
    {
        if (m_mapSettingData == null || localPlayer is not { } player) return;
        if (m_mapId == GuideMapId)
        {
            player.skillComponent?.Reset();
            VisualEffectManager.Instance.EnableVisualEffect(CVisualEffectType.Dying, false);
            foreach (var key in Character_CreateData.Keys() ?? [])
            {
                if (Character_CreateData.Get(key) is not { } row || row.Career != player.dataId) continue;
                foreach (var item in row.Show_Equip ?? []) player.EquipWithEquipment((uint)item, false);
                player.EquipWithWing((uint)row.Show_Wing, false);
            }
            for (var id = 1; id < (int)CharacterBattleAttribute.AllCount; id++)
                player.SetBattleProp((CharacterBattleAttribute)id, 0L);
        }
        if (IsPvPGuide)
            ScriptTables.Tell("PushItemManager", "ClearHidePushData");
        if (IsBattleFieldGuide && player.GuildId == GuideGuildId)
        {
            player.SetBaseProp(CharacterBaseAttribute.GuildID, 0UL);
            player.GuildName = "";
        }
    }

    // For the battle field's guide, players without a guild belong to this one.
    private const ulong GuideGuildId = 110;
}
