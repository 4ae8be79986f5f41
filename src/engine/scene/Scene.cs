namespace Mirad.Engine;

/// <summary>A loaded scene: its name and its root objects.</summary>
internal sealed class Scene(string name)
{
    public string Name => name;
    public List<GameObject> Roots { get; } = [];
}
