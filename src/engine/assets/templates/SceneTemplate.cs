namespace Mirad.Engine;

/// <summary>A scene as it was written, ready to be loaded any number of times.</summary>
internal sealed class SceneTemplate(GameObject[] roots) : EngineObject
{
    public IReadOnlyList<GameObject> Roots => roots;

    protected override void OnReleased()
    {
        foreach (var root in roots) DestroyNow(root);
    }
}
