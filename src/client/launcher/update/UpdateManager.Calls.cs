/*
 * Carries reports from the update thread to the handlers registered through the convert methods.
 * Each on... method packs its arguments into one object and passes it with a kind to Report;
 * callUIFunc unpacks it and picks the handler by that kind. Until UpdateCallUIFunc has run once,
 * Report calls the handler directly on the reporting thread. StartUpdate polls before it starts
 * the thread, so a run's reports are queued and arrive only with further polls.
 */
using Mirad;
using Tamsik.Update.Delegate;

namespace Tamsik.Update.Manager;

// The flows' reports are queued until the screen polls them, so that the handlers run on the main thread.
public sealed partial class UpdateManager
{
    private readonly Lock _locker = new();
    private readonly Queue<(ConvertFuncEnum Kind, object? Argument)> _argList = new();
    /// <summary>
    /// Copy of the queue's length, written under the lock but read without it, so that a poll with
    /// nothing queued takes no lock.
    /// </summary>
    private volatile int _counter;
    private volatile bool _useUpdate;

    private TransResourceFinishCallback? _transFinishConvertCallback;
    private ClientDownloadFinishCallback? _clienDownloadFinishConvertCallback;
    private DownloadNoticeCall? _downloadNoticeConvertCallback;
    private FinishCallback? _finishConvertCallback;
    private ActionCall? _actionCall;
    private UpdateAction<string, bool, object?>? _myActionCall;

    public void convertActionCall(ActionCall? callback) => _actionCall = callback;

    public void convertFuncClientDownloadFinishCallback(ClientDownloadFinishCallback? callback) => _clienDownloadFinishConvertCallback = callback;

    public void convertFuncDownloadNoticeCall(DownloadNoticeCall? callback) => _downloadNoticeConvertCallback = callback;

    public void convertFuncFinishCallback(FinishCallback? callback) => _finishConvertCallback = callback;

    public void convertFuncTransResourceFinishCallback(TransResourceFinishCallback? callback) => _transFinishConvertCallback = callback;

    /// <summary>Wraps the handler so that any thread may call it.</summary>
    public UpdateAction<string, bool, object?> convertMyActionCall(UpdateAction<string, bool, object?> callback)
    {
        // There is one slot: a later call replaces the handler, and results still in the queue
        // then go to the new one.
        _myActionCall = callback;
        return onMyActionCallback;
    }

    public void onTransResourceFinishCallback(bool success) => Report(ConvertFuncEnum.TransFunc, success);

    public void onClientDownloadFinishCallback(bool success, string path) => Report(ConvertFuncEnum.DownloadClientFunc, (success, path));

    public void onDownloadNoticeCall(long size) => Report(ConvertFuncEnum.NoticeFunc, size);

    public void onActionCall(object? obj) => Report(ConvertFuncEnum.ActionCallFunc, obj);

    public void onFinishCallback(bool success, int ret, double value, object? obj) => Report(ConvertFuncEnum.FinishFunc, (success, ret, value, obj));

    public void onMyActionCallback(string path, bool result, object? obj) => Report(ConvertFuncEnum.CheckResFunc, (path, result, obj));

    /// <summary>Calls the handlers of all queued reports. Called once a frame.</summary>
    public void UpdateCallUIFunc()
    {
        // Set before draining, so that reports made from here on join the queue, even those a
        // handler makes.
        _useUpdate = true;
        // One by one and outside of the lock, since a handler may start the next run, which takes the lock again.
        while (_counter > 0)
        {
            (ConvertFuncEnum Kind, object? Argument) call;
            lock (_locker)
            {
                // Relies on a single polling thread: with one report left, two pollers could both
                // see a count of 1, and the second Dequeue would throw.
                call = _argList.Dequeue();
                _counter = _argList.Count;
            }
            callUIFunc(call.Kind, call.Argument);
        }
    }

    private void Report(ConvertFuncEnum kind, object? argument)
    {
        // Without a poll so far, a queued report might never be delivered.
        if (!_useUpdate)
        {
            callUIFunc(kind, argument);
            return;
        }
        lock (_locker)
        {
            _argList.Enqueue((kind, argument));
            _counter = _argList.Count;
        }
    }

    private void callUIFunc(ConvertFuncEnum kind, object? argument)
    {
        // The argument's runtime type must match as well as the kind, or the report is dropped
        // silently. A size boxed as int, for example, would not match the long of NoticeFunc, so
        // change a case together with its on... method.
        switch (kind, argument)
        {
            case (ConvertFuncEnum.TransFunc, bool success):
                _transFinishConvertCallback?.Invoke(success);
                break;
            case (ConvertFuncEnum.DownloadClientFunc, (bool success, string path)):
                _clienDownloadFinishConvertCallback?.Invoke(success, path);
                break;
            case (ConvertFuncEnum.NoticeFunc, long size):
                _downloadNoticeConvertCallback?.Invoke(size);
                break;
            // Here var also matches null, so a finish without an object still arrives.
            case (ConvertFuncEnum.FinishFunc, (bool success, int ret, double value, var obj)):
                _finishConvertCallback?.Invoke(success, ret, value, obj);
                break;
            case (ConvertFuncEnum.ActionCallFunc, _):
                _actionCall?.Invoke(null);
                break;
            case (ConvertFuncEnum.CheckResFunc, (string path, bool result, var obj)):
                _myActionCall?.Invoke(path, result, obj);
                break;
        }
    }
}

/// <summary>The kinds of calls that are queued for the main thread.</summary>
public enum ConvertFuncEnum { TransFunc, DownloadClientFunc, NoticeFunc, FinishFunc, ActionCallFunc, CheckResFunc }
