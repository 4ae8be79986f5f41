/*
 * Holds the creation records for what isn't a player or a monster: NPCs, vehicles, collection
 * points, drops, machines, doors and models in panels. Most are filled from one server message,
 * whose m_y becomes the scene's m_z, or field by field after the empty constructor. The
 * parameterless GetResourcePath() passes the record's data id to a table lookup, and the shared
 * helpers of EntityInfo turn the row into a prefab path. The result for a missing row or model
 * differs between the classes: it can be an empty string, null or the placeholder.
 */
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;


namespace VeRazov;

public static partial class CharacterUtils
{
    public sealed class NpcInitInfo : EntityInfo
    {
        public bool m_isShadow;
        /// <summary>Its id in the map's list of objects.</summary>
        public uint m_resId;
        /// <summary>For an NPC that follows: its initial direction, and its position behind the leader.</summary>
        public float yaw, followDistance, horizontalOffset;

        /// <summary>
        /// Without this, a record whose row isn't chosen yet would be looked up in NpcData and get
        /// an empty path instead of the placeholder.
        /// </summary>
        public NpcInitInfo() => m_dataId = NoData;

        public NpcInitInfo(LookInfoNpc info)
        {
            m_id = info.m_id;
            m_x = info.m_x;
            m_z = info.m_y;
            m_dataId = info.m_dataID;
            m_resId = info.m_resID;
        }

        public override string GetResourcePath() => m_dataId == NoData ? Placeholder : GetResourcePath(m_dataId);

        /// <summary>
        /// Unlike the lookup for monsters, this one logs nothing when the row is missing; the
        /// caller only sees the empty path.
        /// </summary>
        public static string GetResourcePath(int id) => NpcData.Get(id) is { } row ? GetResourcePath(row) : "";
    }

    /// <summary>A car that players ride on.</summary>
    public sealed class CarrierInitInfo : EntityInfo
    {
        public long m_hp, m_maxHp;
        public ulong m_hostId;
        public float m_speed;
        public byte m_state;
        public byte m_camp;
        /// <summary>In a parade: its initial direction, and its position behind the first car.</summary>
        public float yaw, horizontalOffset, followDistance;
        public ulong m_guildId;
        public string hostName = "";
        /// <summary>
        /// The message constructor doesn't fill this, so it stays 0 until other code sets it.
        /// </summary>
        public ulong m_teamID;
        public uint m_serverID;

        /// <summary>
        /// NoData isn't set here, and GetResourcePath() has no placeholder branch: the path stays
        /// empty until m_dataId names a row of CarBaseData.
        /// </summary>
        public CarrierInitInfo() { }

        public CarrierInitInfo(LookInfoVehicle info)
        {
            m_id = info.m_id;
            m_x = info.m_x;
            m_z = info.m_y;
            m_dataId = (int)info.m_dataID;
            m_flagState = info.m_charState;
            m_hp = (long)info.m_hp;
            m_maxHp = (long)info.m_maxHp;
            m_hostId = info.m_owern_id;
            m_speed = info.m_move_speed;
            m_state = info.m_move_state;
            m_camp = info.m_group;
            m_guildId = info.m_guildID;
            hostName = info.m_name;
            m_serverID = info.m_serverID;
        }

        /// <summary>
        /// The model comes from the row's ModelBase. A missing car row and a missing model row both
        /// give an empty path.
        /// </summary>
        public override string GetResourcePath() => CarBaseData.Get(m_dataId) is { } row ? PathOf(row.ModelBase) : "";
    }

    public sealed class CollectionInitInfo : EntityInfo
    {
        public float m_rotw;
        public sbyte m_stat;
        /// <summary>The player who is collecting.</summary>
        public ulong m_playerID;
        public string m_playerName = "";
        /// <summary>The code of the monster that dropped it.</summary>
        public ulong m_monsterID;
        public ulong m_ownerID;
        /// <summary>This client handles the collecting, without the server.</summary>
        public bool m_isClient;

        public CollectionInitInfo() { }

