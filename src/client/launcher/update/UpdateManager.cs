using Launcher;
using Mirad;
using Tamsik.Update.Delegate;
using Tamsik.Update.Enum;
using Tamsik.Update.Flow;
using Tamsik.Update.Log;
using Tamsik.Update.Platform;

namespace Tamsik.Update.Manager;

/// <summary>Runs the flows of an update, one after the other on its own thread. This file holds the set-up.</summary>
public sealed partial class UpdateManager : Singleton<UpdateManager>
{
    private static MyRuntimePlatform _runtimePlatform = MyRuntimePlatform.StandaloneEditor;

    private BaseFlow[] _flowList = [];
    private PlatformType _platformType;
    private bool _initialized;

    /// <summary>The data folder, where all files are installed.</summary>
    public string StorePath { get; private set; } = "";

    public string SceneConfigPath { get; private set; } = "";

    /// <summary>Creates the flows. Later calls do nothing.</summary>
    /// <param name="appPath">The folder of the packaged resources, or the expansion package.</param>
    /// <param name="soPath">The folder of the program's native libraries.</param>
    /// <param name="cpuABI">The processor architecture, as in the names of the library folders.</param>
    public void Initialize(string storedLocalXmlPath, string inAppLocalXmlPath, string appPath, string storePath, string soPath, string cpuABI,
        PlatformType platformType)
    {
        if (_initialized)
        {
            UpdateLog.WARN_LOG("_initialized: " + _initialized);
            return;
        }
        UpdateLog.DEBUG_LOG($"Update Initialize: storedLocalXmlPath = {storedLocalXmlPath}\n inAppLocalXmlPath ={inAppLocalXmlPath}\n"
            + $" appPath={appPath}\n storePath={storePath}\n platformType={platformType}");
        (StorePath, _platformType) = (storePath, platformType);
        var hasExpansion = LocalVersion.Instance.IsObbPack;
        BaseFlow[] expansion = hasExpansion ? [new Flow0_4RemoteXml(), new Flow0_5DownLoadObb()] : [];
        _flowList =
        [
            .. expansion, new Flow1TransResource(), new Flow2LocalXml(), new Flow3RemoteXml(), new Flow4DownloadClient(),
            new Flow7ExDownloadMapFile(),
            new Flow8ExCheckResource(), new Flow9RepairResource(), new Flow10DecompresseBundle(), new FlowFinish(),
        ];
        _initialized = true;
        BaseFlow.SetPath(storedLocalXmlPath, inAppLocalXmlPath, storePath, appPath, soPath, cpuABI, hasExpansion
            ? PlatformToolPlugin.GetObbFilePath() : "");
    }

    /// <summary>Resets to the state before <see cref="Initialize(string, string, string, string, string, string, PlatformType)"/>.</summary>
    public void Unitialize()
    {
        EndRun();
        foreach (var flow in _flowList) flow.Uninitialize();
        (_initialized, _flowList, CurrentFlow) = (false, [], null);
    }

    public override void Uninitialize() => Unitialize();

    public void RegisterLog(DefaultLog debugLog, WarnLog warnLog, ErrorLog errorLog) => UpdateLog.RegisterLogCallback(debugLog, warnLog, errorLog);

    /// <summary>The content server recognises test devices by it.</summary>
    public void SetImeiOrMacOrIdfa(string imeiOrMacOrIdfa)
    {
        UpdateLog.WARN_LOG("UpdateManager ---> SetImeiOrMacOrIdfa() ");
        foreach (var flow in _flowList.OfType<Flow3RemoteXml>()) flow.SetExternalData(imeiOrMacOrIdfa, "");
    }

    public void SetTransData(string inAppClientVersion, string inAppBaseVersion, string appPath, int processorCount)
    {
        UpdateLog.DEBUG_LOG($"SetTransData: inAppClientVersion = {inAppClientVersion} inAppBaseVersion = {inAppBaseVersion} appPath = {appPath}");
        if (FlowInstance<Flow1TransResource>() is not { } transfer) return;
        BaseFlow.SetInAppVer(inAppClientVersion, inAppBaseVersion);
        transfer.SetExternalData(appPath, _platformType, processorCount);
    }

    /// <summary>The addresses of the content server, starting with the one that the version file itself uses. Null if there are none.</summary>
    public void SetBackupCdn(string[]? backupCdnArray)
    {
        if (backupCdnArray is { Length: > 0 })
            RangedTransfer.UseServers(backupCdnArray);
        else
            RangedTransfer.BackupCdn = backupCdnArray;
    }

    public void SwitchBackupCdns() => RangedTransfer.SwitchBackupCdns();

    public void SetClientDownClientFunc(ClientDownloadFinishCallback onFinish, CustomDownClientFunc? customFunc)
    {
        if (FlowInstance<Flow4DownloadClient>() is not { } client) return;
        convertFuncClientDownloadFinishCallback(onFinish);
        client.SetExternalData(onClientDownloadFinishCallback, customFunc, _platformType == PlatformType.IOS);
    }

    public void SetDownloadNoticeFunc(DownloadNoticeCall func)
    {
        if (!_initialized) return;
        convertFuncDownloadNoticeCall(func);
        BaseFlow.SetDownloadNoticeCallback(onDownloadNoticeCall);
    }

    public void SetOnFlowBeginCallback(ActionCall callback)
    {
        if (!_initialized) return;
        convertActionCall(callback);
        BaseFlow.SetPerFlowActionCallback(onActionCall);
    }

    public void SetFinishCallback(FinishCallback func)
    {
        if (FlowInstance<FlowFinish>() is not { } finish) return;
        convertFuncFinishCallback(func);
        finish.SetExternalData(onFinishCallback);
    }

    public void SetSceneReferenceResConfigPath(string dir) => SceneConfigPath = dir;

    public void SetRuntimePlatform(MyRuntimePlatform value) => _runtimePlatform = value;

    public MyRuntimePlatform GetRuntimePlatform() => _runtimePlatform;

    public PlatformType GetPlatformType() => _platformType;

    /// <summary>The first flow of this type. Null before the flows are created.</summary>
    public T? FlowInstance<T>() where T : BaseFlow => _flowList.OfType<T>().FirstOrDefault();
}
