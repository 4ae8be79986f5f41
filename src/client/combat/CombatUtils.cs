using VeRazov;

namespace Mirad;

/// <summary>Who fights whom, and what a hit does.</summary>
public static partial class CombatUtils
{
    public static bool IsFriend(Character? a, Character? b)
    {
        Unbuilt.Report();
        return ReferenceEquals(a, b);
    }

    public static bool IsFriendMonster(Character? c)
    {
        Unbuilt.Report();
        return false;
    }

    public static bool IsNeutrality(Character? a, Character? b)
    {
        Unbuilt.Report();
        return false;
    }
}
