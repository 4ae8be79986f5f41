namespace Mirad.Engine;

/// <summary>An operation that completes in a later frame. For the main thread only.</summary>
public class AsyncOperation
{
    private Action<AsyncOperation>? _completed;

    public bool Done { get; private set; }

    /// <summary>From 0 to 1, and 1 only when done.</summary>
    public float Progress { get; private set; }

    /// <summary>Null until done, and after an error.</summary>
    public object? Result { get; private set; }

    /// <summary>The error message, or null.</summary>
    public string? Error { get; private set; }

    /// <summary>Raised on the main thread; a handler added after completion is called immediately.</summary>
    public event Action<AsyncOperation> Completed
    {
        add
        {
            if (Done)
                value(this);
            else
                _completed += value;
        }
        remove => _completed -= value;
    }

    public T? ResultAs<T>() where T : class => Result as T;

    public static AsyncOperation Finished(object? result)
    {
        var operation = new AsyncOperation();
        operation.Finish(result);
        return operation;
    }

    internal void Advance(float progress) => Progress = Done ? 1f : Math.Clamp(progress, 0f, 0.99f);

    internal void Finish(object? result, string? error = null)
    {
        if (Done) return;
        (Result, Error, Progress, Done) = (result, error, 1f, true);
        var completed = _completed;
        _completed = null;
        completed?.Invoke(this);
    }
}
