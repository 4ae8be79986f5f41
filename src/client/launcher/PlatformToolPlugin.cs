namespace Launcher;

/// <summary>What the launcher needs of the machine.</summary>
public static class PlatformToolPlugin
{
    public static void StopPointer() { }
}
