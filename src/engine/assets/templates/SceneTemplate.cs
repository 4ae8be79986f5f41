namespace Mirad.Engine;

/// <summary>The roots of a scene file, cloned by each load.</summary>
internal sealed class SceneTemplate(GameObject[] roots) : EngineObject
{
    public IReadOnlyList<GameObject> Roots => roots;

    protected override void OnReleased()
    {
        foreach (var root in roots) DestroyNow(root);
    }
}
