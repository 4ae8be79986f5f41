namespace MapElement;

/// <summary>Hides parts of the scenery while the player is inside.</summary>
public sealed class SceneObjectTrigger : SceneryElement
{
    public override ESceneElementType GetElementType() => ESceneElementType.SceneObjectTrigger;

    private protected override IEnumerable<HideableScenery> Pieces(IEnumerable<GameObject> scenery) =>
        scenery.Select(found => found.GetOrAdd<LayeredScenery>());
}
