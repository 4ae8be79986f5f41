using Launcher;
using Tamsik.Update.Flow;
using Tamsik.Update.Log;
using Tamsik.UpdateForm.Center;
using static Tamsik.Update.Flow.CodeDefine;

namespace Tamsik.Update.Manager;

// The update thread, and how it handles each flow's result.
public sealed partial class UpdateManager
{
    /// <summary>How long the program waits at its end for the aborted flow.</summary>
    private static readonly TimeSpan AbortTimeout = TimeSpan.FromSeconds(3);

    /// <summary>In bytes; enough for the version file and its signature.</summary>
    internal const double MinDiskSpace = 1 << 20;

    // Held while a run begins or ends, so that a restart never sees a half-started run.
    private readonly Lock _runLock = new();
    private Thread? _thread;
    private volatile bool _threadFinish = true;
    private volatile bool _abortFlows;
    private bool _restart;

    /// <summary>The running flow, or the last one that ran.</summary>
    public BaseFlow? CurrentFlow { get; private set; }

    public bool Running() => !_threadFinish;

    public void StartUpdate()
    {
        if (!_initialized || Running()) return;
        UpdateCallUIFunc();
        lock (_runLock)
            if (!Running()) BeginRun();
    }

    /// <summary>Restarts the update after the current run has ended.</summary>
    public void Restart()
    {
        lock (_runLock)
        {
            AbortFlows();
            _restart = Running();
            if (_restart) return;
        }
        StartUpdate();
    }

    public void AbortFlows()
    {
        _abortFlows = true;
        if (CurrentFlow is not { } flow) return;
        flow.Abort();
        UpdateLog.WARN_LOG("中断流程 " + flow.FlowName()); // "Aborting flow"
    }

    private void BeginRun()
    {
        (_threadFinish, _restart, _abortFlows, CurrentFlow) = (false, false, false, null);
        PlatformToolPlugin.sendPointer(LauncherPoint.UpdateStarted, 0, "");
        _thread = new(updateFlowByThread) { IsBackground = true, Name = "Update" };
        _thread.Start();
    }

    private void EndRun()
    {
        lock (_runLock)
        {
            _restart = false;
            AbortFlows();
        }
        _thread?.Join(AbortTimeout);
    }

    private void updateFlowByThread()
    {
        var ret = RunFlows(_flowList);
        lock (_runLock)
        {
            // "Update thread ended, restarting" or "... ended"
            UpdateLog.ERROR_LOG(_restart ? "Restart update 线程结束 重启调用" : "Finish update flow!!! 线程结束 ： " + ret);
            // The queued calls stay in the queue, since the main thread has to run them.
            if (_restart)
                BeginRun();
            else
                _threadFinish = true;
        }
    }

    internal int RunFlows(BaseFlow[] flows)
    {
        var finish = (FlowFinish)flows[^1];
        BaseFlow? previous = null;
        for (var next = 0; ; next++)
        {
            var flow = CurrentFlow = flows[next];
            var ret = Run(flow, previous);
            if (flow == finish) return ret;
            // An aborted run must not end with a success code, or the game would start with half an update.
            if (_abortFlows && CanContinue(ret)) ret = RET_SKIP_BY_ABORT;
            var value = flow.GetValue();
            if (ret is <= 0 and not (RET_SKIP_BY_ABORT or RET_FAIL_DISK_SPACE_INSUFFICIENT) && IsDiskFull())
                (ret, value) = (RET_FAIL_DISK_SPACE_INSUFFICIENT, Math.Max(value, MinDiskSpace));
            if (LogTextFor(ret, flow) is { } text) UpdateLog.DEBUG_LOG(text);
            // A full disk is reported to the player, and an abort is intended. Neither needs an error log.
            if (ret is <= 0 and not RET_FAIL_DISK_SPACE_INSUFFICIENT && !_abortFlows)
                Launcher.Launcher.LogErrorToFile($"{flow.FlowName()}: {ret}\n{UpdateLog.TakeFailures()}");
            if (!CanContinue(ret)) return finish.FinishWithError(ret, value, flow.GetObject());
            previous = flow;
            if (ret != RET_SKIP_BY_FORCE_TRANS_RESOURCE) continue;
            FlowInstance<Flow1TransResource>()?.ForceTransWhenNeedUpdate();
            (next, previous) = (-1, null);
        }
    }

    private int Run(BaseFlow flow, BaseFlow? previous)
    {
        UpdateLog.DEBUG_LOG(flow.FlowName());
        // Clears the reasons of earlier failures, since the retry has succeeded.
        UpdateLog.TakeFailures();
        int ret;
        try
        {
            flow.OnEnter(previous);
            // OnEnter resets the flow's abort flag, so an abort that came just before is checked here.
            ret = _abortFlows && flow is not FlowFinish ? RET_SKIP_BY_ABORT : flow.Work();
        }
        catch (Exception e)
        {
            // For example a folder without write permission or a broken package: the player can fix that and try again.
            UpdateLog.Caught("", e);
            ret = RET_FAIL;
        }
        flow.OnLeave(ret);
        return ret;
    }

    // Each step fails in its own way on a full disk. A signature that can't be saved looks like an invalid one, for example.
    private static bool IsDiskFull()
    {
        LauncherUpdate.UpdateCurrentDiskSpace();
        return LauncherUpdate.GetDiskSpace() < MinDiskSpace;
    }

    private static bool CanContinue(int ret) => ret is > 0 and not (RET_SKIP_BY_DOWNLOAD_APP or RET_SKIP_BY_DISABLEDOWNLOAD or RET_RESTART_APP);

    private static string? LogTextFor(int ret, BaseFlow flow) => ret switch
    {
        RET_SKIP_BY_CANCEL => "Skip flow by cancel download option, exit game!!!",
        RET_SKIP_BY_DOWNLOAD_APP => "Download Client finish, skip all left flows!!!",
        RET_SKIP_BY_DISABLEDOWNLOAD => "Not support download, skip all flows!!!",
        RET_SKIP_BY_RESVERSION_EQUAL => "Skip flow by res version equal!!",
        RET_RESTART_APP => "Restart app, skip all left flows!!!",
        RET_SKIP_BY_ABORT => "Abort flow -> " + flow.FlowName(),
        _ => null,
    };
}
