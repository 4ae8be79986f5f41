using System.Reflection;
using System.Runtime.CompilerServices;

namespace Mirad.Engine;

/// <summary>
/// The runtime compiles a method at its first call, which stalls the frame that first opens a panel or casts a skill.
/// This compiles all of them on another core during start-up and login. It runs none of the code, not even static constructors.
/// </summary>
public static class CodeWarmer
{
    private const BindingFlags OwnMembers = BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance
        | BindingFlags.Static;

    /// <summary>With fewer cores, the game itself needs them all.</summary>
    private const int MinCores = 3;

    public static Task Start(params Assembly[] assemblies) => Environment.ProcessorCount < MinCores
        ? Task.CompletedTask
        : Task.Factory.StartNew(() => Array.ForEach(assemblies, Compile), TaskCreationOptions.LongRunning);

    private static void Compile(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
        {
            foreach (var method in type.GetMethods(OwnMembers).Concat<MethodBase>(type.GetConstructors(OwnMembers)))
            {
                // Generic code is compiled for each type argument, and preparing a P/Invoke method would load its library.
                if (method.ContainsGenericParameters || method.GetMethodBody() is null) continue;
                // PrepareMethod skips a virtual method that has no entry point yet; this call creates it.
                method.MethodHandle.GetFunctionPointer();
                RuntimeHelpers.PrepareMethod(method.MethodHandle);
            }
        }
    }
}
