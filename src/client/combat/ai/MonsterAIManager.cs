using VeRazov;

namespace Mirad;

/// <summary>Allots the monsters that fight by themselves their places around whom they attack.</summary>
public sealed class MonsterAIManager : Singleton<MonsterAIManager>
{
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

    /// <summary>Where the monster stands to reach its target. It moves at most once a second.</summary>
    public Vector3 GetAttackPos(MonsterAI ai, Character target, float range)
    {
        var monster = ai.Owner;
        float distance = monster.GetDistance2d(target.position);
        if (distance <= range)
        {
            if (CheckPos(ai, monster.position2d)) return m_attackPos[ai] = monster.position;
            range = distance;
        }
        if (ai.m_getPosTime == 0)
        {
            CalcAttackPos(ai, target, range);
            ai.ResetGetPosTime();
        }
        return m_attackPos.GetValueOrDefault(ai, monster.position);
    }

    private void CalcAttackPos(MonsterAI ai, Character target, float range)
    {
        if (AttackPlaces.Find(ai.Owner, target, range, AttackPlaces.OfMonsters, ai, static (ai, point) => Instance.CheckPos(ai, point), out var place))
            m_attackPos[ai] = place;
    }

    private bool CheckPos(MonsterAI ai, Vector2 point)
    {
        var monster = ai.Owner;
        if (Skill.IsBlocked(point) || GameSceneManager.Instance.navigator?.CanGoDirect(monster.position2d, point, true) == false) return false;
        foreach (var (other, place) in m_attackPos)
            if (other != ai && !NetCmdUtils.CheckCollide(monster, point, other.Owner, place.ToVector2())
                && CombatUtils.IsFriend(monster, other.Owner)) return false;
        return AttackPlaces.IsFreeOfEnemies(monster, point);
    }
}
