using System.Runtime.Serialization;

namespace Common.Collections;

/// <summary>Serialised data of a collection: values by name.</summary>
public sealed class NamedValues
{
    private readonly System.Collections.Generic.Dictionary<string, object?> _values = [];

    public void Add(string name, object? value) => _values.Add(name, value);

    public bool Has(string name) => _values.ContainsKey(name);

    /// <summary>Throws if the value doesn't exist or has another type.</summary>
    public T Get<T>(string name)
    {
        if (!_values.TryGetValue(name, out var value))
            throw new SerializationException($"The serialised data has no \"{name}\".");
        return value switch
        {
            T typed => typed,
            null when default(T) is null => default!,
            _ => throw new SerializationException($"\"{name}\" is {value?.GetType().ToString() ?? "empty"} and not {typeof(T)}."),
        };
    }
}
