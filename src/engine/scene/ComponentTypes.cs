/*
 * Looks up component classes by simple name and creates their instances for GameObject. The name
 * table is built on first use by a scan of the loaded assemblies and dropped when another assembly
 * loads, so that the next lookup scans again.
 */
using System.Reflection;

namespace Mirad.Engine;

/// <summary>Finds component classes of all loaded assemblies by their simple names.</summary>
public static class ComponentTypes
{
    private static readonly Dictionary<Type, Type[]> s_needs = [];
    private static Dictionary<string, Type>? s_byName;

    static ComponentTypes() => AppDomain.CurrentDomain.AssemblyLoad += (_, _) => s_byName = null;

    /// <summary>Null if there is no component of this name.</summary>
    public static Type? Find(string name) => ByName.GetValueOrDefault(name);

    public static IEnumerable<string> Names => ByName.Keys;

    private static Dictionary<string, Type> ByName => s_byName ??= ReadAll();

    private static Dictionary<string, Type> ReadAll()
    {
        var engine = typeof(Component).Assembly;
        var found = new Dictionary<string, Type>();
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies())
        {
            // A class can only derive from Component if its assembly references the engine's, so
            // others needn't be scanned.
            if (assembly != engine && !assembly.GetReferencedAssemblies().Any(a => a.Name == engine.GetName().Name))
                continue;
            // Abstract and open generic classes can't be instantiated. Of two classes with the
            // same simple name, the first found wins.
            foreach (var type in assembly.GetTypes())
                if (type is { IsAbstract: false, ContainsGenericParameters: false } && typeof(Component).IsAssignableFrom(type))
                    found.TryAdd(type.Name, type);
        }
        return found;
    }

    /// <summary>
    /// Accepts a non-public parameterless constructor too. The caller must Attach the result, whose
    /// GameObject property throws until then.
    /// </summary>
    internal static Component Make(Type type)
    {
        if (type.IsAbstract || !typeof(Component).IsAssignableFrom(type))
            throw new ArgumentException($"{type.Name} is not a component that can be added.");
        return (Component)Activator.CreateInstance(type, nonPublic: true)!;
    }

    internal static Type[] Needs(Type type) => s_needs.TryGetValue(type, out var known)
        ? known
        : s_needs[type] = [.. type.GetCustomAttributes<NeedsAttribute>().Select(a => a.Component)];
}
