using VeRazov;

namespace Mirad;

/// <summary>
/// Finds fighters a place around their target, so that they surround it instead of standing on each other: on a circle as wide as their reach,
/// first on their own side, then nearer, behind, and farther.
/// </summary>
internal static class AttackPlaces
{
    private const float Nearest = 2, Farthest = 10;

    /// <param name="Tries">How many directions are tried on each circle.</param>
    /// <param name="Degrees">Between two of them.</param>
    public readonly record struct Fan(int Tries, float Degrees, bool BehindToo);

    /// <summary>Up to 80 degrees to either side.</summary>
    public static readonly Fan OfMonsters = new(17, 10, true);

    public static bool Find<T>(Character owner, Character target, float range, Fan fan, T asker, Func<T, Vector2, bool> isFree, out Vector3 place)
    {
        var (tries, degrees, behindToo) = fan;
        var own = (owner.position2d - target.position2d).Normalized;
        if (own == Vector2.Zero) own = -owner.GetFacingDirection2d();
        var centre = target.position2d;
        // Inwards first, to the last circle that is not wider than the nearest.
        if (Rings(own, -1, out place) || behindToo && Rings(-own, -1, out place)) return true;
        return Rings(own, 1, out place) || behindToo && Rings(-own, 1, out place);

        bool Rings(Vector2 dir, int step, out Vector3 found)
        {
            for (float radius = range; ; radius += step)
            {
                if (Ring(dir, radius, out found)) return true;
                if (step < 0 ? radius <= Nearest : radius >= Farthest) return false;
            }
        }

        bool Ring(Vector2 dir, float radius, out Vector3 found)
        {
            for (int i = 0; i < tries; i++)
            {
                // Ahead, a little to one side, as much to the other, and so on.
                float angle = (i + 1) / 2 * degrees * (i % 2 == 0 ? -1 : 1) * Numbers.DegreesToRadians;
                var (sin, cos) = MathF.SinCos(angle);
                var point = centre + new Vector2(dir.x * cos - dir.y * sin, dir.x * sin + dir.y * cos) * radius;
                if (!isFree(asker, point)) continue;
                found = point.GetTerrainPosition();
                return true;
            }
            found = default;
            return false;
        }
    }

    /// <summary>Is nobody of the other side in the way there?</summary>
    public static bool IsFreeOfEnemies(Character owner, Vector2 point)
    {
        foreach (ulong code in owner.GetTargetList((int)Force.Enemy))
            if (GameSceneManager.Instance.FindEntity(code) is Character enemy && !enemy.IsDead()
                && !NetCmdUtils.CheckCollide(owner.CollideRadius, point, enemy.CollideRadius, enemy.position2d)) return false;
        return true;
    }
}
