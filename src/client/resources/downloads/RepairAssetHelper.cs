using System.Collections;
using System.Collections.Concurrent;
using Common;

namespace Mirad;

/// <summary>Moves the packaged files into the data folder while the game runs, and does it again when the player has them repaired.</summary>
public static class RepairAssetHelper
{
    /// <summary>With less free space than this, no files are copied, and the game reads them from the package.</summary>
    private const double DefaultMinDiskSizeTrans = 943_718_400;

    private const int RepairOfferedPoint = 9000, RepairAcceptedPoint = 9001;

    // Keys of texts.
    private const string ExceptionRepairAssetTip = "BranchAuto1406", RetransitionTip = "BranchAuto1407", ConfirmFix = "BranchAuto1409",
        AfterTry = "BranchAuto1410", ConfirmFixTip = "BranchAuto1411", Confirm = "BranchAuto1412", Cancel = "CANCEL",
        RepairProgress = "BranchAuto1413", RepairDone = "BranchAuto1414";

    // Bundles that are read out of the package, by their path below its assets.
    private static readonly Dictionary<string, FileClasses> m_transitionAssets = [];

    // Copied on other threads, but the catalogue belongs to the main one.
    private static readonly ConcurrentQueue<(FileClasses Entry, string Path)> s_arrived = new();

    private static int m_processorCount = 1;
    private static SetProgressTip? m_setProgressInfo;
    private static SetUpdateTip? m_setUpdateInfo;
    private static bool m_useRepair;
    private static bool m_hasTransition;
    private static bool s_isOffered;

    /// <summary>Whether all packaged files lie in the data folder, so that nobody has to look into the package.</summary>
    public static bool HasTransitionDone => File.Exists(defaultTransitoinFlagFilePath);

    /// <summary>Whether the player has asked for a repair that has not happened yet.</summary>
    public static bool IsRepairAsked => File.Exists(defaultRepirFlagFilePath);

    private static string defaultRepirFlagFilePath => PathUtils.WriteablePath + "Repair.txt";

    private static string defaultTransitoinFlagFilePath => PathUtils.STREAMINGASSETS_PATH + "/HasTransition.txt";

    /// <summary>Reads what the last run left to do. The interface is there by now.</summary>
    public static void Init()
    {
        m_useRepair = IsRepairAsked;
        m_hasTransition = HasTransitionDone;
        ResourcesManager.sharedInstance.RefreshFreeDiskSize();
        if (s_isOffered) ShowFixAssetsMessage(true);
    }

    /// <summary>Whether this start only repairs.</summary>
    public static bool UseRepair() => m_useRepair;

    /// <summary>Has the next start repair the files.</summary>
    public static void SetRepair() => FileUtils.SaveByteFile(defaultRepirFlagFilePath, []);

    public static void ResetRepair() => File.Delete(defaultRepirFlagFilePath);

    public static void SetTransitionDone() => FileUtils.SaveByteFile(defaultTransitoinFlagFilePath, []);

    /// <summary>For a new package, of which nothing has been moved yet.</summary>
    public static void ResetTransitionDone()
    {
        if (HasTransitionDone) File.Delete(defaultTransitoinFlagFilePath);
    }

    /// <summary>Prepares a transfer.</summary>
    /// <param name="appInstallPath">Where the assets of the package lie.</param>
    /// <param name="resClasses">The catalogue, which learns where its bundles are now.</param>
    public static void Set(int processorCount, string appInstallPath, IReadOnlyDictionary<uint, FileClasses>? resClasses, SetProgressTip? progressTip,
        SetUpdateTip? updateTip)
    {
        (m_processorCount, m_setProgressInfo, m_setUpdateInfo) = (processorCount, progressTip, updateTip);
        m_transitionAssets.Clear();
        foreach (var entry in resClasses?.Values ?? [])
            if (entry.m_curBundleMode == BundleLoadMode.CompressedFromApk && entry.m_assetsPath.StartsWith(appInstallPath, StringComparison.Ordinal))
                m_transitionAssets[entry.m_assetsPath[(appInstallPath.Length + 1)..]] = entry;
    }

