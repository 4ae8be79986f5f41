using Mirad;

namespace Tamsik.UpdateForm.Hardware;

/// <summary>The host is called by class name, so static and instance calls are the same.</summary>
public sealed class AndroidPlayer : IAndroidPlayer
{
    private static AndroidPlayer? _shareInstance;

    private HostClass? _activity;

    public static AndroidPlayer ShareInstance => _shareInstance ??= new();

    public void Initialize() => GetActivity();

    public void Uninitialize() => _activity = null;

    public HostClass GetPlayer() => PlatformHelper.AndroidPlayer.GetAndroidKivoPlayer();

    public HostClass? GetActivity() => _activity ??= PlatformHelper.AndroidPlayer.GetAndroidActivity();

    public HostClass? Get(string? className) => string.IsNullOrEmpty(className) ? GetActivity() : new(className);

    public void CallAction(HostClass? obj, string actionName, params object?[] args) => CallFunc<object>(obj, actionName, args);

    public T? CallFunc<T>(HostClass? obj, string actionName, params object?[] args) => CallFuncStatic<T>(obj, actionName, args);

    public void CallActionStatic(string? className, string actionName, params object?[] args) => CallActionStatic(Get(className), actionName, args);

    public T? CallFuncStatic<T>(string? className, string actionName, params object?[] args) => CallFuncStatic<T>(Get(className), actionName, args);

    public void CallActionStatic(HostClass? obj, string actionName, params object?[] args) => CallFuncStatic<object>(obj, actionName, args);

    public T? CallFuncStatic<T>(HostClass? obj, string actionName, params object?[] args)
    {
        try
        {
            return obj is { } host && Host.Application.Call(host.Name, actionName, args) is T answer ? answer : default;
        }
        catch (Exception e)
        {
            Log.Error($"CallFuncStatic: error {obj?.Name} func: {actionName}\n{e}");
            return default;
        }
    }
}
