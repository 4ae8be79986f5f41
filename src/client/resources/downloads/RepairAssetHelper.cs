using System.Collections;
using System.Collections.Concurrent;
using Common;

namespace Mirad;

/// <summary>Moves the packaged files into the data folder while the game runs, and does it again when the player has them repaired.</summary>
public static class RepairAssetHelper
{
    /// <summary>Below this, nothing is moved: the game reads the package then.</summary>
    private const double DefaultMinDiskSizeTrans = 943_718_400;

    private const int RepairOfferedPoint = 9000, RepairAcceptedPoint = 9001;

    // Bundles that are read out of the package, by their path below its assets.
    private static readonly Dictionary<string, FileClasses> m_transitionAssets = [];

    // Copied on other threads, but the catalogue belongs to the main one.
    private static readonly ConcurrentQueue<(FileClasses Entry, string Path)> s_arrived = new();

    private static int m_processorCount = 1;
    private static Action<float>? m_setProgressInfo;
    private static Action<string>? m_setUpdateInfo;
    private static bool m_useRepair;
    private static bool m_hasTransition;
    private static bool s_isOffered;

    /// <summary>Whether all packaged files lie in the data folder, so that nobody has to look into the package.</summary>
    public static bool HasTransitionDone => File.Exists(TransitionFlag);

    /// <summary>Whether the player has asked for a repair that has not happened yet.</summary>
    public static bool IsRepairAsked => File.Exists(RepairFlag);

    private static string RepairFlag => PathUtils.WriteablePath + "Repair.txt";

    private static string TransitionFlag => PathUtils.STREAMINGASSETS_PATH + "/HasTransition.txt";

    /// <summary>Reads what the last run left to do. The interface is there by now.</summary>
    public static void Init()
    {
        m_useRepair = IsRepairAsked;
        m_hasTransition = HasTransitionDone;
        ResourcesManager.sharedInstance.RefreshFreeDiskSize();
        if (s_isOffered)
            ShowFixAssetsMessage(true);
    }

    /// <summary>Whether this start only repairs.</summary>
    public static bool UseRepair() => m_useRepair;

    /// <summary>Has the next start repair the files.</summary>
    public static void SetRepair() => FileUtils.SaveByteFile(RepairFlag, []);

    public static void ResetRepair() => File.Delete(RepairFlag);

    public static void SetTransitionDone() => FileUtils.SaveByteFile(TransitionFlag, []);

    /// <summary>For a new package, of which nothing has been moved yet.</summary>
    public static void ResetTransitionDone()
    {
        if (HasTransitionDone)
            File.Delete(TransitionFlag);
    }

