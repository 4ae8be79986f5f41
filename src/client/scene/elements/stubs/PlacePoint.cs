namespace MapElement;

/// <summary>A position used by the city's robots.</summary>
public sealed class PlacePoint : SceneObject
{
    public override ESceneElementType GetElementType() => ESceneElementType.PlacePoint;

    // It has no record.
    public override void Serialize(BinaryWriter writer) { }

    public override void Deserialize(BinaryReader reader) { }
}
