using System.Collections;
using Common;
using Network;

namespace Mirad;

// The gate before a map: what the map needs, the offer to download it, and the wait on the loading screen.
public static partial class DownLoadAssetHelper
{
    /// <summary>The main city, whose assets every package has.</summary>
    public const uint RorIdezCityMapID = 2000000;

    /// <summary>In seconds after the last file arrived.</summary>
    private const float PromptDelay = 0.5f;

    /// <summary>In seconds: how long the server has to answer before the loading screen goes away again.</summary>
    private const float EntryTime = 5;

    private const float Megabyte = 1 << 20;
    private const int UnaskedMegabytes = 20;

    private static DownLoadAssetState m_state;
    private static float m_intervalTime;
    private static string m_targetSceneName = "";

    private enum DownLoadAssetState { Idle, ShowDownloadingTip, DownloadingAsset, DownloadingSceneAsset, DownloadAssetFailException }

    /// <summary>What happens when the player accepts the next offer to download.</summary>
    public static Action? ConfirmCallBack { private get; set; }

    /// <summary>What happens when the player declines it.</summary>
    public static Action? CancelCallBack { private get; set; }

    /// <summary>Leads into the map once its files are here.</summary>
    public static Action? EnterMapCallBack { private get; set; }

    public static bool IsGameloadingDownloadAsset { get; private set; }

    /// <summary>Whether the loading screen shows the download of a map.</summary>
    public static bool IsHighPriorityDownloadSceneAssets =>
        IsGameloadingDownloadAsset && !Manager.IsHighPriorityDownloadFinish() && LoadingScreen.OrNull()?.IsActiveAndEnabled == true;

    /// <summary>The player has come far enough to need what was left out of the package.</summary>
    public static bool IsDownloadLevelLimitAssets => Manager.HasDownloadFileData && PlayerLevel > globalSetupData.Get("StartDownloadLevel")?.Param;

    public static bool IsLoginState => StateMachine.Instance.CurrentState()?.IsKindOf(GameStateKind.LuaExecState) == true;

    /// <summary>0 before there is a player.</summary>
    private static int PlayerLevel => GameSceneManager.Instance.localPlayer?.Level ?? 0;

    private static GameLoadingPanel? LoadingScreen => SinglePanelManger.Instance.GameLoadingPanel;

    private static DownLoadConfirmPanel? Prompt => SinglePanelManger.Instance.DownLoadConfirmPanel;

    /// <summary>From this level on, a player needs everything.</summary>
    public static bool IsDownloadAllLevel(int curLevel) => curLevel > globalSetupData.Get("DownloadAllLevel")?.Param;

    /// <summary>Whether the map can be entered now. What it lacks then waits for the player's answer.</summary>
    public static bool IsSceneAssetsExist(int mapDataId)
    {
        // Every package has what a beginner sees.
        if (!IsUnderWay || PlayerLevel == 1 || MapsettingData.Get(mapDataId) is not { } map || map.MapRes == GameSceneManager.Instance.levelName)
            return true;
        (m_targetSceneName, m_gameloadingDownloadFailTipCount) = (map.MapRes, 0);
        if (mapDataId == RorIdezCityMapID)
        {
            Prompt.OrNull()?.hideUI();
            if (!IsLoginState)
                return true;
        }
        TryAutoDownloadAssets(true);
        // An offer that was accepted for an earlier map does not answer for this one.
        m_state = DownLoadAssetState.Idle;
        return !(StartSceneDownload(map.MapRes) | StartLevelLimitDownload(PlayerLevel));
    }

    /// <summary>Whether what the map needs is too little to ask for.</summary>
    public static bool IsGameloadingDownloadFileCanSkipTip() =>
        MissingSize(m_delayDownloadDatas) <= (long)(globalSetupData.Get("AutoDownload")?.Param ?? UnaskedMegabytes) << 20;

    /// <summary>The player wants everything, now and in later runs.</summary>
    public static void DownLoadConfirmAuto()
    {
        EnableDownloadAllAsset = true;
        Accept(DownLoadAssetState.Idle);
        PrefsSetAutoDownload(true);
        LuaCallCS.ShowFloatTextByName("DownloadString027");
        SendPointer(DownloadPointState.StartBase);
    }

    /// <summary>The player wants only what is needed now.</summary>
    public static void DownLoadConfirmHighPriority()
    {
        Accept(DownLoadAssetState.DownloadingAsset);
        SendPointer(DownloadPointState.StartHigh);
    }

    public static void DownLoadConfirmCancel()
    {
        ClearDelayDownloadData();
        Answer(CancelCallBack);
    }

    /// <summary>Fetches what waits behind the loading screen, and then enters the map.</summary>
    public static void SwitchToDownloadSceneState()
    {
        var isShown = IsHighPriorityDownloadSceneAssets;
        StartWaitingFiles(DownLoadAssetState.DownloadingSceneAsset);
        if (!isShown && LoadingScreen.OrNull() is { } screen)
            Root.coro!.StartTask(DownloadingAllAssets(screen));
    }

    /// <summary>For a player who declined the first map after the login.</summary>
    public static void TryBackToLoginPanel()
    {
        const int SortOrder = 1810, CameraLayer = 3;
        if (!IsLoginState)
            return;
        if (UIManager.Instance.FindUISceneByName("SelectPlayerPanel") != null)
            ScriptTables.CallPanel(LuaCallCS.TryOpenUIScene("LoadingPanel", SortOrder, "ui/LoginPanel/LoadingPanel.lua", CameraLayer), "ResetLoginPanel");
        Networker.Instance.Disconnect(true);
    }