        public CollectionInitInfo(LookInfoCollection info)
        {
            m_id = info.m_id;
            m_x = info.m_x;
            m_z = info.m_y;
            m_dataId = (int)info.m_dataID;
            m_rotw = info.m_rotw;
            m_stat = (sbyte)info.m_state;
            m_playerID = info.m_playerID;
            m_playerName = info.m_playerName;
            // The message's creator is kept as the monster; the owner is a separate value and goes
            // into m_ownerID.
            m_monsterID = info.m_creatorID;
            m_ownerID = info.m_owner_id;
        }

        public override string? GetResourcePath() => GetResourcePath(m_dataId);

        /// <summary>
        /// There are two kinds of failure: no row in CollectionData gives an empty string, while a
        /// row whose model isn't in ModelData gives null. Callers have to handle both.
        /// </summary>
        public static string? GetResourcePath(int id) => CollectionData.Get(id) is { } row ? GetResourcePath(row) : "";
    }

    /// <summary>A collection point for several players.</summary>
    public sealed class MutilCollectionInitInfo : EntityInfo
    {
        public float m_rotw;

        public MutilCollectionInitInfo() { }

        public MutilCollectionInitInfo(LookInfoMultiCollection info)
        {
            m_id = info.m_id;
            m_x = info.m_x;
            m_z = info.m_y;
            m_dataId = (int)info.m_dataID;
            m_rotw = info.m_rotw;
        }

        public override string? GetResourcePath() => GetResourcePath(m_dataId);

        /// <summary>
        /// Uses the same table as single collection points, so the results for missing rows are the
        /// same: empty or null.
        /// </summary>
        public static string? GetResourcePath(int id) => CollectionInitInfo.GetResourcePath(id);
    }

    /// <summary>An object on the ground that gives a buff.</summary>
    public sealed class DropBuffInitInfo : EntityInfo
    {
        public DropBuffInitInfo() { }

        public DropBuffInitInfo(LookInfoBuffObject info)
        {
            m_id = info.m_id;
            m_x = info.m_x;
            m_z = info.m_y;
            m_dataId = (int)info.m_dataID;
        }

        public override string GetResourcePath() => GetResourcePath(m_dataId);

        /// <summary>
        /// A missing row gives an empty path, but a row with no model name gives the placeholder,
        /// so such a buff still has something to load.
        /// </summary>
        public static string GetResourcePath(int id) => BuffObjectData.Get(id) is { } row ? GetResourcePath(row) : "";
    }

    public sealed class DropItemInitInfo : EntityInfo
    {
        public ulong m_teamID;
        public uint m_time;
        public uint m_num;
        /// <summary>The code of what dropped it.</summary>
        public ulong m_sourceID;
        public int m_fateLevel;
        /// <summary>The code of the player it belongs to.</summary>
        public ulong m_playerID;
        public float m_waitTime;
        /// <summary>Where its flight starts.</summary>
        public Vector2 m_startPos;
        public bool m_isClient;

        public DropItemInitInfo() { }

        public DropItemInitInfo(Network.Messages.DropItem info)
        {
            // The names cross over here: the message's m_uid identifies this one drop, while its
            // m_id is the number of the item and becomes the data id.
            m_id = info.m_uid;
            m_dataId = (int)info.m_id;
            m_x = info.m_x;
            m_z = info.m_y;
            m_teamID = info.m_teamid;
            m_time = info.m_time;
            m_num = info.m_num;
            m_sourceID = info.m_source_id;
            m_fateLevel = info.m_quality;
            m_playerID = info.m_playerid;
        }

        /// <summary>
        /// Differs from the next constructor only in the type of the first argument. The private
        /// constructor runs first, then the source is added; m_startPos stays at zero.
        /// </summary>
        public DropItemInitInfo(ulong source, DropObject obj, Vector2 pos) : this(obj, pos) => m_sourceID = source;

        /// <summary>
        /// Here the start of the flight is known but not the source, so m_sourceID stays 0.
        /// </summary>
        public DropItemInitInfo(Vector2 startPos, DropObject obj, Vector2 pos) : this(obj, pos) => m_startPos = startPos;

