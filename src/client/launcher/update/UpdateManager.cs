using System.Collections.Concurrent;
using Common;
using Launcher;
using Mirad;
using Tamsik.Update.Flow;
using CodeDefine = Tamsik.Update.Flow.CodeDefine;

namespace Tamsik.Update.Manager;

/// <summary>
/// Runs the flows of an update on a thread of its own. What they report waits in a queue until the screen asks for it, so all
/// handlers are called on the main thread.
/// </summary>
public sealed class UpdateManager : Singleton<UpdateManager>
{
    private readonly ConcurrentQueue<Action> _calls = new();
    private BaseFlow[] _flowList = [];
    private UpdateState? _state;
    private CancellationTokenSource _abort = new();
    private bool _restart;

    public UpdateState? State => _state;

    /// <summary>The flow that runs, or the last one that did.</summary>
    public BaseFlow? CurrentFlow { get; private set; }

    public bool Running { get; private set; }

    /// <summary>A flow begins.</summary>
    public Action? OnFlowBegin { get; set; }

    /// <summary>The flow waits for the player's consent to a download of so many bytes.</summary>
    public Action<long>? OnDownloadNotice { get; set; }

    /// <summary>The end: the last flow's code, and the number that goes with it.</summary>
    public Action<int, double>? OnFinish { get; set; }

    /// <param name="storePath">The data folder.</param>
    /// <param name="appPath">The assets that came with the game.</param>
    /// <param name="appVersion">The program's version.</param>
    public void Initialize(string storePath, string appPath, string appVersion)
    {
        var state = _state = new(storePath, appPath, appVersion) { DownloadNotice = size => _calls.Enqueue(() => OnDownloadNotice?.Invoke(size)) };
        _flowList =
        [
            new Flow1TransResource(state), new Flow2LocalXml(state), new Flow3RemoteXml(state), new Flow4DownloadClient(state),
            new Flow7ExDownloadMapFile(state), new Flow8ExCheckResource(state), new Flow9RepairResource(state), new Flow10DecompresseBundle(state),
        ];
    }

    public override void Uninitialize() => AbortFlows();

    public void StartUpdate()
    {
        if (_state is null || Running)
            return;
        UpdateCallUIFunc();
        _abort = new();
        _state.Abort = _abort.Token;
        Running = true;
        new Thread(updateFlowByThread) { IsBackground = true, Name = "Update" }.Start();
        PlatformToolPlugin.sendPointer(10050, 0, "");
    }

    /// <summary>Begins again, after the end of what runs.</summary>
    public void Restart()
    {
        AbortFlows();
        _restart = Running;
        StartUpdate();
    }

    public void AbortFlows() => _abort.Cancel();

    /// <summary>Calls the handlers for what happened since the last time.</summary>
    public void UpdateCallUIFunc()
    {
        while (_calls.TryDequeue(out var call))
            call();
    }

    private void updateFlowByThread()
    {
        var code = CodeDefine.RET_SUCCESS;
        foreach (var flow in _flowList)
        {
            CurrentFlow = flow;
            _calls.Enqueue(() => OnFlowBegin?.Invoke());
            code = Run(flow);
            if (_abort.IsCancellationRequested)
                code = CodeDefine.RET_SKIP_BY_ABORT;
            if (code != CodeDefine.RET_SUCCESS)
                break;
        }
        var value = code < 0 ? CurrentFlow!.GetValue() : 0;
        _calls.Enqueue(() => Finish(code, value));
    }

    private static int Run(BaseFlow flow)
    {
        try
        {
            return flow.Work();
        }
        catch (Exception e)
        {
            // A full disk, a folder without rights, a broken package: the player can do something about it and try again.
            ULogFile.sharedInstance.LogExceptionEx(LogFile.LaunchLog, e);
            return CodeDefine.RET_FAIL;
        }
    }

    private void Finish(int code, double value)
    {
        Running = false;
        ULogFile.sharedInstance.LogEx(LogFile.LaunchLog, $"The update ended at {CurrentFlow?.FlowType} with {code}.");
        if (_restart)
        {
            _restart = false;
            StartUpdate();
        }
        else
            OnFinish?.Invoke(code, value);
    }
}
