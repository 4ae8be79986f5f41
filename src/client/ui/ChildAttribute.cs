using System.Reflection;

namespace Mirad;

/// <summary>Binds a field to an object of the panel's template: the object itself, or its component of the field's type.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ChildAttribute(string path) : Attribute
{
    public string Path => path;

    /// <summary>If true, the template may lack it.</summary>
    public bool Optional { get; init; }
}

/// <summary>Fills the fields of panels from their templates.</summary>
public static class PanelChildren
{
    private static readonly Dictionary<Type, (FieldInfo Field, ChildAttribute Child)[]> s_known = [];

    /// <summary>Finds every marked child of a panel, and logs the missing ones in one line.</summary>
    public static void Fill(Component panel)
    {
        List<string>? missing = null;
        foreach (var (field, child) in Of(panel.GetType()))
        {
            var place = panel.Transform.Find(child.Path);
            object? found = place == null ? null
                : field.FieldType == typeof(GameObject) ? place.GameObject
                : place.Get(field.FieldType);
            if (found != null) field.SetValue(panel, found);
            else if (!child.Optional) (missing ??= []).Add($"{child.Path} ({field.FieldType.Name})");
        }
        if (missing != null)
            Log.Error($"The template of \"{panel.Name}\" lacks what {panel.GetType().Name} needs: {string.Join(", ", missing)}");
    }

    /// <summary>The marked fields of a class and its base classes.</summary>
    public static IReadOnlyList<(FieldInfo Field, ChildAttribute Child)> Of(Type type)
    {
        if (s_known.TryGetValue(type, out var known)) return known;
        var found = new List<(FieldInfo, ChildAttribute)>();
        for (var at = type; at != null; at = at.BaseType)
        {
            foreach (var field in at.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                if (field.GetCustomAttribute<ChildAttribute>() is { } child) found.Add((field, child));
            }
        }
        return s_known[type] = [.. found];
    }
}
