/*
 * Ranks entity codes by distance, direction, health or kind. SortTargetList reorders a whole list
 * in place with the two-code comparisons, while the public methods that take a list and return a
 * code find one target in a single pass through Least. A comparison receives just two codes, so
 * those based on distance or direction read the shared m_sortUser, which must be set before they
 * run. The picking methods get their user as an argument and don't touch it.
 */
using VeRazov;

namespace Mirad;

// The order of possible targets. A comparison below 0 prefers the left one; methods that pick a target return 0 when none is in the scene.
public static partial class CombatUtils
{
    // From where the comparisons measure.
    private static Character? m_sortUser;

    private static Character? Find(ulong code) => Scene.FindEntity(code) as Character;

    private static float SquaredDistance(Character from, Character to) => (to.position2d - from.position2d).LengthSquared;
    /// <summary>
    /// 1 is straight ahead and -1 directly behind for a direction of length 1. Another length
    /// scales the results alike and keeps their order.
    /// </summary>
    private static float Alignment(Character from, Character to, Vector2 dir) => Vector2.Dot((to.position2d - from.position2d).Normalized, dir);
    private static float Health(Character target) => (float)target.BattleHp / target.MaxHP;

    public static void SortTargetList(Character user, SearchRule search, List<ulong> characters)
    {
        // Must be set before sorting, since the comparisons read it.
        m_sortUser = GetCheckTarget(user);
        characters.Sort(search switch
        {
            SearchRule.DirNear => SortDirNear,
            SearchRule.HpMin => SortHPMin,
            SearchRule.HpMax => SortHPMax,
            SearchRule.DisFar => SortDisFar,
            _ => (Comparison<ulong>)SortDefault,
        });
    }

    private static int SortDefault(ulong l, ulong r) => LesserFirst(l, r, static other => SquaredDistance(m_sortUser!, other));
    /// <summary>
    /// Swapping the arguments reverses the order, so the farthest comes first.
    /// </summary>
    private static int SortDisFar(ulong l, ulong r) => SortDefault(r, l);
    private static int SortDirNear(ulong l, ulong r) => LesserFirst(l, r, static other => -Alignment(m_sortUser!, other, PlayerController.curDir));
    private static int SortHPMin(ulong l, ulong r) => LesserFirst(l, r, Health);
    private static int SortHPMax(ulong l, ulong r) => SortHPMin(r, l);
    private static int CompareMinHP(ulong l, ulong r) => Scene.IsPvPGuide ? LesserFirst(l, r, static other => other.MaxHP) : 0;
    /// <summary>
    /// False sorts before true, so the negation puts monsters first.
    /// </summary>
    private static int CompareMonster(ulong l, ulong r) => LesserFirst(l, r, static other => !other.IsMonster());
    private static int ComparePlayer(ulong l, ulong r) => LesserFirst(l, r, static other => !other.IsPlayer());

    /// <summary>
    /// A code that no longer leads to a character compares as equal to any other instead of
    /// failing.
    /// </summary>
    private static int LesserFirst<T>(ulong l, ulong r, Func<Character, T> key) where T : IComparable<T> =>
        Find(l) is { } left && Find(r) is { } right ? key(left).CompareTo(key(right)) : 0;

    // The player's setting has priority, then the direction of the control pad, then the distance.
    private static int SortFinal(ulong l, ulong r)
    {
        var order = GameSettingManager.Instance.TargetSelectSetting switch
        {
            GameSettingManager.ETargetSelectSetting.Player => ComparePlayer(l, r) is not 0 and var kind ? kind : CompareMinHP(l, r),
            GameSettingManager.ETargetSelectSetting.Monster => CompareMonster(l, r),
            _ => 0,
        };
        // Decides between targets the setting ranks equal, such as two monsters when monsters are
        // preferred. A zero direction gives no preference, so distance decides.
        if (order == 0 && PlayerController.curDir != Vector2.Zero) order = SortDirNear(l, r);
        return order != 0 ? order : SortDefault(l, r);
    }

    /// <summary>The nearest.</summary>
    public static ulong SortDefault(List<ulong> list, Character user) => Least(list, user, SquaredDistance);

    public static ulong SortDisFar(List<ulong> list, Character user) => Least(list, user, static (from, other) => -SquaredDistance(from, other));

    /// <summary>The target closest to that direction.</summary>
    public static ulong SortDirNear(List<ulong> list, Character user, Vector2 dir) =>
        Least(list, (user, dir), static (view, other) => -Alignment(view.user, other, view.dir));

    /// <summary>The target with the lowest percentage of health.</summary>
    public static ulong SortHPMin(List<ulong> list) => Least(list, 1, SignedHealth);

    public static ulong SortHPMax(List<ulong> list) => Least(list, -1, SignedHealth);

    /// <summary>
    /// A sign of -1 turns the search for the least into one for the most: 0.9 becomes -0.9, which
    /// is below -0.3.
    /// </summary>
    private static float SignedHealth(int sign, Character other) => sign * Health(other);

    // Of equals, the last.
    private static ulong Least<T>(List<ulong> list, T given, Func<T, Character, float> key)
    {
        (ulong best, var least) = (0, float.MaxValue);
        // Codes without a character are skipped, so an empty list or one with no character found
        // returns the initial 0.
        foreach (var code in list)
            if (Find(code) is { } other && key(given, other) is var value && value <= least)
                (best, least) = (code, value);
        return best;
    }
}
