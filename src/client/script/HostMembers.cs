using System.Reflection;

namespace Mirad;

/// <summary>
/// Finds public members without generated bindings by name: message fields, table columns, members of any other object,
/// and static members of classes without a table.
/// </summary>
internal static class HostMembers
{
    private const BindingFlags Own = BindingFlags.Public | BindingFlags.DeclaredOnly;

    private static readonly Dictionary<(Type, string), object?> Found = [], FoundStatics = [];

    /// <summary>Returns a <see cref="HostVariable"/>, a <see cref="MethodGroup"/>, or null.</summary>
    public static object? Of(Type type, string name)
    {
        if (!Found.TryGetValue((type, name), out var member))
            Found.Add((type, name), member = RowTables.Column(type, name) ?? Search(type, name, BindingFlags.Instance));
        return member;
    }

    /// <summary>The same for static members.</summary>
    public static object? OfClass(Type type, string name)
    {
        if (!FoundStatics.TryGetValue((type, name), out var member))
            FoundStatics.Add((type, name), member = Search(type, name, BindingFlags.Static));
        return member;
    }

    public static bool IsOurs(Assembly assembly)
    {
        var name = assembly.GetName().Name;
        return name is "mirad" || name?.StartsWith("Mirad.", StringComparison.Ordinal) == true;
    }

    private static object? Search(Type type, string name, BindingFlags kind)
    {
        // Members of derived classes hide those of base classes.
        for (var t = type; t is not null; t = t.BaseType)
        {
            if (t.GetField(name, Own | kind) is { } field) return HostVariable.Of(field, field.FieldType);
            foreach (var property in t.GetProperties(Own | kind))
                if (property.Name == name && property.GetIndexParameters().Length == 0 && property.GetMethod is { IsPublic: true })
                    return HostVariable.Of(property, property.PropertyType);
            if (t.GetMethods(Own | kind).Any(m => m.Name == name)) break;
        }
        var methods = type.GetMethods(BindingFlags.Public | BindingFlags.FlattenHierarchy | kind).Where(m => m.Name == name && !m.IsGenericMethod)
            .ToArray();
        return methods.Length == 0 ? null : new MethodGroup($"{type.Name}.{name}", methods);
    }
}
