namespace Mirad.Engine;

/// <summary>The numbers that the game's servers know the platforms by.</summary>
public enum PlatformId { MacOSEditor = 0, MacOS = 1, Windows = 2, WindowsEditor = 7, IPhone = 8, Android = 11, Linux = 13, LinuxEditor = 16, Web = 17 }
