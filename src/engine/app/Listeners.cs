namespace Mirad.Engine;

/// <summary>Calls the listeners of an event. One that fails is logged, and stops neither the others nor the caller.</summary>
public static class Listeners
{
    public static void Tell(Action? listeners) => Tell(listeners, static listener => listener());

    public static void Tell<T>(T? listeners, Action<T> call) where T : Delegate => Tell(listeners, call, static (listener, call) => call(listener));

    /// <param name="call">Gets each listener and the value, so that it needs no closure.</param>
    public static void Tell<T, TValue>(T? listeners, TValue value, Action<T, TValue> call) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                call(listener, value);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }
}
