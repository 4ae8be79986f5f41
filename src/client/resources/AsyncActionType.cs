namespace Mirad;

/// <summary>The result of a load: the open bundle, or an asset from it.</summary>
public enum AsyncActionType { LoadBundle, LoadObject }
