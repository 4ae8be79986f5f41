namespace Mirad;

/// <summary>The device's figures for the game's readers of version files, which run before the game has its <see cref="PlatformToGame"/>.</summary>
public sealed class GamePlatformToolPlugin : DeviceBridge;
