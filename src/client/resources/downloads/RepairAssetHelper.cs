using System.Collections;
using System.Collections.Concurrent;
using Common;

namespace Mirad;

/// <summary>Copies the packaged files into the data folder while the game runs, and again for a repair.</summary>
public static class RepairAssetHelper
{
    /// <summary>With less free space than this, no files are copied, and the game reads them from the package.</summary>
    private const double DefaultMinDiskSizeTrans = 943_718_400;

    private const int RepairOfferedPoint = 9000, RepairAcceptedPoint = 9001;

    // Keys of texts.
    private const string ExceptionRepairAssetTip = "BranchAuto1406", RetransitionTip = "BranchAuto1407", ConfirmFix = "BranchAuto1409",
        AfterTry = "BranchAuto1410", ConfirmFixTip = "BranchAuto1411", Confirm = "BranchAuto1412", Cancel = "CANCEL",
        RepairProgress = "BranchAuto1413", RepairDone = "BranchAuto1414";

    // Bundles that are read from the package, by their path below its assets.
    private static readonly Dictionary<string, FileClasses> m_transitionAssets = [];

    // Files copied by other threads. The catalogue may only be changed on the main thread.
    private static readonly ConcurrentQueue<(FileClasses Entry, string Path)> s_copied = new();

    private static int m_processorCount = 1;
    private static SetProgressTip? m_setProgressInfo;
    private static SetUpdateTip? m_setUpdateInfo;
    private static bool m_useRepair;
    private static bool m_hasTransition;
    private static bool s_isOffered;
    private static Question? s_offer;

    /// <summary>True if all packaged files are in the data folder, so that the package isn't searched.</summary>
    public static bool HasTransitionDone => File.Exists(defaultTransitoinFlagFilePath);

    /// <summary>True if the player has requested a repair that hasn't been done yet.</summary>
    public static bool IsRepairRequested => File.Exists(defaultRepirFlagFilePath);

    private static string defaultRepirFlagFilePath => PathUtils.WriteablePath + "Repair.txt";

    private static string defaultTransitoinFlagFilePath => PathUtils.STREAMINGASSETS_PATH + "/HasTransition.txt";

    /// <summary>Reads the unfinished work of the last run. Called after the interface was created.</summary>
    public static void Init()
    {
        m_useRepair = IsRepairRequested;
        m_hasTransition = HasTransitionDone;
        ResourcesManager.sharedInstance.RefreshFreeDiskSize();
        if (s_isOffered) ShowFixAssetsMessage(true);
    }

    /// <summary>True if this start only repairs the files.</summary>
    public static bool UseRepair() => m_useRepair;

    /// <summary>Makes the next start repair the files.</summary>
    public static void SetRepair() => FileUtils.SaveByteFile(defaultRepirFlagFilePath, []);

    public static void ResetRepair() => File.Delete(defaultRepirFlagFilePath);

    public static void SetTransitionDone() => FileUtils.SaveByteFile(defaultTransitoinFlagFilePath, []);

    /// <summary>Resets the state for a new package.</summary>
    public static void ResetTransitionDone()
    {
        if (HasTransitionDone) File.Delete(defaultTransitoinFlagFilePath);
    }

    /// <summary>Prepares a transfer.</summary>
    /// <param name="appInstallPath">The folder of the package's assets.</param>
    /// <param name="resClasses">The catalogue, whose bundle paths are updated.</param>
    public static void Set(int processorCount, string appInstallPath, IReadOnlyDictionary<uint, FileClasses>? resClasses, SetProgressTip? progressTip,
        SetUpdateTip? updateTip)
    {
        (m_processorCount, m_setProgressInfo, m_setUpdateInfo) = (processorCount, progressTip, updateTip);
        m_transitionAssets.Clear();
        foreach (var entry in resClasses?.Values ?? [])
            if (entry.m_curBundleMode == BundleLoadMode.CompressedFromApk && entry.m_assetsPath.StartsWith(appInstallPath, StringComparison.Ordinal))
                m_transitionAssets[entry.m_assetsPath[(appInstallPath.Length + 1)..]] = entry;
    }

    /// <summary>Starts the background download, and copies the packaged files unless that was done or disk space is short.</summary>
    public static void BeginTransitionAndDownloadAssets() => Root.coro!.StartTask(TransferSteps());

    /// <summary>Copies the files with a progress bar, then offers a restart.</summary>
    public static void BeginRepairClient() => Root.coro!.StartTask(RepairSteps());

    /// <summary>Offers the player to repair the game's files. Returns immediately; the question is shown as soon as there is an interface.</summary>
    /// <param name="useExceptionTip">True if a file could not be read.</param>
    public static void ShowFixAssetsMessage(bool useExceptionTip)
    {
        s_isOffered = !SinglePanelManger.IsCreated;
        if (s_isOffered) return;
        // Many files may be damaged.
        if (s_offer is { IsPending: true }) return;
        s_offer = Ask(useExceptionTip ? ExceptionRepairAssetTip : RetransitionTip, ConfirmFix, AfterTry,
            () => SecondConfirmFixAssets(useExceptionTip));
        if (useExceptionTip) WebTools.sendPointer(RepairOfferedPoint, 0, "ExceptionFixAssetsTip");
    }

