using System.Runtime.Serialization;

namespace Common.Collections;

/// <summary>What a container leaves behind when it is saved and is rebuilt from: values under their names.</summary>
public sealed class NamedValues
{
    private readonly System.Collections.Generic.Dictionary<string, object?> _values = [];

    public void Add(string name, object? value) => _values.Add(name, value);

    public bool Has(string name) => _values.ContainsKey(name);

    /// <summary>The value under a name; it fails when there is none or when it is of another type.</summary>
    public T Get<T>(string name)
    {
        if (!_values.TryGetValue(name, out var value))
            throw new SerializationException($"The record has no \"{name}\".");
        return value switch
        {
            T typed => typed,
            null when default(T) is null => default!,
            _ => throw new SerializationException($"\"{name}\" is {value?.GetType().ToString() ?? "empty"} and not {typeof(T)}."),
        };
    }
}
