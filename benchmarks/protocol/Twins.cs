/*
 * Holds the peer's side of the message benchmark: plain classes that MemoryPack can serialise.
 * MessageSpeed.Copy creates them by reflection and fills each public field from the message field
 * with the same name, so a renamed field breaks the copy when it runs. The classes are partial
 * because MemoryPack generates the rest of them, and by default it writes the members in the order
 * in which they are declared. PosInfo exists in Network.Messages too, which is why MessageSpeed
 * writes out the full name there.
 */
using MemoryPack;

namespace Mirad.Benchmarks.Twins;

// The fields of the messages with the same names, for the peer.
[MemoryPackable] public partial class KeepAlive { public int m_timesTamp; public uint m_resVersion; }
[MemoryPackable] public partial class ObjectHP { public ulong m_code; public ulong m_value; }
[MemoryPackable] public partial class PosInfo { public int m_x; public int m_y; }
[MemoryPackable] public partial class Damage { public ulong m_objectId; public ulong m_objectHp; public byte m_type; public uint m_value; }
[MemoryPackable]
public partial class Item
{
    /// <summary>
    /// Filled from item_info: Copy compares only the names of fields, so the classes may have
    /// different names.
    /// </summary>
    public ulong m_id;
    public uint m_cfg_id;
    public byte m_bind;
    public uint m_expire_time;
    public ushort m_amount;
}
[MemoryPackable] public partial class Stump { public uint m_stumpid; public uint m_hp; }

[MemoryPackable]
public partial class AddBuff
{
    public ulong m_id; public ulong m_actor_id; public ulong m_caster_id; public int m_buff_data_id; public uint m_allValidTime;
    /// <summary>
    /// The sample message doesn't set these two, but they are still written and read, so they count
    /// in the measurement.
    /// </summary>
    public sbyte m_remainTriggerCount; public sbyte m_layoutNum;
}

[MemoryPackable]
public partial class MoveTo { public ulong m_id; public int m_posX; public int m_posY; public List<PosInfo>? m_posInfos; public uint m_timestamp; }

[MemoryPackable]
public partial class UseSkill
{
    public ulong m_attackerid; public uint m_skillid; public float m_pos_x; public float m_pos_y;
    /// <summary>
    /// May be null, which Copy passes on as it is.
    /// </summary>
    public List<ulong>? m_targetList; public uint m_timestamp;
}

[MemoryPackable]
public partial class HitResult { public uint m_skillid; public ulong m_attackerid; public List<Damage>? m_damageList; }

[MemoryPackable]
public partial class LoginResult
{
    public int m_result;
    /// <summary>
    /// The empty string is only the value before Copy, which replaces it with the one from the
    /// message.
    /// </summary>
    public string m_account = "";
    public int m_identity;
    public string m_msg = "";
    public int m_willCloseSocket;
}

[MemoryPackable]
public partial class Chat
{
    public byte m_channelID; public ulong m_receiverID; public string m_serverName = ""; public ulong m_senderID; public string m_senderName = "";
    public uint m_senderSex; public uint m_senderCareer; public uint m_frame;
    public uint m_senderLevel; public uint m_senderVip; public uint m_senderFateLevel;
    /// <summary>
    /// The sample sets the content and both lists. The numbers around them keep their defaults and
    /// still take space.
    /// </summary>
    public string m_content = ""; public List<ulong>? m_p1_list; public List<string>? m_p2_list; public ushort m_chat_bubble;
    public ushort m_horn_bubble; public uint m_sendTime; public ulong m_senderGuildID; public uint m_senderHeadID; public byte m_senderGuildRank;
}

[MemoryPackable]
public partial class BagChange
{
    public byte m_bag_type; public ushort m_capacity; public ushort m_extend;
    /// <summary>
    /// The ids can be taken over as a list, while the items are copied one by one into Item
    /// objects.
    /// </summary>
    public List<ulong>? m_delete_item_list; public List<Item>? m_update_item_list;
}

[MemoryPackable]
public partial class Monster
{
    /// <summary>
    /// The sample list has ten of these, with only id, hp and guild name set, so most of what is
    /// measured is default values.
    /// </summary>
    public ulong m_id; public uint m_dataID; public uint m_resID; public ushort m_level; public float m_x; public float m_y; public float m_rotw;
    public sbyte m_status; public ulong m_targetID; public sbyte m_owner_type; public ulong m_owern_id; public uint m_move_speed; public ulong m_hp;
    public int m_charState; public byte m_group; public uint m_superArmor; public ulong m_guildID; public ulong m_maxhp; public ushort m_hp_count;
    /// <summary>
    /// Copy goes down one more level here: a filled list inside a monster becomes a list of Stump.
    /// </summary>
    public string m_guildName = ""; public uint m_transform_id; public List<Stump>? m_stumpInfo;
}

[MemoryPackable]
public partial class MonsterList { public List<Monster>? m_info_list; public bool m_is_enter_map; }
