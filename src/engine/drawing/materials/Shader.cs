namespace Mirad.Engine;

/// <summary>
/// A shader by name, see <see cref="ShaderCatalogue"/>: a family of GLSL source in the device, and the fixed keywords that
/// select this variant of it.
/// </summary>
public sealed class Shader : EngineObject
{
    private static readonly Dictionary<string, int> _ids = [];
    private static readonly List<string> _names = [];

    internal Shader(string name, ShaderFamily family)
    {
        Name = name;
        Family = family;
    }

    /// <summary>Defaults for materials that don't set these properties.</summary>
    public static PropertyBlock Globals { get; } = new();

    internal ShaderFamily Family { get; }

    /// <summary>Keywords that this shader always enables.</summary>
    internal UInt128 FixedKeywords { get; init; }

    /// <summary>The default render queue of its materials.</summary>
    public int RenderQueue { get; init; } = 2000;

    public IReadOnlyList<string> Passes { get; init; } = [""];

    /// <summary>Its properties with their default values.</summary>
    public PropertyBlock Defaults { get; init; } = new();

    /// <summary>For cameras with a replacement shader, which only draw objects whose own shader has the tag.</summary>
    public IReadOnlyDictionary<string, string> Tags { get; init; } = new Dictionary<string, string>();

    /// <summary>Null if there is no shader of this name.</summary>
    public static Shader? Find(string name) => ShaderCatalogue.Find(name);

    /// <summary>The id of a property name; valid until the program ends.</summary>
    public static int PropertyId(string name)
    {
        if (_ids.TryGetValue(name, out var id)) return id;
        id = _names.Count;
        _names.Add(name);
        _ids.Add(name, id);
        return id;
    }

    public static void EnableKeyword(string keyword) => Keywords.Global |= Keywords.Bit(keyword);

    public static void DisableKeyword(string keyword) => Keywords.Global &= ~Keywords.Bit(keyword);

    public bool HasProperty(int id) => Defaults.Has(id);
}
