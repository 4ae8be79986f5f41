using Network.Messages;

namespace Mirad.Sample;

/// <summary>Waits at its place, goes for players who come near, and fights them.</summary>
public sealed class Monster(uint id, MonsterPlan plan) : Actor(Codes.Monster(id), plan.Name, plan.Hp)
{
    private const float StepLength = 2; // Others learn of a walk in pieces of this many metres.
    private const float Near = 0.05f, PlayerRadius = 0.3f;
    private const float Ring = 0.9f;    // Of its reach: so far from its enemy it stands.
    private const int Directions = 16;

    // Where it stands or is going to, so that the others keep off.
    private (float X, float Z) _place = (plan.X, plan.Z);
    private float _toX, _toZ;
    private double _thinkAt;

    public MonsterPlan Plan => plan;

    private bool IsWalking => DistanceTo(_toX, _toZ) > Near;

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
            _place = (plan.X, plan.Z);
            if (DistanceTo(plan.X, plan.Z) > 0.5f) Go(map, plan.X, plan.Z);
            return;
        }
        var (x, z) = PlaceAt(enemy, skill.Distance, map);
        if (DistanceTo(x, z) > Near)
        {
            Go(map, x, z);
            return;
        }
        if (DistanceTo(enemy) > skill.Distance) return;
        Begin(skill, now);
        // What the message calls a position is the direction of the blow.
        var (aimX, aimZ) = MathF.SinCos(MathF.Atan2(enemy.X - X, enemy.Z - Z));
        map.Send(new GS2U_UseSkill { m_attackerid = Code, m_skillid = skill.Id, m_pos_x = aimX, m_pos_y = aimZ, m_targetList = [enemy.Code] });
        _thinkAt = now + skill.Cooldown;
    }

    /// <summary>Where it strikes from: where it stands if it can, or else the nearest free place on a ring around the enemy.</summary>
    private (float X, float Z) PlaceAt(Player enemy, float reach, GameMap map)
    {
        bool IsFree(float x, float z) => enemy.DistanceTo(x, z) >= plan.Radius + PlayerRadius && map.Monsters.All(other =>
            other == this || float.Hypot(other._place.X - x, other._place.Z - z) >= plan.Radius + other.Plan.Radius);

        if (DistanceTo(enemy) <= reach && IsFree(X, Z)) return _place = (X, Z);
        var own = MathF.Atan2(X - enemy.X, Z - enemy.Z);
        for (var i = 0; i < Directions; i++)
        {
            // Its own side first, then further and further to the left and right.
            var (sin, cos) = MathF.SinCos(own + (i + 1) / 2 * (i % 2 == 0 ? 1 : -1) * MathF.Tau / Directions);
            var (x, z) = (enemy.X + sin * reach * Ring, enemy.Z + cos * reach * Ring);
            if (IsFree(x, z)) return _place = (x, z);
        }
        // All are taken: it waits for its turn.
        return _place = (X, Z);
    }

    /// <summary>Sets off towards the point, but no more than a step at a time.</summary>
    private void Go(GameMap map, float x, float z)
    {
        var part = Math.Min(StepLength / DistanceTo(x, z), 1);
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
