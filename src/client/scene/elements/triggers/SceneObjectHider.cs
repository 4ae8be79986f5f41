using VeRazov;

namespace MapElement;

/// <summary>Fades out a roof or a wall while the player is under it.</summary>
public sealed class SceneObjectHider : SceneryElement
{
    public override ESceneElementType GetElementType() => ESceneElementType.SceneObjectHider;

    private protected override IEnumerable<HideableScenery> Pieces(IEnumerable<GameObject> scenery) =>
        scenery.SelectMany(found => found.GetAllInChildren<MeshRenderer>()).Select(FadingScenery.Of).OfType<FadingScenery>();

    protected override bool Holds(Character character) => m_triggerVolume?.Intersect(character.LogicBodyBounds) ?? false;
}
