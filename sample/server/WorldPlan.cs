namespace Mirad.Sample;

/// <summary>What the servers know of the world. It is read from the same sources as the client's data.</summary>
public sealed record WorldPlan
{
    /// <summary>The map that a new character starts in, and to which everybody returns.</summary>
    public uint City { get; init; }
    public List<MapPlan> Maps { get; init; } = [];
    public List<CareerPlan> Careers { get; init; } = [];
    public List<SkillPlan> Skills { get; init; } = [];
    public List<BuffPlan> Buffs { get; init; } = [];

    /// <summary>A new hero begins with the first.</summary>
    public List<TaskPlan> Tasks { get; init; } = [];

    /// <summary>What the client scrambles its settlements with: the same eight numbers as in its settings.</summary>
    public List<byte> SettlementKeys { get; init; } = [];
}

/// <param name="ClientRun">The client runs the fight there alone; the servers only let it in and out.</param>
/// <param name="Start">Ground point (x, z) of those who enter without another one.</param>
public sealed record MapPlan(uint Id, bool ClientRun, float[] Start)
{
    public List<MonsterPlan> Monsters { get; init; } = [];
    public List<PlacedPlan> Npcs { get; init; } = [];
    public List<CollectionPlan> Collections { get; init; } = [];
    public List<SpringPlan> Springs { get; init; } = [];
    public List<GatePlan> Gates { get; init; } = [];
    public List<PadPlan> Pads { get; init; } = [];

    /// <summary>Tells of a ground point (x, z) whether one can walk there.</summary>
    public Func<float, float, bool> IsWalkable { get; init; } = (_, _) => true;

    /// <summary>What a fight that the client has run there brings when it is won.</summary>
    public uint Gold { get; init; }
}

/// <param name="Data">The row of the table that describes the thing.</param>
/// <param name="Facing">Radians, 0 is +z.</param>
public sealed record PlacedPlan(uint Data, float X, float Z, float Facing = 0);

/// <param name="Seconds">How long picking it up takes.</param>
/// <param name="Pet">Follows whoever picks it up, as relic and shield do; 0 for none.</param>
public sealed record CollectionPlan(uint Data, float X, float Z, float Seconds = 0, uint Pet = 0, uint Relic = 0, uint Shield = 0);

/// <param name="Refill">Seconds until it gives its buff again.</param>
public sealed record SpringPlan(uint Data, float X, float Z, int Buff, float Refill);

/// <param name="Target">The map behind the gate, and the point where one arrives there.</param>
public sealed record GatePlan(uint Data, float X, float Z, uint Target, float[] Arrival);

/// <summary>Throws those who step on it from the point (X, Z) to another.</summary>
public sealed record PadPlan(float X, float Z, float ToX, float ToZ);

public sealed record MonsterPlan(uint Data, float X, float Z)
{
    public string Name { get; init; } = "";
    public ushort Level { get; init; } = 1;
    public ulong Hp { get; init; } = 1000;
    public byte Group { get; init; } = 1;
    /// <summary>Metres a second.</summary>
    public float Speed { get; init; } = 3;
    /// <summary>Half its width, in metres.</summary>
    public float Radius { get; init; } = 0.6f;
    /// <summary>A player who comes that near is attacked.</summary>
    public float Watch { get; init; } = 8;
    /// <summary>So far from its place it gives up and goes home.</summary>
    public float Leash { get; init; } = 20;
    public uint Skill { get; init; }
    /// <summary>The client shows the health of a boss as soon as it knows of it, so only those near it are told.</summary>
    public bool IsBoss { get; init; }
    /// <summary>What it leaves behind.</summary>
    public uint Gold { get; init; }
    /// <summary>Seconds from death to the next one.</summary>
    public float Respawn { get; init; } = 10;
}

/// <param name="Equipment">What a new character wears.</param>
public sealed record CareerPlan(uint Id, ulong Hp, List<SlotPlan> Skills, List<uint> Equipment);

public sealed record SlotPlan(byte Slot, uint Skill)
{
    /// <summary>From here on it is the pet that casts, and no button.</summary>
    public const byte FirstOfPet = 14;
}

/// <param name="Distance">Metres.</param>
/// <param name="Cooldown">Seconds.</param>
/// <param name="Damage">The least and the most of one hit.</param>
/// <param name="Buff">A buff that the skill gives to its caster, or 0.</param>
public sealed record SkillPlan(uint Id, float Distance, float Cooldown, uint[] Damage, int Buff = 0);

/// <param name="Damage">What the holder's damage is multiplied with.</param>
/// <param name="Heal">Health a second.</param>
public sealed record BuffPlan(int Id, float Seconds, float Damage = 1, float Heal = 0);

/// <param name="Monster">What has to be slain; 0 for a task that is done by talking or working at the point (X, Z) of the map.</param>
/// <param name="Next">The task that follows, 0 for none.</param>
public sealed record TaskPlan(uint Id, uint Count, uint Monster, uint Map, float X, float Z, uint Next);
