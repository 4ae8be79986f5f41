namespace MapElement;

/// <summary>A place that the city's robots know.</summary>
public sealed class PlacePoint : SceneObject
{
    public override ESceneElementType GetElementType() => ESceneElementType.PlacePoint;

    // It has no record.
    public override void Serialize(BinaryWriter writer) { }

    public override void Deserialize(BinaryReader reader) { }
}
