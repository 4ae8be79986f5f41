namespace MapElement;

/// <summary>Marks a place in the map's records; the game makes nothing of it.</summary>
public sealed class UseableObjStub : SceneObject;