    public static void SecondConfirmFixAssets(bool useExceptionTip) => s_offer = Ask(ConfirmFixTip, Confirm, Cancel, () =>
    {
        GameLocalVersion.Instance.SetRepairResources();
        KivoUtils.WaitDo(PlatformToGame.restarAPP, 1f);
        if (useExceptionTip) WebTools.sendPointer(RepairAcceptedPoint, 0, "ExceptionFixAssets");
    });

    private static Question? Ask(string message, string yes, string no, Action accepted, Action? declined = null, bool mustBeAnswered = false) =>
        SinglePanelManger.Instance.messageBoxPanel.OrNull()?.Open(Text(message), Text(yes), Text(no), accepted, declined, true,
            mustBeAnswered);

    private static string Text(string key) => TextManager.Instance.GetStringByName(key);

    private static IEnumerator TransferSteps()
    {
        yield return null;
        var manager = ResourcesManager.sharedInstance;
        if (manager.LoadMode == GameLoadMode.DOWNLOAD) yield return Root.coro!.StartTask(DownloadSteps());
        if (m_hasTransition || manager.DiskFreeSpace <= DefaultMinDiskSizeTrans || StartTransition() is not { } transfer)
            yield break;
        while (!transfer.Result.IsCompleted)
        {
            yield return Root.defaultWaitForOneSeconds;
            UpdateCatalogue();
        }
        UpdateCatalogue();
        manager.HandleTransitionAssetsSize(false);
        End(transfer.Result);
    }

    private static IEnumerator DownloadSteps()
    {
        var downloads = DownloadResManager.Instance;
        downloads.StartCompareAssets(true);
        while (downloads.GetCompareProgress() < 1) yield return null;
        DownLoadAssetHelper.Init();
        downloads.InitialBackDownload(DownLoadAssetHelper.DefaultDownloadCallBackFunction);
    }

    private static IEnumerator RepairSteps()
    {
        yield return null;
        SinglePanelManger.Instance.RetransitionResourcesPanel.OrNull()?.EnableRefreshResources(false);
        if (StartTransition() is { } transfer)
        {
            while (!transfer.Result.IsCompleted)
            {
                ShowProgress(transfer.Package.Progress);
                yield return null;
            }
            ShowProgress(transfer.Package.Progress);
            if (!End(transfer.Result))
            {
                // A player who declines another attempt continues with the game as it is.
                Ask(ExceptionRepairAssetTip, ConfirmFix, AfterTry, PlatformToGame.restarAPP, () =>
                {
                    ResetRepair();
                    PlatformToGame.restarAPP();
                }, mustBeAnswered: true);
                yield break;
            }
        }
        ResetRepair();
        Ask(RepairDone, "SURE", "", PlatformToGame.restarAPP, mustBeAnswered: true);
    }

    private static void ShowProgress(float progress)
    {
        m_setProgressInfo?.Invoke(progress);
        m_setUpdateInfo?.Invoke(Text(RepairProgress).Replace("{0}", $"{(int)(progress * 100f)}"));
    }

    // Null without a package: the assets are then plain files beside the program.
    private static (PackageTransfer Package, Task<bool> Result)? StartTransition()
    {
        var path = GameLocalVersion.Instance.ISOBBPack ? PlatformToGame.GetObbFilePath() : PathUtils.DATA_PATH;
        if (!File.Exists(path)) return null;
        var manager = ResourcesManager.sharedInstance;
        var transitionStream = new Package(path);
        var transfer = new PackageTransfer(transitionStream, PathUtils.STREAMINGASSETS_PATH)
        {
            KeepsExisting = true,
            ShouldCopy = name => !name.EndsWith(AssetsUtils.m_extBundle, StringComparison.Ordinal)
                || m_transitionAssets.Count == 0 || m_transitionAssets.ContainsKey(name),
            IsDecompressed = name => m_transitionAssets.GetValueOrDefault(name)?.m_bundleMode == BundleLoadMode.Decompressed,
            HasSpaceFor = manager.IsHasEnoughFreeDiskSize,
            Copied = (relative, target, size) =>
            {
                manager.UpdateFreeDiskSize(size);
                if (m_transitionAssets.TryGetValue(relative, out var entry)) s_copied.Enqueue((entry, target));
            },
        };
        return (transfer, Task.Run(() =>
        {
            using (transitionStream)
                return transfer.Run(m_processorCount);
        }));
    }

    private static bool End(Task<bool> transfer)
    {
        m_transitionAssets.Clear();
        if (transfer.Exception is { } failure) Log.Exception(failure);
        var isDone = transfer.IsCompletedSuccessfully && transfer.Result;
        if (isDone) SetTransitionDone();
        return isDone;
    }

    private static void UpdateCatalogue()
    {
        while (s_copied.TryDequeue(out var copied))
            (copied.Entry.m_assetsPath, copied.Entry.m_curBundleMode) = (copied.Path, copied.Entry.m_bundleMode);
    }
}

/// <param name="progress">From 0 to 1.</param>
public delegate void SetProgressTip(float progress);

/// <param name="tip">The text shown with the progress.</param>
public delegate void SetUpdateTip(string tip);
