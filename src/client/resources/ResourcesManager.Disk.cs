/*
 * Keeps a running estimate of the free disk space and of the bytes already transferred, and warns
 * the player when space runs low. RefreshFreeDiskSize sets both numbers from the system and a
 * record file, UpdateFreeDiskSize shifts them by each saved file, and HandleTransitionAssetsSize
 * writes the transferred total back for a later refresh to read. One lock guards both numbers.
 */
using Common;

namespace Mirad;

// An estimate of the free disk space, checked before downloads. Thread-safe.
public sealed partial class ResourcesManager
{
    /// <summary>The space that always stays free.</summary>
    public const long MinDiskSizeInsufficient = 104_857_600;

    private readonly Lock _disk = new();
    /// <summary>
    /// Until the first refresh, this maximum lets every size check pass.
    /// </summary>
    private double m_diskFreeSpace = double.MaxValue;
    private double m_hasTransitionAssetsSize;
    /// <summary>
    /// A refresh overwrites this, so the tip can appear again as long as the transition isn't done.
    /// </summary>
    private bool m_hasDisplayDiskSpace;
    private Question? _spaceWarning;

    public static string TransitionSizeRecordFilePath => ResourcesUtils.InDataFolder("HasTransitionSize.txt");

    /// <summary>In bytes.</summary>
    public double DiskFreeSpace
    {
        get
        {
            lock (_disk)
                return m_diskFreeSpace;
        }
        set
        {
            lock (_disk)
                m_diskFreeSpace = value;
        }
    }

    /// <summary>Queries the system again. If it doesn't know, the disk counts as having enough space.</summary>
    public void RefreshFreeDiskSize()
    {
        var (free, transferred) = (double.MaxValue, 0.0);
        try
        {
            free = PlatformToGame.GetFreeDiskspaceMByte() * (1 << 20);
            if (File.Exists(TransitionSizeRecordFilePath))
                transferred = BitConverter.ToInt64(File.ReadAllBytes(TransitionSizeRecordFilePath));
        }
        catch (Exception e)
        {
            // Reading the record can fail after the query succeeded; that result is then dropped
            // too, and the transferred size stays 0.
            free = double.MaxValue;
            Log.Exception(e);
        }
        m_hasDisplayDiskSpace = RepairAssetHelper.HasTransitionDone;
        lock (_disk)
            (m_diskFreeSpace, m_hasTransitionAssetsSize) = (free, transferred);
    }

    /// <summary>
    /// The reserve itself must be exceeded: with 204,857,600 bytes free, a file of 100,000,000
    /// leaves exactly the minimum and is refused.
    /// </summary>
    public bool IsHasEnoughFreeDiskSize(long size) => DiskFreeSpace - size > MinDiskSizeInsufficient;

    /// <summary>Called after each saved file.</summary>
    public void UpdateFreeDiskSize(long size)
    {
        lock (_disk)
        {
            m_diskFreeSpace -= size;
            m_hasTransitionAssetsSize += size;
        }
    }

    /// <summary>Stores for the next run how much has been transferred.</summary>
    public void HandleTransitionAssetsSize(bool flag)
    {
        long size;
        // Only the copy is made under the lock, so that other threads don't wait for the file to
        // be written.
        lock (_disk)
            size = (long)m_hasTransitionAssetsSize;
        FileUtils.SaveByteFile(TransitionSizeRecordFilePath, BitConverter.GetBytes(size));
    }

    public bool IsShouldDisplayInsufficientTip() =>
        LoadMode == GameLoadMode.BUNDLELOAD && DiskFreeSpace <= MinDiskSizeInsufficient && GameSceneManager.Instance.localPlayer != null;

    /// <summary>Informs the player, once, if there is too little disk space to copy the packaged files.</summary>
    public void CheckDiskInsufficientTip(bool forceTip)
    {
        if (m_hasDisplayDiskSpace || !IsShouldDisplayInsufficientTip()) return;
        m_hasDisplayDiskSpace = true;
        ShowDiskInsufficientTip(2f);
    }

    /// <param name="delay">In seconds.</param>
    public void ShowDiskInsufficientTip(float delay)
    {
        if (delay > 0)
            Root.PostCall(ShowDiskInsufficientTip, delay);
        else
            ShowDiskInsufficientTip();
    }

    private void ShowDiskInsufficientTip()
    {
        const double Gigabyte = 1 << 30, MinNeeded = 0.1;
        // Direct calls bypass the once-only flag, so a question that is still pending is what
        // prevents a second one.
        if (_spaceWarning is { IsPending: true }) return;
        var (total, minimum) = PackageContents.ReadSizes(ResourcesUtils.GetAssetRealPath(PackageContents.SizesFile));
        double needed;
        // The unpacked total less what is already transferred and the minimum, in units of 2^30
        // bytes: 3 less 1 less 0.5 shows 1.5, and anything below 0.1, even a negative rest, shows
        // 0.1.
        lock (_disk)
            needed = Math.Max(MinNeeded, (total * PackageContents.UnpackingFactor - m_hasTransitionAssetsSize - minimum) / Gigabyte);
        _spaceWarning = SinglePanelManger.Instance.messageBoxPanel.OrNull()?.Open(
            LuaCallCS.String1("DiskSpaceTip", needed), LuaCallCS.String0("QuitClear"), LuaCallCS.String0("ContinueGame"),
            () => Launcher.PlatformToolPlugin.jumpToClearStorege(false), null, false);
    }
}
