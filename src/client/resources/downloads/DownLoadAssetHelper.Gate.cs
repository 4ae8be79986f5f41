using Network;

namespace Mirad;

// Checks before a map is entered which files it needs, and offers to download them.
public static partial class DownLoadAssetHelper
{
    /// <summary>The main city, whose assets are in every package.</summary>
    public const uint RorIdezCityMapID = 2000000;

    /// <summary>In seconds after the last finished file.</summary>
    private const float PromptDelay = 0.5f;

    private const int MaxMegabytesWithoutConsent = 20;

    private static Action? m_confirmCallBack, m_cancelCallBack;
    private static DownLoadAssetState m_state;
    private static float m_intervalTime;
    private static string m_targetSceneName = "";

    private enum DownLoadAssetState { Idle, ShowDownloadingTip, DownloadingAsset, DownloadingSceneAsset, DownloadAssetFailException }

    /// <summary>Called when the player accepts the next offered download.</summary>
    public static Action? ConfirmCallBack { set => m_confirmCallBack = value; }

    /// <summary>Called when the player declines it.</summary>
    public static Action? CancelCallBack { set => m_cancelCallBack = value; }

    /// <summary>True if the player's level requires the assets that aren't in the package.</summary>
    public static bool IsDownloadLevelLimitAssets => Manager.HasDownloadFileData && PlayerLevel > globalSetupData.Get("StartDownloadLevel")?.Param;

    public static bool IsLoginState => StateMachine.Instance.CurrentState()?.IsKindOf(GameStateKind.LuaExecState) == true;

    /// <summary>0 if there is no player yet.</summary>
    private static int PlayerLevel => GameSceneManager.Instance.localPlayer?.Level ?? 0;

    private static long m_gameloadingDownloadFilesSkipSize => (long)(globalSetupData.Get("AutoDownload")?.Param ?? MaxMegabytesWithoutConsent) << 20;

    private static DownLoadConfirmPanel? Prompt => SinglePanelManger.Instance.DownLoadConfirmPanel;

    /// <summary>From this level on, a player needs everything.</summary>
    public static bool IsDownloadAllLevel(int curLevel) => curLevel > globalSetupData.Get("DownloadAllLevel")?.Param;

    /// <summary>True if the map can be entered now. Otherwise its missing files are queued until the player agrees to the download.</summary>
    public static bool IsSceneAssetsExist(int mapDataId)
    {
        if (!IsDownloadPending) return true;
        CancelPrompt();
        // Every package contains the assets for level 1.
        if (PlayerLevel == 1 || MapsettingData.Get(mapDataId) is not { } map || map.MapRes == GameSceneManager.Instance.levelName)
            return true;
        (m_targetSceneName, m_gameloadingDownloadFailTipCount) = (map.MapRes, 0);
        if (mapDataId == RorIdezCityMapID && !IsLoginState) return true;
        TryAutoDownloadAssets(true);
        // Consent to the download for an earlier map does not count for this one.
        m_state = DownLoadAssetState.Idle;
        m_gameloadingDownloadFiles.Clear();
        return !(StartSceneDownload(map.MapRes) | StartLevelLimitDownload(PlayerLevel));
    }

    // The prompt is closed if the player enters another map without answering it.
    private static void CancelPrompt()
    {
        Prompt.OrNull()?.hideUI();
        if (EnableAutoDownloadAsset || EnableDownloadAllAsset) return;
        ClearDelayDownloadData();
        (m_confirmCallBack, m_cancelCallBack, m_state) = (null, null, DownLoadAssetState.Idle);
    }

    /// <summary>True if the missing files are small enough to be downloaded without asking.</summary>
    public static bool IsGameloadingDownloadFileCanSkipTip() => MissingSize(m_delayDownloadDatas) <= m_gameloadingDownloadFilesSkipSize;

    /// <summary>Downloads everything, in this run and later ones.</summary>
    public static void DownLoadConfirmAuto()
    {
        EnableDownloadAllAsset = true;
        Accept(DownLoadAssetState.Idle);
        PrefsSetAutoDownload(true);
        LuaCallCS.ShowFloatTextByName("DownloadString027");
        SendPointer(DownloadPointState.StartBase);
    }

    /// <summary>Downloads only what is needed now.</summary>
    public static void DownLoadConfirmHighPriority()
    {
        Accept(DownLoadAssetState.DownloadingAsset);
        SendPointer(DownloadPointState.StartHigh);
    }

    public static void DownLoadConfirmCancel()
    {
        ClearDelayDownloadData();
        Answer(m_cancelCallBack);
    }

    /// <summary>Gives up the way into a map whose files are missing. The server has already moved the player there.</summary>
    public static void TurnBack()
    {
        var scene = GameSceneManager.Instance;
        if (IsLoginState) TryBackToLoginPanel();
        else NetSender.Instance.SendRequestEnterMap(scene.IsAnyCity ? (uint)scene.mapId : RorIdezCityMapID, 0);
    }

    /// <summary>Returns to the login when the player declines the download for the first map.</summary>
    public static void TryBackToLoginPanel()
    {
        const int SortOrder = 1810, CameraLayer = 3;
        if (!IsLoginState) return;
        if (UIManager.Instance.FindUISceneByName("SelectPlayerPanel") == null)
        {
            GameSceneManager.Instance.HeartBeater?.BackToLogin();
            return;
        }
        ScriptTables.TellPanel(LuaCallCS.TryOpenUIScene("LoadingPanel", SortOrder, "ui/LoginPanel/LoadingPanel.lua", CameraLayer), "ResetLoginPanel");
        Networker.Instance.Disconnect(true);
    }

