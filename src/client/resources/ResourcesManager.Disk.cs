
namespace Mirad;

// An estimate of the free space, which downloads are tested against. Any thread.
public sealed partial class ResourcesManager
{
    /// <summary>This much always stays free.</summary>
    public const long MinDiskSizeInsufficient = 104_857_600;

    private readonly Lock _disk = new();
    private double m_diskFreeSpace = double.MaxValue;
    private double m_hasTransitionAssetsSize;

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

    /// <summary>Asks the system again. When it cannot tell, there counts as being plenty.</summary>
    public void RefreshFreeDiskSize()
    {
        var (free, transferred) = (double.MaxValue, 0.0);
        try
        {
            free = new DriveInfo(Path.GetFullPath(AppPaths.PersistentData)).AvailableFreeSpace;
            if (File.Exists(TransitionSizeRecordFilePath))
                transferred = BitConverter.ToInt64(File.ReadAllBytes(TransitionSizeRecordFilePath));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Exception(e);
        }
        lock (_disk)
            (m_diskFreeSpace, m_hasTransitionAssetsSize) = (free, transferred);
    }

    public bool IsHasEnoughFreeDiskSize(long size) => DiskFreeSpace - size > MinDiskSizeInsufficient;

    /// <summary>After each file that was saved.</summary>
    public void UpdateFreeDiskSize(long size)
    {
        lock (_disk)
        {
            m_diskFreeSpace -= size;
            m_hasTransitionAssetsSize += size;
        }
    }

    /// <summary>Notes for the next run how much has been transferred.</summary>
    public void HandleTransitionAssetsSize(bool flag)
    {
        long size;
        lock (_disk)
            size = (long)m_hasTransitionAssetsSize;
        Common.FileUtils.SaveByteFile(TransitionSizeRecordFilePath, BitConverter.GetBytes(size));
    }

    /// <summary>Tells the player when the transfer of the packaged files still needs more room than there is.</summary>
    public void CheckDiskInsufficientTip(bool forceTip)
    {
        // Nothing is transferred while the game reads its packaged resources in place.
        if (LoadMode == GameLoadMode.BUNDLELOAD && !RepairAssetHelper.HasTransitionDone && DiskFreeSpace <= MinDiskSizeInsufficient)
            Unbuilt.Report();
    }
}