    private static long MissingSize(IEnumerable<MapFileData> files) => files.Sum(file => file.Downloaded ? 0L : file.FileSize);

    private static bool StartSceneDownload(string level)
    {
        var catalogue = ResourcesManager.sharedInstance;
        if (!catalogue.TryGetFileClasses(AssetsPathManager.SceneAssetsRootPath + level + AssetsUtils.m_extKivo, true, out var scene))
            return false;
        var isPending = TryDownloadData(scene);
        foreach (var code in Manager.DownloadDataInfos.GetValueOrDefault(scene.m_fileCode)?.relateAssetFileCode ?? [])
            isPending |= catalogue.ResClasses?.GetValueOrDefault(code) is { } related && TryDownloadData(related);
        return isPending;
    }

    private static bool StartLevelLimitDownload(int curLevel)
    {
        var needsAll = IsDownloadAllLevel(curLevel);
        var reached = Manager.DownloadDataInfos.Values.Where(info => info.limitLevel <= curLevel).ToList();
        var isPending = false;
        foreach (var file in Manager.BackDownloadFileList.Where(file => !file.Downloaded && (needsAll || reached.Exists(info => info.Covers(file)))))
            isPending |= StartDownloadData(file) | (file.ArgObj is FileClasses entry && TryDownloadData(entry));
        return isPending;
    }

    private static void UpdateDownloadState(float deltaTime)
    {
        if (EnableAutoDownloadAsset || EnableDownloadAllAsset)
        {
            if (TransDelayDataToDownloadPool())
                AutoStartDownloadAssets();
            return;
        }
        switch (m_state)
        {
            case DownLoadAssetState.Idle when m_delayDownloadDatas.Count > 0 && (m_intervalTime -= deltaTime) < 0:
                m_state = DownLoadAssetState.ShowDownloadingTip;
                break;
            case DownLoadAssetState.ShowDownloadingTip when !m_isDiskInsufficient:
                OpenHighPriorityDownloadingUI();
                break;
            case DownLoadAssetState.DownloadingAsset or DownLoadAssetState.DownloadingSceneAsset when Manager.IsHighPriorityDownloadFinish():
                PauseAll();
                m_state = DownLoadAssetState.Idle;
                break;
        }
    }

    // In every tick, since more may be asked for while the player thinks.
    private static void OpenHighPriorityDownloadingUI()
    {
        LuaCallCS.CloseSampleWait();
        LuaCallCS.CloseWaitMsgPanel();
        var size = 0L;
        foreach (var file in m_delayDownloadDatas)
            size += file.FileSize;
        if (size > 0)
        {
            Prompt.OrNull()?.ShowConfirm(size);
            return;
        }
        m_state = DownLoadAssetState.Idle;
        TransDelayDataToDownloadPool();
    }

    private static void Accept(DownLoadAssetState next)
    {
        StartWaitingFiles(next);
        Answer(ConfirmCallBack);
    }

    private static void StartWaitingFiles(DownLoadAssetState next)
    {
        m_state = next;
        TransDelayDataToDownloadPool();
        AutoStartDownloadAssets();
    }

    private static void Answer(Action? consequence)
    {
        EnableAutoDownloadAsset = true;
        (ConfirmCallBack, CancelCallBack) = (null, null);
        consequence?.Invoke();
    }

    private static IEnumerator DownloadingAllAssets(GameLoadingPanel screen)
    {
        var files = Manager.GetPriorityResList().Where(file => !file.Downloaded).ToList();
        var (total, start) = (MissingSize(files), Clock.Time);
        // No world ticks it during the login, and the server would take a long download for a lost player.
        var heart = IsLoginState ? GameSceneManager.Instance.HeartBeater : null;
        ShowSceneDownload(screen);
        heart?.Resume();
        for (var nextRefresh = start; IsHighPriorityDownloadSceneAssets && !m_isDiskInsufficient;)
        {
            if (Clock.Time >= nextRefresh)
            {
                ShowProgress(screen, total - MissingSize(files), total);
                heart?.Update();
                nextRefresh = Clock.Time + 1;
            }
            yield return null;
        }
        heart?.Pause();
        if (TryOpenDiskInsufficientTip(false))
            yield break;
        IsGameloadingDownloadAsset = false;
        ShowProgress(screen, total, total);
        EnterMapCallBack?.Invoke();
        SendPointer(DownloadPointState.SceneDownload, total, MathF.Ceiling(Clock.Time - start));
        yield return Wait.Seconds(EntryTime);
        if (screen != null && !screen.IsGameLoadingEnable && !IsGameloadingDownloadAsset)
            screen.EndLoading();
    }

    private static void ShowSceneDownload(GameLoadingPanel screen)
    {
        IsGameloadingDownloadAsset = true;
        screen.StartLoading();
        LuaCallCS.TryCloseUIScene("DownloadRewardPreview", false);
        if (IsDownloadAllLevel(PlayerLevel))
            ResumeAll();
    }

    private static void ShowProgress(GameLoadingPanel screen, long downloaded, long total)
    {
        var progress = total > 0 ? (float)downloaded / total : 1;
        screen.SetLoadingProgress(progress);
        screen.SetLoadingProgressInfo(
            StringUtils.SafeFormat(LuaCallCS.String0("DownloadAll"), downloaded / Megabyte, total / Megabyte, progress * 100, Manager.GetDownloadSpeed()));
    }
}
