using System.Globalization;
using Mirad;
using Tamsik.Update.Log;
using Tamsik.Update.Xml;

namespace Tamsik.Update.Flow;

/// <summary>
/// A step of the update. It runs on the update thread and takes over the previous step's results; the screen polls its progress.
/// </summary>
public abstract partial class BaseFlow
{
    /// <summary>Disk space for each byte to download: the packed and the unpacked file exist side by side for a while.</summary>
    protected const double DiskSpaceFactor = 2.5;

    private readonly object _answer = new();
    private bool _pause;
    private volatile bool _isAborted;

    protected BaseFlow() => Inititalize();

    /// <summary>The player's answer to the last question.</summary>
    public bool ConfirmAfterPause { get; private set; }

    public int CurrentFlowResult { get; private set; }

    /// <summary>The result of the previous flow.</summary>
    public int LastFlowResult { get; protected set; } = CodeDefine.RET_SUCCESS;

    /// <summary>Progress is counted in bytes that arrive, not in files.</summary>
    public bool UseDownload { get; protected set; }

    public LocalVersionXml? LocalXml { get; protected set; }

    public ResourceVersionXml? RemoteXml { get; protected set; }

    /// <summary>The section of the version file that applies to this player: the normal or the test one.</summary>
    public DataModel? CurrentRemoteData { get; protected set; }

    /// <summary>The path of the downloaded program.</summary>
    public string ApkStorePath { get; protected set; } = "";

    /// <summary>All files that the update changes.</summary>
    public List<MapFileData>? UpdateList { get; protected set; }

    /// <summary>Those of them that still have to be downloaded.</summary>
    public List<MapFileData>? RepairList { get; protected set; }

    public string LocalBaseResVersion { get; protected set; } = "";

    protected bool IsAborted => _isAborted;

    /// <summary>Returns 0 when the text is not a number.</summary>
    public static int ParseInt(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    public virtual void Inititalize() => UseDownload = false;

    /// <param name="oldFlow">Null for the first flow of a run.</param>
    public virtual void OnEnter(BaseFlow? oldFlow)
    {
        _isAborted = false;
        ShowTip("", false);
        if (oldFlow is not null) TakeResultsOf(oldFlow);
        _perFlowActionCall?.Invoke(null);
    }

    /// <summary>Returns one of <see cref="CodeDefine"/>. If the previous flow left nothing to do, returns its code.</summary>
    public virtual int Work() => CheckLastFlowResult() ? DoWork() : LastFlowResult;

    public virtual void OnLeave(int ret) => CurrentFlowResult = ret;

    /// <summary>The total and the finished amount of work.</summary>
    public virtual void GetCurDownInfo(out string url, out long total, out long downloaded) => (url, total, downloaded) = ("", 0, 0);

    /// <summary>The text that the screen shows for the flow; empty for the default.</summary>
    public virtual void GetCurFlowTip(out string tip, out bool showProgress) => (tip, showProgress) = (_modifyTipText, _enableProgressBar);

    /// <summary>Releases the flow's results.</summary>
    public virtual void Uninitialize() => (LocalXml, RemoteXml, CurrentRemoteData, UpdateList, RepairList) = (null, null, null, null, null);

    /// <summary>Thread-safe.</summary>
    public virtual void Abort()
    {
        _isAborted = true;
        Resume(false);
    }

    /// <summary>Waits for the player's consent to a download of this many bytes. False also when the update is aborted.</summary>
    public virtual bool Pause(long size)
    {
        if (!_enablePause || _callDownloadNotice is not { } ask) return true;
        lock (_answer)
            (ConfirmAfterPause, _pause) = (false, !_isAborted);
        UpdateLog.DEBUG_LOG("有下载，等待用户确认"); // "Waiting for the player to confirm the download"
        ask(size);
        lock (_answer)
        {
            while (_pause) Monitor.Wait(_answer);
            return ConfirmAfterPause;
        }
    }

    /// <summary>The player's answer to a download.</summary>
    public virtual void Resume(bool continueFlow)
    {
        lock (_answer)
        {
            (ConfirmAfterPause, _pause) = (continueFlow, false);
            Monitor.PulseAll(_answer);
        }
    }

    /// <summary>A value that is reported with a failure, such as the missing disk space in bytes.</summary>
    public virtual double GetValue() => 0;

    public virtual object? GetObject() => null;

    public abstract FlowEnum GetFlowType();

    public string FlowName() => GetType().Name;

    /// <summary>True if the previous flow left anything to do.</summary>
    public bool CheckLastFlowResult()
    {
        if (LastFlowResult is > 0 and not (CodeDefine.RET_SKIP_BY_CANCEL or CodeDefine.RET_SKIP_BY_RESVERSION_EQUAL))
            return true;
        UpdateLog.DEBUG_LOG("Skip flow: " + FlowName());
        return false;
    }

    /// <summary>In bytes; 0 if the server doesn't state it.</summary>
    protected static long ParseSize(string text) => long.TryParse(text, CultureInfo.InvariantCulture, out var size) ? Math.Max(0, size) : 0;

    protected abstract int DoWork();

    /// <summary>True if the file is only accepted with a valid signature.</summary>
    protected bool NeedsSignature(MapFileData file) => !CodeSignature.IsSignature(file.ReletePath) && (CodeSignature.IsLibrary(file.ReletePath)
        || CodeSignature.IsCode(file.ReletePath) && (RemoteXml?.IsTrusted != true || CodeSignature.HasKey));

    private void TakeResultsOf(BaseFlow oldFlow)
    {
        LocalXml = oldFlow.LocalXml ?? LocalXml;
        RemoteXml = oldFlow.RemoteXml ?? RemoteXml;
        CurrentRemoteData = oldFlow.CurrentRemoteData ?? CurrentRemoteData;
        RepairList = oldFlow.RepairList ?? RepairList;
        UpdateList = oldFlow.UpdateList ?? UpdateList;
        if (oldFlow.LocalBaseResVersion.Length > 0) LocalBaseResVersion = oldFlow.LocalBaseResVersion;
        LastFlowResult = oldFlow.CurrentFlowResult;
    }
}
