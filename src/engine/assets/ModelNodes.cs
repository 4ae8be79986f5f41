using SharpGLTF.Schema2;

namespace Mirad.Engine;

/// <summary>
/// The nodes of a model's scene by name. Clips find transforms by name, so names are made unique among siblings and free of slashes, which
/// files don't guarantee.
/// </summary>
internal sealed class ModelNodes
{
    // As for templates: a stack overflow can't be caught.
    private const int MaxDepth = 200;

    private readonly AssetFile _file;
    private readonly Dictionary<Node, string> _paths = [];

    public ModelNodes(AssetFile file, ModelRoot model)
    {
        _file = file;
        var scene = model.DefaultScene ?? model.LogicalScenes.FirstOrDefault() ?? throw new AssetException($"{file.Place}: the model has no scene.");
        Roots = [.. scene.VisualChildren];
        Add(Roots, "");
    }

    public IReadOnlyList<Node> Roots { get; }

    public string NameOf(Node node) => Path.GetFileName(PathOf(node)) ?? "";

    /// <summary>The path from the model's root. Null for a node outside of the scene.</summary>
    public string? PathOf(Node node) => _paths.GetValueOrDefault(node);

    private void Add(IEnumerable<Node> siblings, string above, int level = 0)
    {
        if (level > MaxDepth)
            throw new AssetException($"{_file.Place}: the nodes of the model have more than {MaxDepth} levels.");
        var taken = new HashSet<string>();
        foreach (var node in siblings)
        {
            var name = string.IsNullOrEmpty(node.Name) ? $"node{node.LogicalIndex}" : node.Name.Replace('/', '_');
            var own = name;
            for (var number = 2; !taken.Add(own); number++) own = $"{name} {number}";
            if (!_paths.TryAdd(node, above + own))
                throw new AssetException($"{_file.Place}: node {node.LogicalIndex} ({name}) is its own ancestor or has two parents.");
            Add(node.VisualChildren, $"{above}{own}/", level + 1);
        }
    }
}
