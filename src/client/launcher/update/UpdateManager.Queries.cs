using Tamsik.Update.Flow;
using Tamsik.Update.Log;

namespace Tamsik.Update.Manager;

// The values that the screen shows. Thread-safe; unknown values are empty or 0.
public sealed partial class UpdateManager
{
    private bool _showPreloadRes;
    private int _totalPreloadRes;
    private int _loadedRes;

    public void GetVersionInfo(out string appVer, out string resVer)
    {
        var installed = CurrentFlow?.LocalXml;
        (appVer, resVer) = (installed?.LocalAppVersion ?? "", installed?.PatchResVersion ?? "");
    }

    public string GetRemoteAppVersion() => CurrentFlow?.CurrentRemoteData?.AppVersion ?? "";

    public string GetRemoteResVersion() => CurrentFlow?.CurrentRemoteData?.ResVersion ?? "";

    public string GetClientUrl() => CurrentFlow?.CurrentRemoteData?.ClientUrl ?? "";

    public string GetApkPath() => CurrentFlow?.ApkStorePath ?? "";

    /// <param name="isDownloadProgress">True if the progress is counted in bytes, not in files.</param>
    public void GetDownloadInfo(out string url, out long total, out long progressValue, out bool isDownloadProgress)
    {
        var flow = CurrentFlow;
        (url, total, progressValue, isDownloadProgress) = ("", 0, 0, flow?.UseDownload ?? false);
        flow?.GetCurDownInfo(out url, out total, out progressValue);
    }

    public void GetFlowTip(out string tipText, out bool showProgress)
    {
        (tipText, showProgress) = ("", false);
        CurrentFlow?.GetCurFlowTip(out tipText, out showProgress);
    }

    public FlowEnum GetCurFlowType() => CurrentFlow?.GetFlowType() ?? default;

    public string GetLanguage() => FlowInstance<Flow2LocalXml>()?.LocalXml?.Developer ?? "";

    public bool HasTransedRes() => BaseFlow.HasTransedResource();

    /// <summary>Shows the progress of assets that are loaded before the game starts.</summary>
    /// <param name="total">0 while they are being counted.</param>
    public void SetPreloadTotal(int total)
    {
        UpdateLog.WARN_LOG("start preload+++++++++++++");
        (_showPreloadRes, _totalPreloadRes) = (true, total);
    }

    public void SetPreloadedCount(int loaded) => _loadedRes = loaded;

    public bool ShowPreloadPregress() => _showPreloadRes;

    public int GetPreloadTotal() => _totalPreloadRes;

    public int GetPreloadedCount() => _loadedRes;
}
