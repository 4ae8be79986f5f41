using Network.Messages;

namespace Mirad.Sample;

/// <summary>A character in the world. It stays for a while after a lost connection, so that the client can reconnect.</summary>
public sealed class Player(Hero hero, CareerPlan career) : Actor(Codes.Player(hero.Id), hero.Name, career.Hp)
{
    /// <summary>Centimetres per second.</summary>
    public const int Speed = 500, RidingSpeed = 800;

    /// <summary>Everybody owns the first row of both tables.</summary>
    public const uint Mount = 1, Wings = 1;

    /// <summary>All players share one camp, whichever they chose; camp 1 is the monsters'.</summary>
    public const byte Camp = 2;

    private readonly Dictionary<uint, double> _readyAt = [];

    public Hero Hero => hero;
    public CareerPlan Career => career;
    public GameMap Map { get; set; } = null!;

    /// <summary>Null while the connection is lost.</summary>
    public Peer? Peer { get; set; }
    public double DisconnectedAt { get; set; }

    /// <summary>The identity of the login that plays it.</summary>
    public int Login { get; set; }

    /// <summary>When the last message came from its client.</summary>
    public double HeardAt { get; set; }

    /// <summary>True until the client asks for the objects on its new map.</summary>
    public bool IsEntering { get; set; }

    /// <summary>True until the client has entered its new map. Requests for objects before that are meant for the previous map.</summary>
    public bool IsLoading { get; set; }

    /// <summary>True until the client has entered its first map after the login.</summary>
    public bool IsNewlyLoggedIn { get; set; }

    public double MovedAt { get; set; }

    /// <summary>The bosses that the client shows.</summary>
    public HashSet<Monster> Bosses { get; } = [];

    public bool Rides { get; set; }
    public uint Pace => (uint)(Rides ? RidingSpeed : Speed);
    // The client shows a holy shield only while it has points. This server never takes any.
    private uint ShieldPoints => hero.Shield == 0 ? 0u : 100;
    public uint WornWings => hero.WearsWings ? Wings : 0;

    /// <summary>The result of the last fight that the client has run; null once it has entered another map.</summary>
    public GS2U_CopyMapSettleAccounts? Settlement { get; set; }

    /// <summary>The object that the player is picking up, and since when.</summary>
    public (ulong Code, double Since) Collecting { get; set; }

    public bool IsReady(SkillPlan skill, double now) => now >= _readyAt.GetValueOrDefault(skill.Id);
    public void StartCooldown(SkillPlan skill, double now) => _readyAt[skill.Id] = now + skill.Cooldown;

    public LookInfoPlayer Look() => new()
    {
        m_id = Code, m_career = hero.Career, m_name = hero.Name, m_sex = hero.Sex, m_level = (short)hero.Level,
        m_x = X, m_y = Z, m_move_speed = Pace, m_group = Camp, m_hp = Hp, m_maxhp = MaxHp,
        m_mountDataID = Mount, m_mountStatus = (byte)(Rides ? 1 : 0), m_wingCfgID = WornWings,
        m_vehicle_state = 1, // 0 would seat the character on a car.
        m_serverID = 10001, m_serverName = "Sample", m_equipCfgIDList = career.Equipment,
        m_pet_id = hero.Pet, m_sutraDataID = hero.Relic == 0 ? [] : [hero.Relic],
        m_shield_id = hero.Shield, m_shield = ShieldPoints, m_max_sheild = ShieldPoints,
    };

    /// <summary>Copies position and health to the hero that is saved.</summary>
    public void Store() => (hero.Map, hero.X, hero.Z, hero.Hp) = (Map.Plan.Id, X, Z, Hp);
}
