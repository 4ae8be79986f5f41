namespace Mirad.Engine;

/// <summary>The elements that templates can use in addition to component names.</summary>
public static class TemplateElements
{
    // A renderer's data is its list of materials, but most have only one, so templates may write material="…".
    private static readonly Dictionary<string, string> s_ofRenderers = new()
    {
        ["material"] = "SharedMaterials",
        ["sharedMaterial"] = "SharedMaterials", ["mesh"] = "SharedMesh"
    };

    private static readonly Dictionary<string, TemplateElement> s_byName = new()
    {
        ["MeshRenderer"] = new(typeof(MeshRenderer))
        {
            Companion = typeof(MeshFilter), Prepare = item => item.GetOrAdd<MeshFilter>(),
            ShortNames = s_ofRenderers
        },
        ["SkinnedRenderer"] = new(typeof(SkinnedRenderer)) { ShortNames = s_ofRenderers },
        ["Animation"] = new(typeof(ClipPlayer)) { ReadContent = ClipReader.ReadInto },
        ["ClipPlayer"] = new(typeof(ClipPlayer)) { ReadContent = ClipReader.ReadInto },
        ["Animator"] = new(typeof(Animator)) { ReadContent = ClipReader.ReadInto },
        ["ParticleSystem"] = new(typeof(ParticleSystem)) { Companion = typeof(ParticleRenderer), ShortNames = s_ofRenderers },
    };

    static TemplateElements() => CanvasElements.AddAll();

    /// <summary>Adds or replaces an element.</summary>
    public static void Add(string name, TemplateElement element) => s_byName[name] = element;

    public static TemplateElement? Find(string name)
    {
        if (s_byName.TryGetValue(name, out var known)) return known;
        if (ComponentTypes.Find(name) is not { } type) return null;
        // Subclasses use the short attribute names of their base class.
        var alike = s_byName.Values.FirstOrDefault(element => type.IsSubclassOf(element.Component));
        return s_byName[name] = alike == null ? new(type) : new(type) { ShortNames = alike.ShortNames };
    }

    internal static TemplateElement Of(Type component) => s_byName.Values.FirstOrDefault(element => element.Component == component) ?? new(component);

    public static IEnumerable<string> Names => s_byName.Keys.Concat(ComponentTypes.Names).Concat(["Node", "Use"]).Distinct().Order();
}
