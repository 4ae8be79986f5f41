/*
 * Turns the server's appearance messages for monsters, mirror players and summons into flat
 * records, and finds the model path for each. A constructor copies one message, with the message's
 * m_y becoming the scene's m_z; a record made without a message starts at NoData and has to be
 * filled in by hand. GetResourcePath() then goes from the data id through MonsterBaseData and
 * ModelData to a path, so the data id must be set before it is called.
 */
using Mirad;
using Mirad.Engine;
using Network.Messages;

namespace VeRazov;

public static partial class CharacterUtils
{
    public class MonsterInitInfo : EntityInfo
    {
        /// <summary>3 and 4: it is being moved to another map.</summary>
        public sbyte m_status;
        public sbyte m_ownerType;
        public float m_rotw;
        public uint m_speed;
        public ulong m_hp;
        /// <summary>Its id in the map's list of objects.</summary>
        public int m_mapUniqueId;
        public ulong m_targetID;
        /// <summary>
        /// The default counts only for records filled in by hand, since each constructor that takes
        /// a message overwrites it with m_group.
        /// </summary>
        public uint m_camp = 1;
        public bool m_openAI;
        public ulong m_guildID;
        public uint m_guildTitle;
        public string m_guildName = "";
        public ulong m_maxHP;
        public ulong m_battleValue;
        public uint m_level;
        public uint m_vip;
        public uint m_transformID;
        /// <summary>How many bars the health is shown in.</summary>
        public int m_fold;
        public bool m_isCreate = true;
        public ulong m_ownerID;

        public MonsterInitInfo() => m_dataId = NoData;

        public MonsterInitInfo(LookInfoMonster info)
        {
            m_id = info.m_id;
            m_dataId = (int)info.m_dataID;
            m_x = info.m_x;
            m_z = info.m_y;
            m_flagState = info.m_charState;
            m_status = info.m_status;
            m_ownerType = info.m_owner_type;
            m_rotw = info.m_rotw;
            m_speed = info.m_move_speed;
            m_hp = info.m_hp;
            m_mapUniqueId = (int)info.m_resID;
            m_targetID = info.m_targetID;
            m_camp = info.m_group;
            m_guildID = info.m_guildID;
            m_guildName = info.m_guildName;
            m_maxHP = info.m_maxhp;
            m_level = info.m_level;
            m_transformID = info.m_transform_id;
            m_fold = info.m_hp_count;
            m_ownerID = info.m_owern_id;
        }

        /// <summary>Another player's double that acts as a monster.</summary>
        public MonsterInitInfo(LookInfoMirrorPlayer info)
        {
            m_id = info.m_id;
            m_dataId = (int)info.m_career;
            m_x = info.m_x;
            m_z = info.m_y;
            m_flagState = info.m_charState;
            m_speed = info.m_move_speed;
            m_hp = info.m_hp;
            m_camp = info.m_group;
            // This constructor alone turns the flag on. Status, target, rotation and the number of
            // health bars aren't copied here and keep their defaults.
            m_openAI = true;
            m_guildID = info.m_guildID;
            m_guildTitle = info.m_guildRank;
            m_guildName = info.m_guildName;
            m_maxHP = info.m_maxhp;
            m_battleValue = info.m_battleValue;
            m_level = (uint)info.m_level;
            m_vip = info.m_vip;
        }

        /// <summary>
        /// NoData is caught before the lookup, which would otherwise log an error for -1000 and
        /// return an empty path instead of the placeholder.
        /// </summary>
        public override string GetResourcePath() => m_dataId == NoData ? Placeholder : GetResourcePath(m_dataId);

        /// <summary>
        /// A missing monster row is logged and gives an empty path. A row whose model isn't in
        /// ModelData gives an empty path too, but nothing is logged here.
        /// </summary>
        public static string GetResourcePath(int id)
        {
            if (MonsterBaseData.Get(id) is { } row) return GetResourcePath(row);
            Log.Error($"MonsterBaseData.Get(id) : {id} is NUll!!");
            return "";
        }
    }

    /// <summary>
    /// Loads the placeholder whatever its data id is, so it needs no monster row.
    /// </summary>
    public sealed class StumpMonsterInfo : MonsterInitInfo
    {
        public ulong m_owner_id;
        public int m_index = -1;

        public override string GetResourcePath() => Placeholder;
    }

    public sealed class SummonInitInfo : MonsterInitInfo
    {
        /// <summary>The code of who summoned it.</summary>
        public ulong m_owner_id;

        public SummonInitInfo() { }

        public SummonInitInfo(LookInfoSummon info)
        {
            m_id = info.m_id;
            m_dataId = (int)info.m_dataID;
            m_x = info.m_x;
            m_z = info.m_y;
            m_flagState = info.m_charState;
            m_ownerType = info.m_owner_type;
            m_speed = info.m_move_speed;
            m_hp = info.m_hp;
            m_maxHP = info.m_maxhp;
            m_camp = info.m_group;
            // The summoner goes into this class's own m_owner_id; the inherited m_ownerID, which a
            // LookInfoMonster fills, stays 0 for summons.
            m_owner_id = info.m_owern_id;
        }
    }
}
