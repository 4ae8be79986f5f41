/*
 * Fixes each platform's number explicitly, gaps included, because servers share them: renumbering
 * an entry would change what they understand.
 */
namespace Mirad.Engine;

/// <summary>Platform numbers as the game's servers know them.</summary>
public enum PlatformId
{
    MacOSEditor = 0, MacOS = 1, Windows = 2, WindowsEditor = 7, IPhone = 8, Android = 11, Linux = 13, LinuxEditor = 16, Web = 17,
    WindowsStoreX86 = 18, WindowsStoreX64 = 19, WindowsStoreArm = 20, Tizen = 23,
    PlayStationVita = 24, PlayStation4 = 25, PlayStationMobile = 26, XboxOne = 27, WiiU = 30, TvOS = 31, Switch = 32,
}
