namespace Mirad.Engine;

/// <summary>An error in an asset file. The message names the file and line, and what was expected.</summary>
public sealed class AssetException(string message, Exception? inner = null) : Exception(message, inner);
