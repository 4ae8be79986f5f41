using VeRazov;

namespace Mirad;

/// <summary>Assigns positions around their targets to monsters with an AI.</summary>
public sealed class MonsterAIManager : Singleton<MonsterAIManager>
{
    private static readonly AttackPlaces<MonsterAI> s_places = AttackPlaces<MonsterAI>.OfMonsters(static (ai, point) => Instance.CheckPos(ai, point));

    private readonly Dictionary<MonsterAI, Vector3> m_attackPos = [];
    private readonly List<MonsterAI> m_aiList = [];

    public void Add(MonsterAI ai)
    {
        if (!m_aiList.Contains(ai)) m_aiList.Add(ai);
    }

    public void Remove(MonsterAI ai)
    {
        m_aiList.Remove(ai);
        m_attackPos.Remove(ai);
    }

    public void Clear()
    {
        m_aiList.Clear();
        m_attackPos.Clear();
    }

    /// <summary>The position from which the monster can reach its target. It changes at most once a second.</summary>
    public Vector3 GetAttackPos(MonsterAI ai, Character target, float range)
    {
        var monster = ai.Owner;
        var distance = monster.GetDistance2d(target.position);
        if (distance <= range)
        {
            if (CheckPos(ai, monster.position2d)) return m_attackPos[ai] = monster.position;
            range = distance;
        }
        else if (!CanGoDirect(monster, target.position2d))
        {
            // Around a corner it has to come up to the target first, and keeps nobody from standing there.
            m_attackPos.Remove(ai);
            ai.m_getPosTime = 0;
            return target.position;
        }
        if (ai.m_getPosTime == 0)
        {
            UpdateAttackPos(ai, target, range);
            ai.ResetGetPosTime();
        }
        return m_attackPos.GetValueOrDefault(ai, monster.position);
    }

    /// <summary>Searches for a new position immediately. If there is none, the old one is kept.</summary>
    public void UpdateAttackPos(MonsterAI ai, Character tar, float dis)
    {
        if (s_places.CalcAttackPos(ai, ai.Owner, tar, dis) is { } place) m_attackPos[ai] = place;
    }

    private static bool CanGoDirect(Character monster, Vector2 point) =>
        GameSceneManager.Instance.navigator?.CanGoDirect(monster.position2d, point, true) != false;

    private bool CheckPos(MonsterAI ai, Vector2 point)
    {
        var monster = ai.Owner;
        if (Skill.IsBlocked(point) || !CanGoDirect(monster, point)) return false;
        foreach (var (other, place) in m_attackPos)
            if (other != ai && !NetCmdUtils.CheckCollide(monster, point, other.Owner, place.ToVector2())
                && CombatUtils.IsFriend(monster, other.Owner)) return false;
        return IsFreeOfEnemies(monster, point);
    }

    /// <summary>A monster may overlap its enemies, as long as neither covers the other's centre.</summary>
    internal static bool IsFreeOfEnemies(Character monster, Vector2 point)
    {
        foreach (var code in monster.GetTargetList((int)Force.Enemy))
            if (GameSceneManager.Instance.FindEntity(code) is Character enemy && !enemy.IsDead()
                && Vector2.Distance(point, enemy.position2d) <= Math.Max(monster.CollideRadius, enemy.CollideRadius))
                return false;
        return true;
    }
}