    /// <summary>Prepares a transfer.</summary>
    /// <param name="appInstallPath">Where the assets of the package lie.</param>
    /// <param name="resClasses">The catalogue, which learns where its bundles are now.</param>
    public static void Set(int processorCount, string appInstallPath, IReadOnlyDictionary<uint, FileClasses>? resClasses, Action<float>? progressTip,
        Action<string>? updateTip)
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
        if (s_isOffered)
            return;
        Ask(useExceptionTip ? "BranchAuto1406" : "BranchAuto1407", "BranchAuto1410", "BranchAuto1409", () => SecondConfirmFixAssets(useExceptionTip));
        if (useExceptionTip)
            WebTools.sendPointer(RepairOfferedPoint, 0, "ExceptionFixAssetsTip");
    }

    private static void SecondConfirmFixAssets(bool useExceptionTip) => Ask("BranchAuto1411", "CANCEL", "BranchAuto1412", () =>
    {
        GameLocalVersion.Instance.SetRepairResources();
        KivoUtils.WaitDo(PlatformToGame.restarAPP, 1f);
        if (useExceptionTip)
            WebTools.sendPointer(RepairAcceptedPoint, 0, "ExceptionFixAssets");
    });

    private static void Ask(string message, string no, string yes, Action accepted)
    {
        if (SinglePanelManger.Instance.messageBoxPanel.OrNull() is not { } box)
            return;
        box.Close();
        box.Open(Text(message), Text(no), Text(yes), null, accepted, true);
    }

    private static string Text(string key) => TextManager.Instance.GetStringByName(key);

    private static IEnumerator TransferSteps()
    {
        yield return null;
        var manager = ResourcesManager.sharedInstance;
        if (manager.LoadMode == GameLoadMode.DOWNLOAD)
            yield return Root.coro!.StartTask(DownloadSteps());
        if (m_hasTransition || manager.DiskFreeSpace <= DefaultMinDiskSizeTrans || Start() is not { } transfer)
            yield break;
        while (!transfer.Result.IsCompleted)
        {
            yield return Root.defaultWaitForOneSeconds;
            NoteArrivals();
        }
        NoteArrivals();
        manager.HandleTransitionAssetsSize(false);
        if (transfer.Result is { IsCompletedSuccessfully: true, Result: true })
            SetTransitionDone();
    }

    private static IEnumerator DownloadSteps()
    {
        var downloads = DownloadResManager.Instance;
        downloads.StartCompareAssets(true);
        while (downloads.GetCompareProgress() < 1)
            yield return null;
        DownLoadAssetHelper.Init();
        downloads.InitialBackDownload(DownLoadAssetHelper.DefaultDownloadCallBackFunction);
    }

    private static IEnumerator RepairSteps()
    {
        yield return null;
        SinglePanelManger.Instance.RetransitionResourcesPanel.OrNull()?.EnableRefreshResources(false);
        if (Start() is { } transfer)
        {
            while (!transfer.Result.IsCompleted)
            {
                ShowProgress(transfer.Package.Progress);
                yield return null;
            }
            ShowProgress(transfer.Package.Progress);
            if (transfer.Result is { IsCompletedSuccessfully: true, Result: true })
                SetTransitionDone();
        }
        ResetRepair();
        SinglePanelManger.Instance.messageBoxPanel.OrNull()?.Close();
        SinglePanelManger.Instance.messageBoxPanel.OrNull()?.Open(Text("BranchAuto1414"), Text("SURE"), "", PlatformToGame.restarAPP, null, false);
    }

    private static void ShowProgress(float progress)
    {
        m_setProgressInfo?.Invoke(progress);
        m_setUpdateInfo?.Invoke(Text("BranchAuto1413").Replace("{0}", $"{(int)(progress * 100f)}"));
    }

    // Null without a package: the assets then lie beside the program as plain files.
    private static (PackageTransfer Package, Task<bool> Result)? Start()
    {
        var path = GameLocalVersion.Instance.ISOBBPack ? PlatformToGame.GetObbFilePath() : PathUtils.DATA_PATH;
        if (!File.Exists(path))
            return null;
        var manager = ResourcesManager.sharedInstance;
        var package = new Package(path);
        var transfer = new PackageTransfer(package, PathUtils.STREAMINGASSETS_PATH)
        {
            KeepsExisting = true,
            IsWanted = name => !name.EndsWith(AssetsUtils.m_extBundle, StringComparison.Ordinal) || m_transitionAssets.Count == 0 || m_transitionAssets.ContainsKey(name),
            IsDecompressed = name => m_transitionAssets.GetValueOrDefault(name)?.m_bundleMode == BundleLoadMode.Decompressed,
            HasRoomFor = manager.IsHasEnoughFreeDiskSize,
            Copied = (relative, target, size) =>
            {
                manager.UpdateFreeDiskSize(size);
                if (m_transitionAssets.TryGetValue(relative, out var entry))
                    s_arrived.Enqueue((entry, target));
            },
        };
        return (transfer, Task.Run(() =>
        {
            using (package)
                return transfer.Run(m_processorCount);
        }));
    }

    private static void NoteArrivals()
    {
        while (s_arrived.TryDequeue(out var arrived))
            (arrived.Entry.m_assetsPath, arrived.Entry.m_curBundleMode) = (arrived.Path, arrived.Entry.m_bundleMode);
    }
}
