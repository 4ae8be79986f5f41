using System.Globalization;
using Mirad;
using Tamsik.Update.Log;
using Tamsik.Update.Xml;

namespace Tamsik.Update.Flow;

/// <summary>
/// A step of the update. It runs on the update's thread and takes over what the step before it found; the screen reads its progress meanwhile.
/// </summary>
public abstract partial class BaseFlow
{
    /// <summary>Disk space for each byte to download: the packed and the unpacked file exist side by side for a while.</summary>
    protected const double RoomForEachByte = 2.5;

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

    /// <summary>The part of the content server's word that is meant for this player.</summary>
    public DataModel? CurrentRemoteData { get; protected set; }

    /// <summary>Where a new program was saved.</summary>
    public string ApkStorePath { get; protected set; } = "";

    /// <summary>All files that change.</summary>
    public List<MapFileData>? UpdateList { get; protected set; }

    /// <summary>Those of them that still have to be fetched.</summary>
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
        if (oldFlow is not null) TakeOver(oldFlow);
        _perFlowActionCall?.Invoke(null);
    }

    /// <summary>Gives one of <see cref="CodeDefine"/>. After a flow that leaves nothing to do, it only passes that flow's code on.</summary>
    public virtual int Work() => CheckLastFlowResult() ? DoWork() : LastFlowResult;

    public virtual void OnLeave(int ret) => CurrentFlowResult = ret;

    /// <summary>How much there is to do, and how much is done.</summary>
    public virtual void GetCurDownInfo(out string url, out long total, out long downloaded) => (url, total, downloaded) = ("", 0, 0);

    /// <summary>What the screen says about the flow; empty for its usual text.</summary>
    public virtual void GetCurFlowTip(out string tip, out bool showProgress) => (tip, showProgress) = (_modifyTipText, _enableProgressBar);

    /// <summary>Lets go of what the flow has found.</summary>
    public virtual void Uninitialize() => (LocalXml, RemoteXml, CurrentRemoteData, UpdateList, RepairList) = (null, null, null, null, null);

    /// <summary>From any thread.</summary>
    public virtual void Abort()
    {
        _isAborted = true;
        Resume(false);
    }

    /// <summary>Waits for the player's consent to a download of so many bytes. False also when the update is aborted.</summary>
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

    /// <summary>Whether the flow before this one has left anything to do.</summary>
    public bool CheckLastFlowResult()
    {
        if (LastFlowResult is > 0 and not (CodeDefine.RET_SKIP_BY_CANCEL or CodeDefine.RET_SKIP_BY_RESVERSION_EQUAL))
            return true;
        UpdateLog.DEBUG_LOG("Skip flow: " + FlowName());
        return false;
    }

    /// <summary>In bytes; 0 when the server does not tell.</summary>
    protected static long ParseSize(string text) => long.TryParse(text, CultureInfo.InvariantCulture, out var size) ? Math.Max(0, size) : 0;

    protected abstract int DoWork();

    /// <summary>Whether a file of the update is taken only with its signature.</summary>
    protected bool NeedsSignature(MapFileData file) => !CodeSignature.IsSignature(file.ReletePath) && (CodeSignature.IsLibrary(file.ReletePath)
        || CodeSignature.IsCode(file.ReletePath) && (RemoteXml?.IsTrusted != true || CodeSignature.HasKey));

    private void TakeOver(BaseFlow oldFlow)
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
