namespace Mirad.Engine;

/// <summary>
/// A way to draw surfaces. The catalogue knows all of them by name; a name stands for a family of GLSL source in the
/// device and the fixed options that make it this member of the family.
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

    /// <summary>Properties that hold for every material that doesn't set its own.</summary>
    public static PropertyBlock Globals { get; } = new();

    internal ShaderFamily Family { get; }

    /// <summary>Keywords that are always on in this shader.</summary>
    internal UInt128 FixedKeywords { get; init; }

    /// <summary>Where its materials stand in the draw order unless they say otherwise.</summary>
    public int RenderQueue { get; init; } = 2000;

    public IReadOnlyList<string> Passes { get; init; } = [""];

    /// <summary>Its properties with the values that a new material shows.</summary>
    public PropertyBlock Defaults { get; init; } = new();

    /// <summary>For cameras that draw with a replacement shader: only objects whose own shader carries the tag are drawn.</summary>
    public IReadOnlyDictionary<string, string> Tags { get; init; } = new Dictionary<string, string>();

    /// <summary>Null when no shader has this name.</summary>
    public static Shader? Find(string name) => ShaderCatalogue.Find(name);

    /// <summary>The number under which materials keep the property of this name; the same for the whole run.</summary>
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