    /// <summary>Begins the background download, and moves the packaged files unless that was done or there is too little room.</summary>
    public static void BeginTransitionAndDownloadAssets() => Root.coro!.StartTask(TransferSteps());

    /// <summary>Moves them with the player watching, and ends with the offer to start again.</summary>
    public static void BeginRepairClient() => Root.coro!.StartTask(RepairSteps());

    /// <summary>Offers the player to repair the game's files. Returns at once; before there is an interface, the offer waits for it.</summary>
    /// <param name="useExceptionTip">Because a file could not be read.</param>
    public static void ShowFixAssetsMessage(bool useExceptionTip)
    {
        s_isOffered = !SinglePanelManger.IsCreated;
        if (s_isOffered) return;
        Ask(useExceptionTip ? ExceptionRepairAssetTip : RetransitionTip, AfterTry, ConfirmFix, () => SecondConfirmFixAssets(useExceptionTip));
        if (useExceptionTip) WebTools.sendPointer(RepairOfferedPoint, 0, "ExceptionFixAssetsTip");
    }

    public static void SecondConfirmFixAssets(bool useExceptionTip) => Ask(ConfirmFixTip, Cancel, Confirm, () =>
    {
        GameLocalVersion.Instance.SetRepairResources();
        KivoUtils.WaitDo(PlatformToGame.restarAPP, 1f);
        if (useExceptionTip) WebTools.sendPointer(RepairAcceptedPoint, 0, "ExceptionFixAssets");
    });

    private static void Ask(string message, string no, string yes, Action accepted, Action? declined = null)
    {
        if (SinglePanelManger.Instance.messageBoxPanel.OrNull() is not { } box) return;
        box.Close();
        // Repairing is the second button, which stands where other questions have their OK.
        box.Open(Text(message), Text(no), Text(yes), declined, accepted, false);
    }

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
                Ask(ExceptionRepairAssetTip, AfterTry, ConfirmFix, PlatformToGame.restarAPP, () =>
                {
                    ResetRepair();
                    PlatformToGame.restarAPP();
                });
                yield break;
            }
        }
        ResetRepair();
        SinglePanelManger.Instance.messageBoxPanel.OrNull()?.Close();
        SinglePanelManger.Instance.messageBoxPanel.OrNull()?.Open(Text(RepairDone), Text("SURE"), "", PlatformToGame.restarAPP, null, false);
    }

    private static void ShowProgress(float progress)
    {
        m_setProgressInfo?.Invoke(progress);
        m_setUpdateInfo?.Invoke(Text(RepairProgress).Replace("{0}", $"{(int)(progress * 100f)}"));
    }

    // Null without a package: the assets then lie beside the program as plain files.
    private static (PackageTransfer Package, Task<bool> Result)? StartTransition()
    {
        var path = GameLocalVersion.Instance.ISOBBPack ? PlatformToGame.GetObbFilePath() : PathUtils.DATA_PATH;
        if (!File.Exists(path)) return null;
        var manager = ResourcesManager.sharedInstance;
        var transitionStream = new Package(path);
        var transfer = new PackageTransfer(transitionStream, PathUtils.STREAMINGASSETS_PATH)
        {
            KeepsExisting = true,
            IsWanted = name => !name.EndsWith(AssetsUtils.m_extBundle, StringComparison.Ordinal)
                || m_transitionAssets.Count == 0 || m_transitionAssets.ContainsKey(name),
            IsDecompressed = name => m_transitionAssets.GetValueOrDefault(name)?.m_bundleMode == BundleLoadMode.Decompressed,
            HasRoomFor = manager.IsHasEnoughFreeDiskSize,
            Copied = (relative, target, size) =>
            {
                manager.UpdateFreeDiskSize(size);
                if (m_transitionAssets.TryGetValue(relative, out var entry)) s_arrived.Enqueue((entry, target));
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
        while (s_arrived.TryDequeue(out var arrived))
            (arrived.Entry.m_assetsPath, arrived.Entry.m_curBundleMode) = (arrived.Path, arrived.Entry.m_bundleMode);
    }
}
