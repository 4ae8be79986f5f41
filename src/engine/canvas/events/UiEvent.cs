namespace Mirad.Engine;

/// <summary>
/// A widget's event. Listeners may add or remove listeners while it is raised. Cleared when the widget is destroyed.
/// </summary>
public sealed class UiEvent : IListeners
{
    private Action? _listeners;

    public bool IsEmpty => _listeners == null;

    public void Add(Action listener) => _listeners += listener;

    public void Remove(Action listener) => _listeners -= listener;

    public bool Has(Action listener)
    {
        foreach (var known in Delegate.EnumerateInvocationList(_listeners))
            if (known == listener) return true;
        return false;
    }

    public void Clear() => _listeners = null;

    public void Invoke() => Listeners.Tell(_listeners);
}

/// <inheritdoc cref="UiEvent"/>
public sealed class UiEvent<T> : IListeners
{
    private Action<T>? _listeners;

    public bool IsEmpty => _listeners == null;

    public void Add(Action<T> listener) => _listeners += listener;

    public void Remove(Action<T> listener) => _listeners -= listener;

    public void Clear() => _listeners = null;

    public void Invoke(T value) => Listeners.Tell(_listeners, value, static (listener, value) => listener(value));
}
