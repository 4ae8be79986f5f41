using Common;

namespace Mirad;

/// <summary>One red dot.</summary>
public abstract class TipDataBase(TipType type)
{
    protected readonly TipType _type = type;
    protected bool _state;
    protected bool _needCheck = true;

    /// <summary>True if the dot is shown.</summary>
    public virtual bool state => _state;

    public abstract void AddAction(object action);

    public abstract void RemoveAction(object action);

    public void Check()
    {
        if (_needCheck) OnCheck();
    }

    /// <summary>Called when the player has seen it.</summary>
    public void SetAsChecked()
    {
        if (_type == TipType.Once && _needCheck) OnSetAsChecked();
    }

    protected abstract void OnCheck();

    protected abstract void OnSetAsChecked();
}

/// <summary>A red dot with typed listeners.</summary>
public abstract class TipDataBase<TListener>(TipType type) : TipDataBase(type) where TListener : class
{
    private readonly List<TListener> _actions = [];

    public override void AddAction(object action)
    {
        if (AsListener(action) is { } listener) _actions.Add(listener);
    }

    public override void RemoveAction(object action)
    {
        if (AsListener(action) is { } listener && _actions.FindIndex(known => IsSame(known, listener)) is >= 0 and var at)
            _actions.RemoveAt(at);
    }

    protected override void OnSetAsChecked()
    {
        _needCheck = false;
        Become(false);
    }

    protected void Become(bool lit)
    {
        if (SetPropertyUtility.SetStruct(ref _state, lit)) NotifyListeners(Call);
    }

    protected abstract void Call(TListener listener);

    protected void NotifyListeners(Action<TListener> call)
    {
        // Copied, because a listener may remove itself.
        foreach (var listener in _actions.ToArray()) Safely.Run(() => call(listener));
    }

    // A script function gets a new handle each time it is passed, so handles are compared by their function.
    private static bool IsSame(TListener one, TListener other) =>
        one is LuaFunction function && other is LuaFunction second ? function.IsSame(second) : one.Equals(other);

    private static TListener? AsListener(object action)
    {
        if (action is not TListener)
            ULogFile.sharedInstance.LogError($"The listener of this tip has to be a {typeof(TListener).Name}, not a {action?.GetType().Name}.");
        return action as TListener;
    }
}
