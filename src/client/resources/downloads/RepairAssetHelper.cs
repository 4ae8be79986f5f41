using Common;

namespace Mirad;

/// <summary>Moves the packaged files into the data folder, and repairs them when some are broken.</summary>
public static class RepairAssetHelper
{
    private static string defaultRepirFlagFilePath => PathUtils.WriteablePath + "Repair.txt";
    private static string defaultTransitoinFlagFilePath => PathUtils.STREAMINGASSETS_PATH + "/HasTransition.txt";

    private static bool m_useRepair;

    /// <summary>Whether all packaged files lie in the data folder, so that nobody has to look into the package.</summary>
    public static bool HasTransitionDone => File.Exists(defaultTransitoinFlagFilePath);

    /// <summary>Reads what the last run left to do.</summary>
    public static void Init()
    {
        m_useRepair = File.Exists(defaultRepirFlagFilePath);
        ResourcesManager.sharedInstance.RefreshFreeDiskSize();
    }

    /// <summary>Whether this start only repairs.</summary>
    public static bool UseRepair() => m_useRepair;

    /// <summary>Has the next start repair the files.</summary>
    public static void SetRepair() => FileUtils.SaveByteFile(defaultRepirFlagFilePath, []);

    public static void ResetRepair() => File.Delete(defaultRepirFlagFilePath);

    public static void SetTransitionDone() => FileUtils.SaveByteFile(defaultTransitoinFlagFilePath, []);

    /// <summary>Prepares a transfer.</summary>
    public static void Set(int processorCount, string appInstallPath, IReadOnlyDictionary<uint, FileClasses>? resClasses, Action<float>? progressTip,
        Action<string>? updateTip) => Unbuilt.Report();

    public static void BeginRepairClient() => Unbuilt.Report();

    public static void BeginTransitionAndDownloadAssets() => Unbuilt.Report();

    /// <summary>Offers the player to repair the game's files. Returns at once.</summary>
    /// <param name="useExceptionTip">Because a file could not be read.</param>
    public static void ShowFixAssetsMessage(bool useExceptionTip) => Unbuilt.Report();
}
