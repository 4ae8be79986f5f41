namespace Mirad;

/// <summary>What the local player does.</summary>
public static partial class LuaCallCS
{
    /// <summary>Ends the walk that the game leads the player on.</summary>
    public static void LocalPlayerStop() => Unbuilt.Report();
}
