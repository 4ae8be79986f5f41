using System.Reflection;

namespace Mirad;

/// <summary>
/// Members that no binder added, found by name: fields of messages, columns of tables, whatever an object brings along.
/// Only the game's own types and a few containers of the runtime can be reached this way, and only their public
/// instance members.
/// </summary>
internal static class HostMembers
{
    private static readonly HashSet<Type> Foreign =
        [typeof(List<>), typeof(Dictionary<,>), typeof(KeyValuePair<,>), typeof(HashSet<>), typeof(DateTime), typeof(TimeSpan)];

    private static readonly Dictionary<(Type, string), object?> Found = [];

    /// <summary>A <see cref="HostVariable"/>, a <see cref="MethodGroup"/>, or null.</summary>
    public static object? Of(Type type, string name)
    {
        if (!Found.TryGetValue((type, name), out var member))
            Found.Add((type, name), member = IsOpen(type) ? Look(type, name) : null);
        return member;
    }

    private static object? Look(Type type, string name)
    {
        if (RowTables.Column(type, name) is { } column) return column;
        const BindingFlags members = BindingFlags.Public | BindingFlags.Instance;
        // The most derived member hides the others.
        for (var t = type; t is not null; t = t.BaseType)
        {
            if (t.GetField(name, members | BindingFlags.DeclaredOnly) is { } field) return HostVariable.Of(field, field.FieldType);
            foreach (var property in t.GetProperties(members | BindingFlags.DeclaredOnly))
                if (property.Name == name && property.GetIndexParameters().Length == 0 && property.GetMethod is { IsPublic: true })
                    return HostVariable.Of(property, property.PropertyType);
            if (t.GetMethods(members | BindingFlags.DeclaredOnly).Any(m => m.Name == name)) break;
        }
        var methods = type.GetMethods(members).Where(m => m.Name == name && !m.IsGenericMethod).ToArray();
        return methods.Length == 0 ? null : new MethodGroup($"{type.Name}.{name}", methods);
    }

    private static bool IsOpen(Type type)
    {
        if (Foreign.Contains(type.IsGenericType ? type.GetGenericTypeDefinition() : type)) return true;
        var assembly = type.Assembly.GetName().Name;
        return assembly is "mirad" || assembly?.StartsWith("Mirad.", StringComparison.Ordinal) == true;
    }
}
