using System.Collections.Concurrent;
using Launcher;
using Mirad;
using Tamsik.Update.Flow;
using Tamsik.Update.Log;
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
    private CancellationTokenSource _abort = new();
    private bool _restart;

    public UpdateState? State { get; private set; }

    /// <summary>The flow that runs, or the last one that did.</summary>
    public BaseFlow? CurrentFlow { get; private set; }

    public bool Running { get; private set; }

    /// <summary>A flow begins.</summary>
    public Action? OnFlowBegin { get; set; }

    /// <summary>The flow waits for the player's consent to a download of so many bytes.</summary>
    public Action<long>? OnDownloadNotice { get; set; }

    /// <summary>A new program is here and has passed its checks: its file, or where only a store may install it, its address.</summary>
    public Action<string>? OnClientDownloadFinish { get; set; }

    /// <summary>The end: the last flow's code, and the number that goes with it.</summary>
    public Action<int, double>? OnFinish { get; set; }

    /// <summary>How many things are loaded before the game starts, once somebody does so; 0 while they are being counted.</summary>
    public int? PreloadTotal { get; private set; }

    public int PreloadedCount { get; private set; }

    /// <summary>Makes the flows. Only the first call counts.</summary>
    public void Initialize(UpdateState state)
    {
        if (State is not null)
            return;
        State = state;
        state.DownloadNotice = size => _calls.Enqueue(() => OnDownloadNotice?.Invoke(size));
        state.ClientArrived = path => _calls.Enqueue(() => OnClientDownloadFinish?.Invoke(path));
        Directory.CreateDirectory(state.StorePath);
        BaseFlow[] expansion = state.HasExpansion ? [new Flow0_4RemoteXml(state), new Flow0_5DownLoadObb(state)] : [];
        _flowList =
        [
            .. expansion, new Flow1TransResource(state), new Flow2LocalXml(state), new Flow3RemoteXml(state), new Flow4DownloadClient(state),
            new Flow7ExDownloadMapFile(state), new Flow8ExCheckResource(state), new Flow9RepairResource(state), new Flow10DecompresseBundle(state),
        ];
    }

    public override void Uninitialize() => AbortFlows();

    public void StartUpdate()
    {
        if (State is null || Running)
            return;
        UpdateCallUIFunc();
        _abort = new();
        State.Abort = _abort.Token;
        Running = true;
        PlatformToolPlugin.sendPointer(LauncherPoint.UpdateStarted);
        new Thread(updateFlowByThread) { IsBackground = true, Name = "Update" }.Start();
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

    public void SetPreloadTotal(int total) => PreloadTotal = total;

    public void SetPreloadedCount(int loaded) => PreloadedCount = loaded;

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
            // After any other code, the flows that follow have nothing to do.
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
            var code = flow.Work();
            PlatformToolPlugin.sendPointer(flow.Point, code, code > 0 ? "" : flow.Failure);
            return code;
        }
        catch (Exception e)
        {
            // A full disk, a folder without rights, a broken package: the player can do something about it and try again.
            UpdateLog.EXCEPTION_LOG(e);
            return CodeDefine.RET_FAIL;
        }
    }

    private void Finish(int code, double value)
    {
        Running = false;
        UpdateLog.DEBUG_LOG($"The update ended at {CurrentFlow?.FlowType} with {code}.");
        if (_restart)
        {
            _restart = false;
            StartUpdate();
        }
        else
            OnFinish?.Invoke(code, value);
    }
}
