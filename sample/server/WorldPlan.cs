namespace Mirad.Sample;

/// <summary>The servers' data about the world, read from the same sources as the client's.</summary>
public sealed record WorldPlan
{
    /// <summary>The map where new characters start, and the default destination.</summary>
    public uint City { get; init; }
    public List<MapPlan> Maps { get; init; } = [];
    public List<CareerPlan> Careers { get; init; } = [];
    public List<SkillPlan> Skills { get; init; } = [];
    public List<BuffPlan> Buffs { get; init; } = [];

    /// <summary>The main tasks; a new hero starts with the first.</summary>
    public List<TaskPlan> Tasks { get; init; } = [];

    /// <summary>The keys that the client XORs its settlements with: the eight numbers in its settings.</summary>
    public List<byte> SettlementKeys { get; init; } = [];
}

/// <param name="ClientRun">The client runs the fight by itself; the servers only handle entering and leaving.</param>
/// <param name="Start">The default entry point (x, z).</param>
public sealed record MapPlan(uint Id, bool ClientRun, float[] Start)
{
    public List<MonsterPlan> Monsters { get; init; } = [];
    public List<PlacedPlan> Npcs { get; init; } = [];
    public List<CollectionPlan> Collections { get; init; } = [];
    public List<SpringPlan> Springs { get; init; } = [];
    public List<GatePlan> Gates { get; init; } = [];
    public List<PadPlan> Pads { get; init; } = [];

    /// <summary>True if the ground point (x, z) is walkable.</summary>
    public Func<float, float, bool> IsWalkable { get; init; } = (_, _) => true;

    /// <summary>The reward for winning a fight that the client ran.</summary>
    public uint Gold { get; init; }
}

/// <param name="Data">The object's id in its table.</param>
/// <param name="Facing">Degrees, 0 is +z.</param>
public sealed record PlacedPlan(uint Data, float X, float Z, float Facing = 0);

/// <param name="Seconds">The time it takes to pick it up.</param>
/// <param name="Pet">The pet that the player gets, likewise relic and shield; 0 for none.</param>
public sealed record CollectionPlan(uint Data, float X, float Z, float Seconds = 0, uint Pet = 0, uint Relic = 0, uint Shield = 0);

/// <param name="Refill">Seconds until it gives its buff again.</param>
public sealed record SpringPlan(uint Data, float X, float Z, int Buff, float Refill);

/// <param name="Target">The map that the gate leads to; Arrival is the entry point (x, z) there.</param>
public sealed record GatePlan(uint Data, float X, float Z, uint Target, float[] Arrival);

/// <summary>A jump pad: throws players from (X, Z) to another point.</summary>
public sealed record PadPlan(float X, float Z, float ToX, float ToZ);

public sealed record MonsterPlan(uint Data, float X, float Z)
{
    public string Name { get; init; } = "";
    public ushort Level { get; init; } = 1;
    public ulong Hp { get; init; } = 1000;
    public byte Group { get; init; } = 1;
    /// <summary>Metres per second.</summary>
    public float Speed { get; init; } = 3;
    /// <summary>Metres.</summary>
    public float Radius { get; init; } = 0.6f;
    /// <summary>It attacks players within this distance, in metres.</summary>
    public float Watch { get; init; } = 8;
    /// <summary>It returns to its spawn point when its enemy is farther than this from there, in metres.</summary>
    public float Leash { get; init; } = 20;
    public uint Skill { get; init; }
    /// <summary>The client shows a boss's health bar as soon as it knows the boss, so only players near it are told.</summary>
    public bool IsBoss { get; init; }
    /// <summary>What it drops.</summary>
    public uint Gold { get; init; }
    /// <summary>Seconds from death to respawn.</summary>
    public float Respawn { get; init; } = 10;
}

/// <param name="Equipment">The equipment of a new character.</param>
public sealed record CareerPlan(uint Id, ulong Hp, List<SlotPlan> Skills, List<uint> Equipment);

public sealed record SlotPlan(byte Slot, uint Skill)
{
    /// <summary>For a skill that only follows another one in a combo, on the same button.</summary>
    public const byte None = 0;

    /// <summary>Slots from here on hold the pet's skills, which have no buttons.</summary>
    public const byte FirstOfPet = 14;
}

/// <param name="Distance">Metres.</param>
/// <param name="Cooldown">Seconds.</param>
/// <param name="Damage">Minimum and maximum of one hit.</param>
/// <param name="Buff">The buff that the caster gets; 0 for none.</param>
public sealed record SkillPlan(uint Id, float Distance, float Cooldown, uint[] Damage, int Buff = 0);

/// <param name="Damage">Factor for the damage that its holder deals.</param>
/// <param name="Heal">Health per second.</param>
public sealed record BuffPlan(int Id, float Seconds, float Damage = 1, float Heal = 0);

/// <param name="Monster">The monster to kill; 0 for a task that is done by talking or gathering at the point (X, Z) of the map.</param>
/// <param name="Next">The next task; 0 for none.</param>
public sealed record TaskPlan(uint Id, uint Count, uint Monster, uint Map, float X, float Z, uint Next);
