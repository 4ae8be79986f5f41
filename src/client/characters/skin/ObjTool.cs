using System.Collections;

namespace ZuzOzidi;

/// <summary>Describes objects for the log.</summary>
public static class ObjTool
{
    // Objects that refer to each other would otherwise recurse forever.
    private const int MaxLevels = 8;

    /// <summary>The names from the root of the tree down to the object, separated by "/".</summary>
    public static string GetObjectFullPath(GameObject reference) =>
        reference.Transform.Parent is { } parent ? $"{GetObjectFullPath(parent.GameObject)}/{reference.Name}" : reference.Name;

    /// <summary>The object's short name and its public fields.</summary>
    public static string ToString(object? obj) => obj is null ? "{null}" : $"{obj.ToString()?.Split('.')[^1]}{{{Obj2Str(obj)}}}";

    public static string Obj2Str(object? obj) => Dump(obj, MaxLevels);

    private static string Dump(object? value, int levels) => value switch
    {
        null => "null",
        IConvertible or ValueType => $"{value}",
        _ when levels == 0 => "…",
        byte[] bytes => $"{{{Convert.ToHexString(bytes)}}}",
        IDictionary map => Listed(map.Keys.Cast<object>().Select(key => $"{Dump(key, levels - 1)}={Dump(map[key], levels - 1)}")),
        IList list => Listed(list.Cast<object?>().Select(item => Dump(item, levels - 1))),
        _ => string.Join(',', value.GetType().GetFields().Select(field => $"{field.Name}:{Dump(field.GetValue(value), levels - 1)}")),
    };

    private static string Listed(IEnumerable<string> items) => $"{{{string.Join(',', items.Select(item => $"[{item}]"))}}}";
}
