using VeRazov;

namespace Mirad;

/// <summary>Assigns positions around their targets to pets and to characters with a behaviour tree.</summary>
public sealed class MonsterPosManager : Singleton<MonsterPosManager>
{
    private static readonly TimeSpan Kept = TimeSpan.FromSeconds(1);
    private static readonly AttackPlaces<Character> s_places =
        AttackPlaces<Character>.OfMonsters(static (who, point) => Instance.CheckPos(who, point));

    private readonly Dictionary<ulong, Vector3> m_attackPos = [];
    private readonly Dictionary<ulong, DateTime> m_getPosTime = [];

    /// <summary>The position from which the fighter can reach its target; zero when there is no room. It changes at most once a second.</summary>
    public Vector3 GetAttackPos(Character owner, Character tar, float range)
    {
        if (m_getPosTime.TryGetValue(owner.code, out var time) && WallClock.Now - time < Kept)
            return m_attackPos[owner.code];
        if (s_places.CalcAttackPos(owner, owner, tar, range) is not { } place) return Vector3.Zero;
        m_getPosTime[owner.code] = WallClock.Now;
        return m_attackPos[owner.code] = place;
    }

    private bool CheckPos(Character owner, Vector2 point)
    {
        var scene = GameSceneManager.Instance;
        // Characters created by the client are on a stage, where the map's ground doesn't matter.
        if (!owner.IsCreateCharacter())
        {
            if (Skill.IsBlocked(point)) return false;
            if (!owner.IsGuidePlayer() && scene.navigator?.CanGoDirect(owner.position2d, point, true) == false)
                return false;
        }
        foreach (var (code, place) in m_attackPos)
            if (code != owner.code && scene.FindEntity(code) is Character other
                && !NetCmdUtils.CheckCollide(owner, point, other, place.ToVector2())) return false;
        return MonsterAIManager.IsFreeOfEnemies(owner, point);
    }
}
