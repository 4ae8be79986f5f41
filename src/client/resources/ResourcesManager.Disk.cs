using Common;

namespace Mirad;

// An estimate of the free space, which downloads are tested against. Any thread.
public sealed partial class ResourcesManager
{
    /// <summary>This much always stays free.</summary>
    public const long MinDiskSizeInsufficient = 104_857_600;

    private readonly Lock _disk = new();
    private double m_diskFreeSpace = double.MaxValue;
    private double m_hasTransitionAssetsSize;
    private bool m_hasDisplayDiskSpace;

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
        m_hasDisplayDiskSpace = RepairAssetHelper.HasTransitionDone;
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
        FileUtils.SaveByteFile(TransitionSizeRecordFilePath, BitConverter.GetBytes(size));
    }

    /// <summary>Tells the player, once, when the transfer of the packaged files needs more room than there is.</summary>
    public void CheckDiskInsufficientTip(bool forceTip)
    {
        if (m_hasDisplayDiskSpace || LoadMode != GameLoadMode.BUNDLELOAD || DiskFreeSpace > MinDiskSizeInsufficient)
            return;
        m_hasDisplayDiskSpace = true;
        ShowDiskInsufficientTip(2f);
    }

    /// <param name="delay">In seconds.</param>
    public void ShowDiskInsufficientTip(float delay) => Root.PostCall(() =>
    {
        var needed = Math.Max(0.1, (PackagedSize() - m_hasTransitionAssetsSize) / (1 << 30));
        SinglePanelManger.Instance.messageBoxPanel.OrNull()?.Open(StringUtils.SafeFormat(Text("DiskSpaceTip"), needed), Text("ContinueGame"), Text("QuitClear"),
            null, App.Quit, true);

        static string Text(string key) => TextManager.Instance.GetStringByName(key);
    }, delay);

    // With a tenth more for what unpacking needs, and less what has to fit in any case.
    private static double PackagedSize()
    {
        var path = ResourcesUtils.GetAssetRealPath("File.bin");
        if (!FileUtils.Exist(path) || FileUtils.OpenFile(path, out _) is not { Length: >= 4 * sizeof(long) } sizes)
            return 0;
        return BitConverter.ToInt64(sizes, sizeof(long)) * 1.1 - BitConverter.ToInt64(sizes, 3 * sizeof(long));
    }
}
