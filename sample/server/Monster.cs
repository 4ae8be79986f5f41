using Network.Messages;

namespace Mirad.Sample;

/// <summary>Waits at its place, goes for players who come near, and fights them.</summary>
public sealed class Monster(uint id, MonsterPlan plan) : Actor(Codes.Monster(id), plan.Name, plan.Hp)
{
    private const float StepLength = 2; // Others learn of a walk in pieces of this many metres.

    private float _toX, _toZ;
    private double _thinkAt;

    public MonsterPlan Plan => plan;

    private bool IsWalking => DistanceTo(_toX, _toZ) > 0.05f;

    public static Monster Place(uint id, MonsterPlan plan) =>
        new(id, plan) { X = plan.X, Z = plan.Z, _toX = plan.X, _toZ = plan.Z, Hp = plan.Hp };

    public LookInfoMonster Look() => new()
    {
        m_id = Code, m_dataID = plan.Data, m_level = plan.Level, m_x = X, m_y = Z,
        m_move_speed = (uint)(plan.Speed * 100), m_hp = Hp, m_maxhp = MaxHp, m_hp_count = 1, m_group = plan.Group,
    };

    public void Think(GameMap map, SkillPlan? skill, float passed, double now)
    {
        Walk(passed);
        if (now < _thinkAt || IsWalking) return;
        _thinkAt = now + 0.3;

        var enemy = map.NearestPlayer(this);
        if (enemy == null || skill == null || enemy.DistanceTo(plan.X, plan.Z) > plan.Leash || DistanceTo(enemy) > plan.Watch)
        {
            if (DistanceTo(plan.X, plan.Z) > 0.5f) Go(map, plan.X, plan.Z, 0);
            return;
        }
        if (DistanceTo(enemy) > skill.Distance)
        {
            Go(map, enemy.X, enemy.Z, skill.Distance * 0.8f);
            return;
        }
        Begin(skill, now);
        map.Send(new GS2U_UseSkill { m_attackerid = Code, m_skillid = skill.Id, m_pos_x = enemy.X, m_pos_y = enemy.Z, m_targetList = [enemy.Code] });
        _thinkAt = now + skill.Cooldown;
    }

    /// <summary>Sets off towards the point, as far as it wants to come near it, but no more than a step at a time.</summary>
    private void Go(GameMap map, float x, float z, float keep)
    {
        var distance = DistanceTo(x, z);
        var part = Math.Min(StepLength, distance - keep) / distance;
        (_toX, _toZ) = (X + (x - X) * part, Z + (z - Z) * part);
        map.Send(new GS2U_MoveInfo { m_id = Code, m_posX = (int)(X * 100), m_posY = (int)(Z * 100), m_posInfos = [Point(X, Z), Point(_toX, _toZ)] });
    }

    private void Walk(float passed)
    {
        var distance = DistanceTo(_toX, _toZ);
        var part = distance <= plan.Speed * passed ? 1 : plan.Speed * passed / distance;
        X += (_toX - X) * part;
        Z += (_toZ - Z) * part;
    }
}
