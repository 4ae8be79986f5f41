using Mirad;

namespace Tamsik.UpdateForm.Hardware;

/// <summary>Calls to the host application that must not make the start fail: errors are logged, and the type's default is returned.</summary>
public interface IAndroidPlayer
{
    void Initialize();
    void Uninitialize();
    HostClass GetPlayer();
    HostClass? GetActivity();

    /// <summary>The host's class; null or empty for the activity.</summary>
    HostClass? Get(string? className);

    void CallAction(HostClass? obj, string actionName, params object?[] args);
    T? CallFunc<T>(HostClass? obj, string actionName, params object?[] args);
    void CallActionStatic(string? className, string actionName, params object?[] args);
    T? CallFuncStatic<T>(string? className, string actionName, params object?[] args);
    void CallActionStatic(HostClass? obj, string actionName, params object?[] args);
    T? CallFuncStatic<T>(HostClass? obj, string actionName, params object?[] args);
}
