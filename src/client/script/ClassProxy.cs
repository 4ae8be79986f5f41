namespace Mirad;

/// <summary>Represents a class in scripts if it has no class table of its own.</summary>
internal sealed class ClassProxy
{
    private static readonly Dictionary<Type, ClassProxy> s_proxies = [];
    private static readonly Dictionary<string, Type?> s_found = [];

    private ClassProxy(Type type) => Type = type;

    public Type Type { get; }

    /// <summary>One instance per class, so that scripts can compare them.</summary>
    public static ClassProxy Of(Type type)
    {
        if (!s_proxies.TryGetValue(type, out var proxy)) s_proxies.Add(type, proxy = new(type));
        return proxy;
    }

    /// <summary>
    /// Finds a listed class or a component by its script name, any other class of the game by its name with or without
    /// namespace, and runtime classes by their full name.
    /// </summary>
    public static Type? Find(string name)
    {
        if (!s_found.TryGetValue(name, out var type))
            s_found.Add(name, type = GlobalBinder.FindType(name) ?? Search(name));
        return type;
    }

    private static Type? Search(string name)
    {
        if (Type.GetType(name) is { } known) return known;
        var assemblies = AppDomain.CurrentDomain.GetAssemblies();
        foreach (var assembly in assemblies)
            if (assembly.GetType(name) is { } type) return type;
        return assemblies.Where(HostMembers.IsOurs).SelectMany(assembly => assembly.GetExportedTypes()).FirstOrDefault(type => type.Name == name);
    }

    public override string ToString() => Type.ToString();
}
