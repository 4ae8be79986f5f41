namespace Mirad.Engine;

/// <summary>Work that ends in a later frame. Read it on the main thread.</summary>
public class AsyncOperation
{
    private Action<AsyncOperation>? _completed;

    public bool Done { get; private set; }

    /// <summary>From 0 to exactly 1 when it is done.</summary>
    public float Progress { get; private set; }

    /// <summary>Null until it is done, and when it failed.</summary>
    public object? Result { get; private set; }

    /// <summary>Why it failed, or null.</summary>
    public string? Error { get; private set; }

    /// <summary>Runs on the main thread, at once when the operation is already done.</summary>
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
