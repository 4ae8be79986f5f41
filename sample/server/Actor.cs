using Network.Messages;

namespace Mirad.Sample;

/// <summary>A player or monster on a map.</summary>
public abstract class Actor(ulong code, string name, ulong maxHp)
{
    private readonly Dictionary<int, Buff> _buffs = [];

    public ulong Code { get; } = code;
    public string Name { get; } = name;
    public ulong MaxHp { get; } = maxHp;
    public float X { get; set; }
    public float Z { get; set; }
    public ulong Hp { get; set; }
    public bool IsDead => Hp == 0;
    public string SlainBy { get; set; } = "";

    /// <summary>The last skill that was cast.</summary>
    public Cast? Cast { get; private set; }

    // The last cast of each skill: a pet's skills are cast in its player's name, at the same time as the player's own.
    private readonly Dictionary<uint, Cast> _casts = [];

    public sealed record Buff(ulong Id, ulong Caster, BuffPlan Plan, double Until);

    public IReadOnlyCollection<Buff> Buffs => _buffs.Values;
    public float DamageFactor => _buffs.Values.Aggregate(1f, (factor, buff) => factor * buff.Plan.Damage);

    public float DistanceTo(Actor other) => DistanceTo(other.X, other.Z);
    public float DistanceTo(float x, float z) => MathF.Sqrt((X - x) * (X - x) + (Z - z) * (Z - z));

    public void StartCast(SkillPlan skill, double now) => Cast = _casts[skill.Id] = new(skill, now);

    /// <summary>The last cast of this skill; null if it was never cast.</summary>
    public Cast? CastOf(uint skill) => _casts.GetValueOrDefault(skill);

    public void Add(Buff buff) => _buffs[buff.Plan.Id] = buff;
    public void Remove(Buff buff) => _buffs.Remove(buff.Plan.Id);

    public static PosInfo Point(float x, float z) => new() { m_x = (int)(x * 100), m_y = (int)(z * 100) };
}

/// <summary>A skill that was cast, and the targets that each of its hits has struck.</summary>
public sealed class Cast(SkillPlan skill, double at)
{
    private const double MaxFlightTime = 6;
    private readonly HashSet<(uint Hit, ulong Target)> _struck = [];

    public SkillPlan Skill => skill;

    /// <summary>True the first time that a hit strikes this target, as long as the skill can still be active.</summary>
    public bool TryHit(uint hit, ulong target, double now) => now - at < MaxFlightTime && _struck.Add((hit, target));
}
