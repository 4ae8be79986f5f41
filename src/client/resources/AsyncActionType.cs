namespace Mirad;

/// <summary>Whether a load ends with the open bundle itself or with the asset out of it.</summary>
public enum AsyncActionType { LoadBundle, LoadObject }