        /// <summary>
        /// Shared by the two constructors for drops that this client makes itself from a
        /// DropObject. It reads GameSceneManager.Instance, which must exist by then. Team, time and
        /// waiting time aren't set and stay 0.
        /// </summary>
        private DropItemInitInfo(DropObject obj, Vector2 pos)
        {
            m_x = pos.x;
            // The position is two-dimensional, so its y is the z of the scene.
            m_z = pos.y;
            m_id = obj.instanceID;
            m_dataId = (int)obj.objectID;
            m_num = (uint)obj.number;
            m_fateLevel = obj.m_character;
            // The drop belongs to the local player; the code is 0 when there is no local player
            // yet.
            m_playerID = GameSceneManager.Instance.localPlayer?.code ?? 0;
            // True for these drops except while IsPvPGuide is set; drops built from a server
            // message leave it false.
            m_isClient = !GameSceneManager.Instance.IsPvPGuide;
        }

        public override string GetResourcePath() => GetResourcePath(m_dataId);

        /// <summary>
        /// The id is ignored: all items share this one prefab, so the path is never empty and needs
        /// no table row.
        /// </summary>
        public static string GetResourcePath(int id) => "Prefabs/Items/kongbox";
    }

    /// <summary>A trap, a flag or a tomb.</summary>
    public sealed class MachineInitInfo : EntityInfo
    {
        public float m_rotw;
        public uint m_att_cd;
        public sbyte m_stat;
        public uint m_skillID;
        public uint m_camp;
        public ulong m_guildID;
        public string m_guildName = "";
        public MapTombInfo? m_map_tomb;

        public MachineInitInfo() { }

        public MachineInitInfo(LookInfoMachineTrap info)
        {
            m_id = info.m_id;
            m_x = info.m_x;
            m_z = info.m_y;
            m_dataId = info.m_dataID;
            m_rotw = info.m_rotw;
            m_att_cd = info.m_att_cd;
            m_stat = info.m_stat;
            m_skillID = info.m_skillID;
            m_guildID = info.m_guildID;
            m_map_tomb = info.m_map_tomb;
            // A fixed camp, the same for each machine built from a message; m_guildName isn't
            // filled either and stays empty.
            m_camp = 1;
        }

        public override string GetResourcePath() => GetResourcePath(m_dataId);

        /// <summary>
        /// For rows of type 3 the helper appends BattleManager's current guild icon to the path, so
        /// the same id can give another path after the icon changes. Ask for it when loading rather
        /// than keeping it.
        /// </summary>
        public static string GetResourcePath(int id) => Dungeon_machineData.Get(id) is { } row ? GetResourcePath(row) : "";
    }

    /// <summary>Wraps an object that is already in the scene.</summary>
    public sealed class SEObjectInitInfo : EntityInfo
    {
        public Transform? m_skin;

        /// <summary>
        /// There is nothing to look up, as the object is held in m_skin; the path is empty whatever
        /// the data id is.
        /// </summary>
        public override string GetResourcePath() => "";
    }

    public sealed class TransferDoorInitInfo : EntityInfo
    {
        public float m_rotw;

        public TransferDoorInitInfo() { }

        public TransferDoorInitInfo(LookInfoTeleporter info)
        {
            m_id = info.m_id;
            m_x = info.m_x;
            m_z = info.m_y;
            m_dataId = (int)info.m_dataID;
            m_rotw = info.m_rotw;
        }

        public override string GetResourcePath() => GetResourcePath(m_dataId);

        /// <summary>
        /// The door's row holds the model name itself, so ModelData isn't consulted and a wrong
        /// name isn't noticed here.
        /// </summary>
        public static string GetResourcePath(int id) => Dungeon_TeleportData.Get(id) is { } row ? GetResourcePath(row) : "";
    }

    /// <summary>A model inside a panel.</summary>
    public sealed class UIObjectInitInfo : EntityInfo
    {
        /// <summary>One of <see cref="UIPatternObjectType"/>.</summary>
        public int m_type;

        /// <summary>
        /// m_type stays 0, which is Wing, so set both the type and the data id before asking for
        /// the path.
        /// </summary>
        public UIObjectInitInfo() => m_dataId = NoData;

        public static UIObjectInitInfo GetNewHeroInfo() => new();

        public override string GetResourcePath()
        {
            if (m_dataId == NoData) return Placeholder;
            // The type chooses the table. Type 9 (Model) with data id 1200 gives model 1200
            // directly, while type 5 (Monster) with an unknown id gives -1.
            var model = GetUIPatternObjectModelID(m_type, m_dataId);
            // Both -1 for none and a 0 from a table row count as no model.
            return model > 0 ? PathOf(model) : "";
        }
    }
}
