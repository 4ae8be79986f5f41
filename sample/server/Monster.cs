using Network.Messages;

namespace Mirad.Sample;

/// <summary>Waits at its spawn point and attacks players who come near.</summary>
public sealed class Monster(uint id, MonsterPlan plan) : Actor(Codes.Monster(id), plan.Name, plan.Hp)
{
    private const float StepLength = 2; // Metres; a walk is sent to the clients in steps of this length.
    private const float ArrivalTolerance = 0.05f, PlayerRadius = 0.3f;
    private const float RangeShare = 0.9f; // Share of the skill's range at which it stands from its enemy.
    private const int Directions = 16;

    // Where it stands or is walking to; other monsters keep clear of it.
    private (float X, float Z) _reserved = (plan.X, plan.Z);
    private float _toX, _toZ;
    private double _nextThinkAt;

    public MonsterPlan Plan => plan;

    /// <summary>The players who have hit it. Its death counts for all of them, whoever strikes last.</summary>
    public HashSet<Player> Hunters { get; } = [];

    private bool IsWalking => DistanceTo(_toX, _toZ) > ArrivalTolerance;

    public static Monster Create(uint id, MonsterPlan plan) =>
        new(id, plan) { X = plan.X, Z = plan.Z, _toX = plan.X, _toZ = plan.Z, Hp = plan.Hp };

    public LookInfoMonster Look() => new()
    {
        m_id = Code, m_dataID = plan.Data, m_level = plan.Level, m_x = X, m_y = Z,
        m_move_speed = (uint)(plan.Speed * 100), m_hp = Hp, m_maxhp = MaxHp, m_hp_count = 1, m_group = plan.Group,
    };

    public void Think(GameMap map, SkillPlan? skill, float passed, double now)
    {
        var wasWalking = IsWalking;
        UpdateWalk(passed);
        if (now < _nextThinkAt || IsWalking) return;
        _nextThinkAt = now + 0.3;

        var enemy = map.Players.Where(player => !player.IsDead && Notices(player)).MinBy(DistanceTo);
        if (enemy == null || skill == null || enemy.DistanceTo(plan.X, plan.Z) > plan.Leash)
        {
            _reserved = (plan.X, plan.Z);
            if (DistanceTo(plan.X, plan.Z) > ArrivalTolerance) StartStep(map, plan.X, plan.Z);
            return;
        }
        var (x, z) = ChooseAttackPosition(enemy, skill.Distance, map);
        if (DistanceTo(x, z) > ArrivalTolerance)
        {
            StartStep(map, x, z);
            return;
        }
        // Clients still see it walking in this moment, and would leave out the bite.
        if (wasWalking || DistanceTo(enemy) > skill.Distance) return;
        StartCast(skill, now);
        // The message's position is the direction of the attack.
        var (aimX, aimZ) = MathF.SinCos(MathF.Atan2(enemy.X - X, enemy.Z - Z));
        map.Send(new GS2U_UseSkill { m_attackerid = Code, m_skillid = skill.Id, m_pos_x = aimX, m_pos_y = aimZ, m_targetList = [enemy.Code] });
        _nextThinkAt = now + skill.Cooldown;
    }

    /// <summary>Who hits it from afar is noticed further away, but not from everywhere: it would follow the slain to where they revive.</summary>
    private bool Notices(Player player) => DistanceTo(player) <= plan.Watch * (Hunters.Contains(player) ? 2 : 1);

    /// <summary>Where it attacks from: its current position if possible, otherwise the nearest free point on a ring around the enemy.</summary>
    private (float X, float Z) ChooseAttackPosition(Player enemy, float reach, GameMap map)
    {
        bool IsFree(float x, float z) => enemy.DistanceTo(x, z) >= plan.Radius + PlayerRadius && map.Monsters.All(other =>
            other == this || float.Hypot(other._reserved.X - x, other._reserved.Z - z) >= plan.Radius + other.Plan.Radius);

        if (DistanceTo(enemy) <= reach && IsFree(X, Z)) return _reserved = (X, Z);
        var own = MathF.Atan2(X - enemy.X, Z - enemy.Z);
        for (var i = 0; i < Directions; i++)
        {
            // Starts on its own side, then alternates left and right.
            var (sin, cos) = MathF.SinCos(own + (i + 1) / 2 * (i % 2 == 0 ? 1 : -1) * MathF.Tau / Directions);
            var (x, z) = (enemy.X + sin * reach * RangeShare, enemy.Z + cos * reach * RangeShare);
            if (IsFree(x, z)) return _reserved = (x, z);
        }
        // All are taken, so it waits.
        return _reserved = (X, Z);
    }

    /// <summary>Starts walking towards the point, at most one step at a time.</summary>
    private void StartStep(GameMap map, float x, float z)
    {
        var part = Math.Min(StepLength / DistanceTo(x, z), 1);
        (_toX, _toZ) = (X + (x - X) * part, Z + (z - Z) * part);
        map.Send(new GS2U_MoveInfo { m_id = Code, m_posX = (int)(X * 100), m_posY = (int)(Z * 100), m_posInfos = [Point(X, Z), Point(_toX, _toZ)] });
    }

    private void UpdateWalk(float passed)
    {
        var distance = DistanceTo(_toX, _toZ);
        var part = distance <= plan.Speed * passed ? 1 : plan.Speed * passed / distance;
        X += (_toX - X) * part;
        Z += (_toZ - Z) * part;
    }
}
