namespace Mirad;

/// <summary>Device functions for code that runs before <see cref="PlatformToGame"/> exists, such as the readers of version files.</summary>
public sealed class GamePlatformToolPlugin : DeviceBridge;
