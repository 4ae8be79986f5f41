using System.Collections.Concurrent;
using ZuzOzidi;

namespace MapElement;

/// <summary>The types that a map file may contain: the game's own, its vectors, plain values and collections.</summary>
internal static class MapTypes
{
    private static readonly ConcurrentDictionary<string, Type?> m_dicNameToType = new();

    /// <summary>Throws for an unknown type.</summary>
    public static Type Find(string name) => m_dicNameToType.GetOrAdd(name, static name =>
        Type.GetType(name, static _ => typeof(MapTypes).Assembly, static (_, plain, _) => FindPlain(plain)))
        ?? throw new TypeLoadException($"Unknown type: {name}");

    public static object Make(string name) => Activator.CreateInstance(Find(name))!;

    public static bool IsOwn(Type type) => type.Namespace == typeof(MapTypes).Namespace;

    private static Type? FindPlain(string name)
    {
        var own = typeof(MapTypes).Assembly.GetType(name) ?? typeof(EBlockType).Assembly.GetType(name);
        if (own != null) return own.IsEnum || IsOwn(own) ? own : null;
        // The program that wrote the file may have its vectors in another namespace.
        var last = name[(name.LastIndexOf('.') + 1)..];
        return last switch
        {
            nameof(Vector2) => typeof(Vector2),
            nameof(Vector3) => typeof(Vector3),
            nameof(Vector4) => typeof(Vector4),
            nameof(Quaternion) => typeof(Quaternion),
            _ => IsHarmless(name) ? Type.GetType(name) ?? typeof(LinkedList<>).Assembly.GetType(name) : null,
        };
    }

    private static bool IsHarmless(string name) => name.StartsWith("System.Collections.Generic.") || Type.GetType(name) is { } type
        && (type.IsPrimitive || type == typeof(string) || type == typeof(decimal) || type == typeof(DateTime));
}
