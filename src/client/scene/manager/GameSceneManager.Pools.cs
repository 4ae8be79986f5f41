/*
 * Keeps idle characters for reuse, with a separate pool for each kind. CreateEntitysPool pins the
 * placeholder asset, creates the root object and fills the pools through Fill and CreateIdle.
 * After that, the Pop methods hand characters out and the Push methods take them back under the
 * root. CreateEntitysPool has to run before the first push, because until then there is no root to
 * pass on.
 */
using Mirad.Engine;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// Characters that appear and disappear often are pooled.
public partial class GameSceneManager
{
    /// <summary>
    /// These are the numbers created in advance, 155 characters in all, and not limits: nothing
    /// here stops a Push method from adding more.
    /// </summary>
    public const int DefaultMonsterPoolSize = 30, DefaultNpcPoolSize = 10, DefaultRobotPlayerPoolSize = 10, DefaultRemotePlayerPoolSize = 15;
    public const int DefaultRelicPoolSize = 15, DefaultPetPoolSize = 15, DefaultGuardPoolSize = 15, DefaultHolyShieldPoolSize = 15;
    public const int DefaultDropItemPoolSize = 30;

    /// <summary>
    /// The parent handed to the pools for idle characters; null until CreateEntitysPool has run.
    /// </summary>
    private Transform? m_entitysPoolRoot;
    private readonly EntityPool<Monster> m_listMonsterPool = new();
    private readonly EntityPool<Npc> m_listNpcPool = new();
    private readonly EntityPool<RobotPlayer> m_listRobotPlayerPool = new();
    private readonly EntityPool<RemotePlayer> m_listRemotePlayerPool = new();
    private readonly EntityPool<Relic> m_listRelicPool = new();
    private readonly EntityPool<Pet> m_listPetPool = new();
    private readonly EntityPool<Guard> m_listGuardPool = new();
    private readonly EntityPool<HolyShield> m_listhHolyShieldPool = new();
    private readonly EntityPool<DropItem> m_listDropItemPool = new();

    /// <summary>Fills the pools, once.</summary>
    public void CreateEntitysPool()
    {
        // Comes first, because each character created below is reset to the placeholder.
        PinPlaceholder();
        m_entitysPoolRoot = new GameObject("[EntitysPoolRoot]").Transform;
        // The root must be in place before the first Fill, as the Push methods pass it to the
        // pools.
        m_entitysPoolRoot.SetParent(m_root);
        // The second type is the record that a character of this kind is initialized with, and the
        // Push method decides which pool receives it. All three have to belong to the same kind.
        Fill<Monster, CharacterUtils.MonsterInitInfo>(DefaultMonsterPoolSize, PushMonster);
        Fill<Npc, CharacterUtils.NpcInitInfo>(DefaultNpcPoolSize, PushNpc);
        Fill<RobotPlayer, CharacterUtils.PlayerInitInfo>(DefaultRobotPlayerPoolSize, PushRobotPlayer);
        Fill<RemotePlayer, CharacterUtils.PlayerInitInfo>(DefaultRemotePlayerPoolSize, PushRemotePlayer);
        Fill<Relic, CharacterUtils.RelicInitInfo>(DefaultRelicPoolSize, PushRelic);
        Fill<Pet, CharacterUtils.PetInitInfo>(DefaultPetPoolSize, PushPet);
        Fill<Guard, CharacterUtils.GuardInitInfo>(DefaultGuardPoolSize, PushGuard);
        Fill<HolyShield, CharacterUtils.HolyShieldInitInfo>(DefaultHolyShieldPoolSize, PushHolyShield);
        Fill<DropItem, CharacterUtils.DropItemInitInfo>(DefaultDropItemPoolSize, PushDropItem);
    }

    // The placeholder body of pooled characters is never unloaded.
    private static void PinPlaceholder()
    {
        const string Path = CharacterUtils.EntityInfo.Placeholder;
        GameAssetsLoader.PreLoadGameAssets(Path, false, Forever);
        var resources = ResourcesManager.sharedInstance;
        // Without a record of the file or its bundle there is nothing to pin, and the placeholder
        // is only preloaded.
        if (resources.GetAssetFileClasses(Path, AssetsUtils.m_extPrefab) is not { } file || resources.GetBundleInfo(file) is not { } bundle)
            return;
        // The file and its bundle are marked alike, and the count is then overwritten with a fixed
        // value instead of being raised by one.
        file.m_type = bundle.type = ClassesType.GLOBAL_DEPENDENCY_ASSETS;
        bundle.RefCount = AssetBundleInfo.Pinned;
    }

    /// <summary>
    /// Counts down to zero, so a size of 0 leaves the pool empty.
    /// </summary>
    private void Fill<T, TRecord>(int count, Action<T> push) where T : Character, new() where TRecord : CharacterUtils.EntityInfo, new()
    {
        for (; count > 0; count--) push(CreateIdle<T, TRecord>());
    }

    private T CreateIdle<T, TRecord>() where T : Character, new() where TRecord : CharacterUtils.EntityInfo, new()
    {
        // Initialized like a character that really appears, with an id of its own, but from an
        // otherwise blank record. PopNpc also uses this method when its pool has run out.
        var character = new T();
        character.Initialize(new TRecord { m_id = GenerateId() });
        // Its first real life must not begin with what this one has set up.
        character.Reset(CharacterUtils.EntityInfo.Placeholder);
        return character;
    }

    /// <summary>
    /// Null means that the pool had none left, and the caller must create the character itself. The
    /// same holds for the other Pop methods that return a nullable type.
    /// </summary>
    public Monster? PopMonster() => m_listMonsterPool.Pop();
    /// <summary>Never null: a new one is created if the pool is empty.</summary>
    public Npc PopNpc() => m_listNpcPool.Pop() ?? CreateIdle<Npc, CharacterUtils.NpcInitInfo>();
    public RobotPlayer? PopRobotPlayer() => m_listRobotPlayerPool.Pop();
    public RemotePlayer? PopRemotePlayer() => m_listRemotePlayerPool.Pop();
    public Relic? PopRelic() => m_listRelicPool.Pop();
    public Pet? PopPet() => m_listPetPool.Pop();
    public Guard? PopGuard() => m_listGuardPool.Pop();
    public HolyShield? PopHolyShield() => m_listhHolyShieldPool.Pop();
    public DropItem? PopDropItem() => m_listDropItemPool.Pop();

    /// <summary>
    /// Whoever pushes a character gives it up: a later pop can hand out the same object for another
    /// purpose, so no reference to it should be used afterwards.
    /// </summary>
    public void PushMonster(Monster monster) => m_listMonsterPool.Push(monster, m_entitysPoolRoot);
    public void PushNpc(Npc npc) => m_listNpcPool.Push(npc, m_entitysPoolRoot);
    public void PushRobotPlayer(RobotPlayer player) => m_listRobotPlayerPool.Push(player, m_entitysPoolRoot);
    public void PushRemotePlayer(RemotePlayer player) => m_listRemotePlayerPool.Push(player, m_entitysPoolRoot);
    public void PushRelic(Relic relic) => m_listRelicPool.Push(relic, m_entitysPoolRoot);
    public void PushPet(Pet pet) => m_listPetPool.Push(pet, m_entitysPoolRoot);
    public void PushGuard(Guard guard) => m_listGuardPool.Push(guard, m_entitysPoolRoot);
    public void PushHolyShield(HolyShield shield) => m_listhHolyShieldPool.Push(shield, m_entitysPoolRoot);
    public void PushDropItem(DropItem item) => m_listDropItemPool.Push(item, m_entitysPoolRoot);
}
