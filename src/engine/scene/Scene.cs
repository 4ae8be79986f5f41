namespace Mirad.Engine;

/// <summary>A loaded scene: a name and the objects that stand at the top of its trees.</summary>
internal sealed class Scene(string name)
{
    public string Name => name;
    public List<GameObject> Roots { get; } = [];
}
