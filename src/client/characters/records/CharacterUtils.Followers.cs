/*
 * Holds the records from which a player's followers, mounts and heroes are created. Guard, pet,
 * relic and holy shield work alike: the data id leads to a row in a table of their own, and the
 * row to a resource path and a model id. Heroes are filled from a network message instead, and the
 * local hero's record can be refreshed from a newer one.
 */
using Mirad;
using Network.Messages;

namespace VeRazov;

public static partial class CharacterUtils
{
    /// <summary>A player's guard. Its id is its owner's code.</summary>
    public sealed class GuardInitInfo : EntityInfo
    {
        /// <summary>
        /// NoData marks a record without a row; GetResourcePath then answers with the placeholder
        /// instead of searching the table.
        /// </summary>
        public GuardInitInfo() => m_dataId = NoData;

        public GuardInitInfo(uint id, ulong code) => (m_dataId, m_id) = ((int)id, code);

        /// <summary>
        /// Two cases to keep apart: no id gives the placeholder, while an id without a row gives an
        /// empty path.
        /// </summary>
        public override string GetResourcePath() => m_dataId == NoData ? Placeholder : GetResourcePath(m_dataId);

        public static string GetResourcePath(int id) => GuardBaseNewData.Get(id) is { } row ? GetResourcePath(row) : "";

        /// <summary>
        /// NoData when the row is missing, so callers have to check the result before using it as a
        /// model.
        /// </summary>
        public int ModelID() => GuardBaseNewData.Get(m_dataId) is { } row ? SceneModel(row.Model, row.BaseModel) : NoData;
    }

    /// <summary>A player's pet. Its id is its owner's code.</summary>
    public sealed class PetInitInfo : EntityInfo
    {
        public PetInitInfo() => m_dataId = NoData;

        /// <summary>
        /// Since m_id is the owner's code, a pet and a guard of the same player have equal ids.
        /// They can only be told apart by the type of the record.
        /// </summary>
        public PetInitInfo(uint id, ulong code) => (m_dataId, m_id) = ((int)id, code);

        public override string GetResourcePath() => m_dataId == NoData ? Placeholder : GetResourcePath(m_dataId);

        public static string GetResourcePath(int id) => PetBaseData.Get(id) is { } row ? GetResourcePath(row) : "";

        public int ModelID() => PetBaseData.Get(m_dataId) is { } row ? SceneModel(row.Model, row.BaseModel) : NoData;
    }

    /// <summary>A player's relic. Its id is its owner's code.</summary>
    public sealed class RelicInitInfo : EntityInfo
    {
        public RelicInitInfo() => m_dataId = NoData;

        /// <summary>
        /// The id refers to HallowsBaseNewData, not to a table named after relics.
        /// </summary>
        public RelicInitInfo(uint id, ulong code) => (m_dataId, m_id) = ((int)id, code);

        public override string GetResourcePath() => m_dataId == NoData ? Placeholder : GetResourcePath(m_dataId);

        public static string GetResourcePath(int id) => HallowsBaseNewData.Get(id) is { } row ? GetResourcePath(row) : "";

        public int ModelID() => HallowsBaseNewData.Get(m_dataId) is { } row ? SceneModel(row.Model, row.BaseModel) : NoData;
    }

    /// <summary>A player's holy shield. Its id is its owner's code.</summary>
    public sealed class HolyShieldInitInfo : EntityInfo
    {
        public HolyShieldInitInfo() => m_dataId = NoData;

        /// <summary>
        /// The id refers to ShengdunShowNewData.
        /// </summary>
        public HolyShieldInitInfo(uint id, ulong code) => (m_dataId, m_id) = ((int)id, code);

        public override string GetResourcePath() => m_dataId == NoData ? Placeholder : GetResourcePath(m_dataId);

        public static string GetResourcePath(int id) => ShengdunShowNewData.Get(id) is { } row ? GetResourcePath(row) : "";

        public int ModelID() => ShengdunShowNewData.Get(m_dataId) is { } row ? SceneModel(row.Model, row.BaseModel) : NoData;
    }

    /// <summary>
    /// Unlike the followers above, it has no constructor that takes an id, so whoever creates it
    /// sets m_dataId and m_star afterwards.
    /// </summary>
    public sealed class MountInitInfo : EntityInfo
    {
        public ushort m_star;

        public MountInitInfo() => m_dataId = NoData;

        public override string GetResourcePath() => m_dataId == NoData ? Placeholder : GetResourcePath(m_dataId);

        public static string GetResourcePath(int id) => MountBaseNewData.Get(id) is { } row ? GetResourcePath(row) : "";
    }

    public class HeroInitInfo : EntityInfo
    {
        /// <summary>Where it walks to.</summary>
        public float m_targetx, m_targetz;
        public uint m_speed;
        /// <summary>Its owner's code.</summary>
        public ulong m_hostId;
        public ulong m_hp;
        public ushort m_pos;
        public ushort m_status;
        public uint m_spiritLevel;
        public ushort m_star;
        public ulong m_maxHP;
        public int m_camp;

        public HeroInitInfo() => m_dataId = NoData;

        /// <summary>
        /// The message's m_y is the z of the map. The walking target, m_status and m_spiritLevel
        /// aren't copied and stay 0 until someone sets them.
        /// </summary>
        public HeroInitInfo(LookInfoHero info)
        {
            m_id = info.m_id;
            m_dataId = (int)info.m_item_data_id;
            m_x = info.m_x;
            m_z = info.m_y;
            m_flagState = info.m_charState;
            m_hostId = info.m_owern_id;
            m_pos = info.m_pos;
            Refresh(info);
        }

        /// <summary>
        /// Copies the values that a newer message may change. Id, owner and position are left to
        /// the constructor, so a refresh doesn't move the hero. A value added here is overwritten
        /// at each UpdateInitData.
        /// </summary>
        private protected void Refresh(LookInfoHero info)
        {
            m_speed = info.m_move_speed;
            m_camp = info.m_group;
            m_hp = info.m_hp;
            m_maxHP = info.m_maxhp;
            m_star = info.m_star;
            m_quality = (int)info.m_chara;
        }

        public static HeroInitInfo GetNewHeroInfo() => new();

        /// <summary>
        /// A hero with a data id gets an empty path, so its model can't be loaded from this
        /// record's path.
        /// </summary>
        public override string GetResourcePath() => m_dataId == NoData ? Placeholder : "";

        public static string GetResourcePath(int id) => "";
    }

    public sealed class LocalHeroInitInfo : HeroInitInfo
    {
        /// <summary>Its position in the fight's formation.</summary>
        public int m_figthPos;
        /// <summary>
        /// Neither these nor m_figthPos are read from LookInfoHero: they are 0 after construction,
        /// and UpdateInitData leaves them untouched.
        /// </summary>
        public byte m_level;
        public uint m_cfgID, m_exp, m_numb, m_spiritNumAll, m_spiritNum, m_attack, m_defence;

        public LocalHeroInitInfo() { }

        public LocalHeroInitInfo(LookInfoHero info) : base(info) { }

        /// <summary>Updates the values that may change during a fight from a newer record.</summary>
        public void UpdateInitData(LookInfoHero info) => Refresh(info);
    }
}
