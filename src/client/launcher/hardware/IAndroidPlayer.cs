using Mirad;

namespace Tamsik.UpdateForm.Hardware;

/// <summary>Calls into the host application that no start may fail for: what goes wrong is logged, and the answer is the type's default.</summary>
public interface IAndroidPlayer
{
    void Initialize();
    void Uninitialize();
    HostClass GetPlayer();
    HostClass? GetActivity();

    /// <summary>Without a name, the activity.</summary>
    HostClass? Get(string? className);

    void CallAction(HostClass? obj, string actionName, params object?[] args);
    T? CallFunc<T>(HostClass? obj, string actionName, params object?[] args);
    void CallActionStatic(string? className, string actionName, params object?[] args);
    T? CallFuncStatic<T>(string? className, string actionName, params object?[] args);
    void CallActionStatic(HostClass? obj, string actionName, params object?[] args);
    T? CallFuncStatic<T>(HostClass? obj, string actionName, params object?[] args);
}
