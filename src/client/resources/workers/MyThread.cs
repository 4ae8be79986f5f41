namespace Mirad;

/// <summary>A worker thread that can sleep until it is resumed.</summary>
public sealed class MyThread(int id)
{
    // The event stays set until the worker waits on it, so a Resume just before the Pause isn't lost.
    private readonly AutoResetEvent _threadManger = new(false);
    private Thread? _threadIns;

    public string Name { get; init; } = "MyThread : " + id;

    public void Start(ThreadStart run)
    {
        _threadIns = new(run) { IsBackground = true, Name = Name };
        _threadIns.Start();
    }

    /// <summary>Called by the worker itself.</summary>
    public void Pause() => _threadManger.WaitOne();

    public void Resume() => _threadManger.Set();

    public void Join() => _threadIns?.Join();

    /// <summary>Logs exceptions, so that a failed item doesn't end the worker.</summary>
    internal static void Work<T>(ThreadPoolAction<T> action, T item)
    {
        try
        {
            action(item);
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}
