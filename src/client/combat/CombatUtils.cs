using VeRazov;

namespace Mirad;

/// <summary>Who fights whom, and what a hit does.</summary>
public static partial class CombatUtils
{
    /// <summary>Several players meet on the map.</summary>
    public static bool IsMutilMap() => Unbuilt.Report<bool>();
    /// <summary>Pairs of a property and its value.</summary>
    public static List<List<int>>? GetMonsterAttr(int monster) => Unbuilt.Report<List<List<int>>?>();
    public static void TriggerDead(Character dead, Character? killer) => Unbuilt.Report();
}
