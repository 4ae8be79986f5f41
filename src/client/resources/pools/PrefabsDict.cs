/*
 * Mirrors the pool list of SpawnPool by template name, changed along with it when a template's
 * pool is created or destroyed.
 */
using System.Diagnostics.CodeAnalysis;

namespace Mirad;

/// <summary>The templates of a pool by name. Only that pool changes it.</summary>
public sealed class PrefabsDict
{
    private readonly Dictionary<string, Transform> _prefabs = [];

    public int Count => _prefabs.Count;

    public bool ContainsKey(string name) => _prefabs.ContainsKey(name);

    public bool TryGetValue(string name, [NotNullWhen(true)] out Transform? template) => _prefabs.TryGetValue(name, out template);

    /// <summary>
    /// A second template with the same name replaces the first without an error.
    /// </summary>
    internal void Add(Transform template) => _prefabs[template.Name] = template;

    internal void Remove(string name) => _prefabs.Remove(name);

    internal void Clear() => _prefabs.Clear();
}
