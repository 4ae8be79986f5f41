namespace Mirad.Engine;

/// <summary>
/// A list of listeners that a widget calls. A listener may add or remove listeners while it runs. A destroyed widget clears them: a script's
/// function that holds the widget, and is held by it, could never be collected.
/// </summary>
public sealed class UiEvent
{
    private Action? _listeners;

    public bool IsEmpty => _listeners == null;

    public void Add(Action listener) => _listeners += listener;

    public void Remove(Action listener) => _listeners -= listener;

    public void Clear() => _listeners = null;

    public void Invoke() => _listeners?.Invoke();
}

/// <inheritdoc cref="UiEvent"/>
public sealed class UiEvent<T>
{
    private Action<T>? _listeners;

    public bool IsEmpty => _listeners == null;

    public void Add(Action<T> listener) => _listeners += listener;

    public void Remove(Action<T> listener) => _listeners -= listener;

    public void Clear() => _listeners = null;

    public void Invoke(T value) => _listeners?.Invoke(value);
}
