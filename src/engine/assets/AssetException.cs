namespace Mirad.Engine;

/// <summary>A mistake in an asset's file. The message names the place and what would have been right.</summary>
public sealed class AssetException(string message, Exception? inner = null) : Exception(message, inner);
