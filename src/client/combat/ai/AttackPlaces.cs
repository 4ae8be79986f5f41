using VeRazov;

namespace Mirad;

/// <summary>
/// Finds positions around a target, so that fighters surround it instead of overlapping: on a circle with the radius of their reach,
/// first on their own side, then closer, behind the target, and further away.
/// </summary>
/// <param name="tries">The number of directions to try on each circle.</param>
/// <param name="degrees">The angle between two directions.</param>
/// <param name="isFree">Can the fighter stand on this point?</param>
internal sealed class AttackPlaces<T>(int tries, float degrees, Func<T, Vector2, bool> isFree)
{
    private const float Nearest = 2, Farthest = 10;

    /// <summary>Up to 80 degrees to either side.</summary>
    public static AttackPlaces<T> OfMonsters(Func<T, Vector2, bool> isFree) => new(17, 10, isFree);

    /// <summary>Up to 150 degrees to either side.</summary>
    public static AttackPlaces<T> OfPlayers(Func<T, Vector2, bool> isFree) => new(11, 30, isFree);

    /// <summary>Direction from the target to the fighter. A fighter on the same point steps back.</summary>
    public static Vector2 SideOf(Character fighter, Character target) =>
        (fighter.position2d - target.position2d).Normalized is var side && side != Vector2.Zero ? side : -fighter.GetFacingDirection2d();

    /// <summary>Searches in front of the target and behind it, first inwards and then outwards.</summary>
    public Vector3? CalcAttackPos(T asker, Character fighter, Character target, float dis)
    {
        var front = SideOf(fighter, target);
        return CalcPos(asker, target, front, dis, true) ?? CalcPos(asker, target, -front, dis, true)
            ?? CalcPos(asker, target, front, dis, false) ?? CalcPos(asker, target, -front, dis, false);
    }

    /// <param name="loopIn">The circles get smaller; otherwise larger.</param>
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
        for (var i = 0; i < tries; i++)
        {
            // Alternates between both sides: straight ahead, slightly clockwise, as far the other way, and so on.
            var (sin, cos) = MathF.SinCos((i + 1) / 2 * degrees * (i % 2 == 0 ? -1 : 1) * Numbers.DegreesToRadians);
            var point = centre + new Vector2(spoke.x * cos + spoke.y * sin, spoke.y * cos - spoke.x * sin);
            if (isFree(asker, point)) return point;
        }
        return null;
    }
}
