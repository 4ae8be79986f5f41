namespace MapElement;

/// <summary>Creates its door when the map is entered.</summary>
public sealed class TransferDoorTrap : SceneObject
{
    public override ESceneElementType GetElementType() => ESceneElementType.TransferDoorTrap;
}
