using System.Reflection;

namespace Mirad.Engine;

/// <summary>
/// Finds the fields of a component that hold callbacks: delegates, widget events and script functions. They are cleared when the component is
/// destroyed, because a cycle between a component and a script's function could never be collected.
/// </summary>
internal static class Callbacks
{
    private static readonly Dictionary<Type, FieldInfo[]> s_fields = [];

    public static void Release(Component owner)
    {
        var type = owner.GetType();
        if (!s_fields.TryGetValue(type, out var fields))
            s_fields[type] = fields = [.. FieldsOf(type)];
        foreach (var field in fields)
            if (field.GetValue(owner) is IListeners listeners)
                listeners.Clear();
            else
                field.SetValue(owner, null);
    }

    private static IEnumerable<FieldInfo> FieldsOf(Type? type)
    {
        for (; type != typeof(Component) && type != null; type = type.BaseType)
            foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                if (field.FieldType.IsAssignableTo(typeof(IListeners)) || !field.IsInitOnly && IsCallback(field.FieldType))
                    yield return field;
    }

    private static bool IsCallback(Type type) => type.IsAssignableTo(typeof(Delegate)) || type.IsDefined(typeof(CallbackAttribute), true);
}
