namespace MapElement;

/// <summary>Marks a position in the map's records; not used by the game.</summary>
public sealed class UseableObjStub : SceneObject;
