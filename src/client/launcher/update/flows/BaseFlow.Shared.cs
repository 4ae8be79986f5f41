using Common;
using Launcher;
using Mirad;
using Tamsik.Update.Delegate;
using Tamsik.Update.Log;
using Tamsik.Update.Xml;

namespace Tamsik.Update.Flow;

// The state that all flows share. The main thread sets it before the first run.
public abstract partial class BaseFlow
{
    protected const string _hasCopyTag = "true";

    private const string _forceMD5CheckFlag = VersionFileNames.CheckMarker;

    private static string _modifyTipText = "";
    private static bool _enableProgressBar;
    private static bool _enablePause = true;
    private static DownloadNoticeCall? _callDownloadNotice;
    private static ActionCall? _perFlowActionCall;

    /// <summary>The version file in use: the stored one, or the package's.</summary>
    protected static string _localXmlPath { get; private set; } = "";

    protected static string _inAppLocalXmlPath { get; private set; } = "";
    protected static string _storedLocalXmlPath { get; private set; } = "";
    protected static string _inAppClientVersion { get; private set; } = "";
    protected static string _inAppBaseVersion { get; private set; } = "";
    protected static string _storeDir { get; private set; } = "";
    protected static string _appDir { get; private set; } = "";
    protected static string _soFileDir { get; private set; } = "";

    /// <summary>The processor architecture, as in the names of the library folders.</summary>
    protected static string _cpuABI { get; private set; } = "";

    /// <summary>The path of the expansion package; empty if the game has none.</summary>
    protected static string _obbfilePath { get; private set; } = "";

    /// <summary>The list of installed files.</summary>
    protected static string _localFileMap => $"{_storeDir}/{VersionFileNames.Map}";

    protected static StagedUpdate Staged { get; private set; } = new("");

    public static void SetPath(string storedLocalXmlPath, string inAppLocalXmlPath, string storedPath, string appPath, string soPath, string cpuABI,
        string obbFilePath)
    {
        (_localXmlPath, _storedLocalXmlPath, _inAppLocalXmlPath) = (storedLocalXmlPath, storedLocalXmlPath, inAppLocalXmlPath);
        (_storeDir, _appDir, _soFileDir, _cpuABI, _obbfilePath) = (storedPath, appPath, soPath, cpuABI, obbFilePath);
        Staged = new(storedPath);
    }

    public static void CreateDir(string dirPath) => Directory.CreateDirectory(dirPath);

    public static void SetInAppVer(string inAppClientVer, string inAppBaseVer) =>
        (_inAppClientVersion, _inAppBaseVersion) = (inAppClientVer, inAppBaseVer);

    public static void ChangeLocalXmlPath(bool storedPath) => _localXmlPath = storedPath ? _storedLocalXmlPath : _inAppLocalXmlPath;

    /// <summary>If false, downloads start without asking.</summary>
    public static void SetEnablePause(bool enable) => _enablePause = enable;

    public static void SetDownloadNoticeCallback(DownloadNoticeCall? func) => _callDownloadNotice = func;

    public static void SetPerFlowActionCallback(ActionCall? func) => _perFlowActionCall = func;

    public static string GetStorePath() => _storeDir;

    /// <summary>True if the package was unpacked completely.</summary>
    public static bool HasTransedResource() =>
        ReadVersion(_storedLocalXmlPath)?.HasCopy.Equals(_hasCopyTag, StringComparison.OrdinalIgnoreCase) == true;

    public static bool IsForceMD5Check() => File.Exists($"{_storeDir}/{_forceMD5CheckFlag}");

    public static void EnableForceMD5Check(bool enable)
    {
        if (enable)
            FileUtils.SaveByteFile($"{_storeDir}/{_forceMD5CheckFlag}", []);
        else
            File.Delete($"{_storeDir}/{_forceMD5CheckFlag}");
    }

    /// <summary>Unpacks a packed file and returns its new name. Empty if it is no packed file, damaged or too long.</summary>
    public static string UnzipFile(string infile, string? outfilePath = null, long maxBytes = PackedFile.MaxContentSize)
    {
        try
        {
            return PackedFile.UnzipFile(infile, outfilePath, maxBytes);
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            UpdateLog.Caught(infile, e);
            return "";
        }
    }

    /// <summary>Null if the file is missing or invalid.</summary>
    protected static LocalVersionXml? ReadVersion(string path) =>
        new LocalVersionXml() is var version && FileUtils.Exist(path) && version.parseLocalVersionXml(path) > 0 ? version : null;

    protected static void ShowTip(string tip, bool showProgress = true) => (_modifyTipText, _enableProgressBar) = (tip, showProgress);

    /// <summary>Reports a step's result to the operator and returns its code.</summary>
    protected static int Report(LauncherPoint point, int ret, string text = "")
    {
        PlatformToolPlugin.sendPointer(point, ret, text);
        return ret;
    }
}
