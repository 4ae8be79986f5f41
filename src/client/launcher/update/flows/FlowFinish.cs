using Tamsik.Update.Delegate;
using Tamsik.Update.Log;

namespace Tamsik.Update.Flow;

/// <summary>Reports the end of a run, whether it reached this flow or ended earlier.</summary>
public sealed class FlowFinish : BaseFlow
{
    private FinishCallback? _finishCallback;
    private double finishValue;
    private object? obj = 0;

    public override FlowEnum GetFlowType() => FlowEnum.FlowFinish;

    public void SetExternalData(FinishCallback callback) => _finishCallback = callback;

    /// <summary>For a run that ended in another flow, successfully or not.</summary>
    public int FinishWithError(int code, double value, object? o)
    {
        UpdateLog.ERROR_LOG("FinishWithError : + " + code);
        (LastFlowResult, finishValue, obj) = (code, value, o);
        return Work();
    }

    // This flow runs after every result.
    public override int Work() => DoWork();

    protected override int DoWork()
    {
        UpdateLog.DEBUG_LOG("更新流程结束++++"); // "Update flow ended"
        UpdateLog.DEBUG_LOG(LastFlowResult > 0 ? "更新流程正常结束" : "更新失败 ret=" + LastFlowResult); // "Update ended normally" or "Update failed"
        UpdateLog.DEBUG_LOG("更新流程结束----");
        callFinish(LastFlowResult, finishValue, obj);
        return LastFlowResult;
    }

    private void callFinish(int ret, double value, object? details)
    {
        if (_finishCallback is null)
            UpdateLog.DEBUG_LOG("没有找到FinishCallback 回调函数"); // "No FinishCallback"
        else
            _finishCallback(ret > 0, ret, value, details);
    }
}