    /// <summary>Restarts the game when the download has failed repeatedly.</summary>
    public static void CancelDownloadSceneAssets() => RestarAPP();

    public static void RestarAPP() => PlatformToGame.restarAPP();

    private static long MissingSize(IEnumerable<MapFileData> files) => files.Sum(file => file.Downloaded ? 0L : file.FileSize);

    private static bool StartSceneDownload(string level)
    {
        var catalogue = ResourcesManager.sharedInstance;
        if (!catalogue.TryGetFileClasses(AssetsPathManager.SceneAssetsRootPath + level + AssetsUtils.m_extKivo, true, out var scene))
            return false;
        var isPending = TryDownloadData(scene, m_gameloadingDownloadFiles);
        foreach (var code in Manager.DownloadDataInfos.GetValueOrDefault(scene.m_fileCode)?.relateAssetFileCode ?? [])
            isPending |= catalogue.ResClasses?.GetValueOrDefault(code) is { } related && TryDownloadData(related, m_gameloadingDownloadFiles);
        return isPending;
    }

    private static bool StartLevelLimitDownload(int curLevel)
    {
        var needsAll = IsDownloadAllLevel(curLevel);
        var reached = Manager.DownloadDataInfos.Values.Where(info => info.limitLevel <= curLevel).ToList();
        var isPending = false;
        foreach (var file in Manager.BackDownloadFileList.Where(file => !file.Downloaded && (needsAll || reached.Exists(info => info.Covers(file)))))
            isPending |= StartDownloadData(file, m_gameloadingDownloadFiles)
                | (file.ArgObj is FileClasses entry && TryDownloadData(entry, m_gameloadingDownloadFiles));
        return isPending;
    }

    private static void UpdateDownloadState(float deltaTime)
    {
        if (EnableAutoDownloadAsset || EnableDownloadAllAsset)
        {
            if (TransDelayDataToDownloadPool()) AutoStartDownloadAssets();
            return;
        }
        switch (m_state)
        {
            case DownLoadAssetState.Idle when m_delayDownloadDatas.Count > 0 && (m_intervalTime -= deltaTime) < 0:
                m_state = DownLoadAssetState.ShowDownloadingTip;
                break;
            case DownLoadAssetState.ShowDownloadingTip when !m_isDiskInsufficient:
                OpenHighPriorityDownloadingUI(m_delayDownloadDatas);
                break;
            case DownLoadAssetState.DownloadingAsset or DownLoadAssetState.DownloadingSceneAsset when Manager.IsHighPriorityDownloadFinish():
                PauseAll();
                m_state = DownLoadAssetState.Idle;
                break;
        }
    }

    // Called in every tick, since more files may be requested while the question is open.
    private static void OpenHighPriorityDownloadingUI(List<MapFileData> reslist)
    {
        LuaCallCS.CloseSampleWait();
        LuaCallCS.CloseWaitMsgPanel();
        var size = 0L;
        foreach (var file in reslist) size += file.FileSize;
        if (size > 0)
        {
            // It would cover the box, whose question comes first.
            if (UIManager.Instance.Questions.Shown != null) Prompt.OrNull()?.hideUI();
            else Prompt.OrNull()?.ShowConfirm(GetAssetTypeName(reslist), size);
            return;
        }
        m_state = DownLoadAssetState.Idle;
        TransDelayDataToDownloadPool();
    }

    /// <summary>The name of the files' last asset type, in the order of the enumeration, that has one.</summary>
    internal static string GetAssetTypeName(List<MapFileData> files)
    {
        var named = ClassesType.NONE;
        foreach (var file in files)
            if (file.ArgObj is FileClasses entry && entry.m_type > named && NameOf(entry.m_type) is not null)
                named = entry.m_type;
        return NameOf(named) ?? "游戏资源"; // "game resources"
    }

    private static string? NameOf(ClassesType kind) => kind switch
    {
        ClassesType.AUDIOCLIP => "声音资源", // "sounds"
        ClassesType.UI_PREFAB => "界面资源", // "interface"
        ClassesType.CHARACTER_PREFAB or ClassesType.ANIMATION_PREFAB or ClassesType.PREFAB => "模型资源", // "models"
        ClassesType.VFX_PREFAB => "特效资源", // "effects"
        ClassesType.LEVEL or ClassesType.LEVEL_PREFAB or ClassesType.LIGHTMAP => "场景资源", // "scenes"
        ClassesType.TEXTURE or ClassesType.SPRITE => "贴图资源", // "textures"
        _ => null,
    };

    private static void Accept(DownLoadAssetState next)
    {
        StartQueuedFiles(next);
        Answer(m_confirmCallBack);
    }

    private static void StartQueuedFiles(DownLoadAssetState next)
    {
        m_state = next;
        TransDelayDataToDownloadPool();
        AutoStartDownloadAssets();
    }

    private static void Answer(Action? consequence)
    {
        EnableAutoDownloadAsset = true;
        (m_confirmCallBack, m_cancelCallBack) = (null, null);
        consequence?.Invoke();
    }
}
