/*
 * Places a scene object that reports SpawnPoint as its element type.
 */
namespace MapElement;

public sealed class SpawnPoint : SceneObject
{
    public override ESceneElementType GetElementType() => ESceneElementType.SpawnPoint;
}
