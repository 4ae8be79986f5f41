using VeRazov;

namespace Mirad;

/// <summary>
/// Finds fighters a place around their target, so that they surround it instead of standing on each other: on a circle as wide as their reach,
/// first on their own side, then nearer, behind, and farther.
/// </summary>
/// <param name="tries">How many directions are tried on each circle.</param>
/// <param name="degrees">Between two of them.</param>
/// <param name="isFree">May the asker stand on this point?</param>
internal sealed class AttackPlaces<T>(int tries, float degrees, Func<T, Vector2, bool> isFree)
{
    private const float Nearest = 2, Farthest = 10;

    /// <summary>Up to 80 degrees to either side.</summary>
    public static AttackPlaces<T> OfMonsters(Func<T, Vector2, bool> isFree) => new(17, 10, isFree);

    /// <summary>Up to 150 degrees to either side.</summary>
    public static AttackPlaces<T> OfPlayers(Func<T, Vector2, bool> isFree) => new(11, 30, isFree);

    /// <summary>From the target to the fighter. One who stands in its target steps back.</summary>
    public static Vector2 SideOf(Character fighter, Character target) =>
        (fighter.position2d - target.position2d).Normalized is var side && side != Vector2.Zero ? side : -fighter.GetFacingDirection2d();

    /// <summary>Looks in front of the target and behind it, first inwards and then outwards.</summary>
    public Vector3? CalcAttackPos(T asker, Character fighter, Character target, float dis)
    {
        var front = SideOf(fighter, target);
        return CalcPos(asker, target, front, dis, true) ?? CalcPos(asker, target, -front, dis, true)
            ?? CalcPos(asker, target, front, dis, false) ?? CalcPos(asker, target, -front, dis, false);
    }

    /// <param name="loopIn">The circles get narrower; else wider.</param>
    public Vector3? CalcPos(T asker, Character target, Vector2 side, float dis, bool loopIn)
    {
        for (; ; dis += loopIn ? -1 : 1)
        {
            if (OnCircle(asker, target.position2d, side * dis) is { } point) return point.GetTerrainPosition();
            if (loopIn ? dis <= Nearest : dis >= Farthest) return null;
        }
    }

    private Vector2? OnCircle(T asker, Vector2 centre, Vector2 spoke)
    {
        for (int i = 0; i < tries; i++)
        {
            // Straight, a little clockwise, as much the other way, and so on.
            var (sin, cos) = MathF.SinCos((i + 1) / 2 * degrees * (i % 2 == 0 ? -1 : 1) * Numbers.DegreesToRadians);
            var point = centre + new Vector2(spoke.x * cos + spoke.y * sin, spoke.y * cos - spoke.x * sin);
            if (isFree(asker, point)) return point;
        }
        return null;
    }
}
