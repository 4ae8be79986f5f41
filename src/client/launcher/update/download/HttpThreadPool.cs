using Mirad;

namespace Tamsik.Update.Download;

/// <summary>The connections of one download pass, which can be stopped.</summary>
public sealed class HttpThreadPool<T>(int maxThreadCount, ThreadPoolAction<T> action)
    : NormalThreadPool<T>(maxThreadCount, action, "download thread: ")
    where T : class
{
    private volatile bool _stop;

    public void addTask(T data) => AddData(data);

    /// <summary>Returns when all tasks are done or, after <see cref="stop"/>, when the started ones are.</summary>
    public void waitWhileWorking() => WaitForFinish();

    public void stop() => _stop = true;

    protected override T? GetTask() => _stop ? null : base.GetTask();
}
