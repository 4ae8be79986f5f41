/*
 * Gathers what is needed to create a player's character: identity, looks, equipment, health and
 * social state. Three messages can fill the record, and they cover different sets of fields, so
 * whatever a message doesn't carry over keeps the default from its declaration.
 * LocalPlayerInitInfo adds the local player's own amounts to the same data. The model path depends
 * on the data id alone: for players it is the career, which selects a skeleton, and for statues it
 * is a pedestal number, which selects an entry of a settings table.
 */
using Mirad;
using Mirad.Maths;
using Network.Messages;

namespace VeRazov;

public static partial class CharacterUtils
{
    /// <summary>All players except the local one, and the models of players.</summary>
    public class PlayerInitInfo : EntityInfo
    {
        public string m_name = "";
        /// <summary>
        /// None of the constructors fills this text; the title number from the messages goes into
        /// m_AchievementTitle.
        /// </summary>
        public string m_title = "";
        /// <summary>The path that it starts walking at once.</summary>
        public List<Vector2>? m_pathList;
        public float m_speed;
        /// <summary>In percent.</summary>
        public byte m_hpPer;
        public int m_level;
        public uint m_fateLevel;
        public uint m_headID;
        public uint m_mountID;
        public uint m_mountStar;
        public byte m_mountState;
        /// <summary>
        /// Starts at 1, not 0, and only a LookInfoPlayer replaces it.
        /// </summary>
        public byte m_carrierActionState = 1;
        public byte m_pkMode;
        public byte m_camp;
        public List<uint>? m_fashion;
        public List<EqLookInfo>? m_artiList;
        public ulong m_hp;
        public uint m_mp;
        /// <summary>
        /// Set only by the LookBasePlayerInfo constructor; records from the other two messages
        /// leave it false.
        /// </summary>
        public bool m_isRobot;
        public ulong m_guildID;
        public uint m_guildTitle;
        public string m_guildName = "";
        public uint m_AchievementTitle;
        public ulong m_battleValue;
        public ushort m_enchantlevel;
        public ushort m_refineLevel;
        public ushort m_suitCharaLevel;
        public ulong m_maxHP;
        public ulong m_holyShield;
        public ulong m_maxHolyShield;
        public uint m_shield_id;
        public uint m_vip;
        public uint m_transformID;
        public byte m_meleeQuality;
        public uint m_wingID;
        /// <summary>
        /// Set only for mirror players, as in MonsterInitInfo.
        /// </summary>
        public bool m_openAI;
        public uint m_serverID;
        public string m_serverName = "";
        public uint m_teamID;
        public List<uint>? m_relicList;
        public byte m_weddingState;
        public ulong m_weddingPlayerID;
        public string m_weddingPlayerName = "";
        public bool m_showFateLevel;
        public byte m_sex;
        public bool m_isFly;
        public uint m_petID;
        public ushort m_petStar;
        public uint m_redValue;
        public uint m_guildCamp;
        public bool m_isBattleState;
        /// <summary>
        /// No constructor here changes this, so it is true unless the code that makes the record
        /// clears it.
        /// </summary>
        public bool m_isCreate = true;
        /// <summary>The dungeon in which the player idles.</summary>
        public uint m_dungeonID;
        public uint m_godWeaponID;
        public uint m_godWeaponLevel;
        public uint m_godWeaponStar;
        public byte m_godWeaponState;
        public uint m_honorLevel;
        public uint m_nationality_id;
        public uint m_elderGodEquipID;
        public uint m_elderGodEquipLevel;
        /// <summary>
        /// Has to start at 1, because no constructor sets it and a default of 0 would mean a model
        /// without size.
        /// </summary>
        public float m_scale = 1;
        /// <summary>The yaw at the start, in radians.</summary>
        public float m_rotation;
        public bool m_isactive;

        /// <summary>
        /// Lets a record without a career load the placeholder; set m_dataId to a career to get a
        /// real skeleton.
        /// </summary>
        public PlayerInitInfo() => m_dataId = NoData;

        /// <summary>
        /// The fullest of the three sources, and the only one that fills mount state, PK mode,
        /// transformation, server, team, flight and battle state. A new field that all players need
        /// must also be considered in the other two constructors.
        /// </summary>
        public PlayerInitInfo(LookInfoPlayer info)
        {
            m_id = info.m_id;
            m_dataId = (int)info.m_career;
            m_x = info.m_x;
            m_z = info.m_y;
            m_flagState = info.m_charState;
            m_name = info.m_name;
            m_speed = info.m_move_speed;
            m_level = info.m_level;
            m_fateLevel = info.m_fateLevel;
            m_headID = info.m_headID;
            m_mountID = info.m_mountDataID;
            m_mountStar = info.m_mountStar;
            m_mountState = info.m_mountStatus;
            m_carrierActionState = info.m_vehicle_state;
            m_pkMode = info.m_pkGroup;
            m_camp = info.m_group;
            // The list is taken over from the message without being copied here, so a change to
            // one may show in the other. The same goes for m_artiList and m_relicList.
            m_fashion = info.m_fashionCfgIDList;
            m_artiList = info.m_eq_list;
            m_hp = info.m_hp;
            m_mp = info.m_mp;
            m_guildID = info.m_guildID;
            m_guildTitle = info.m_guildRank;
            m_guildName = info.m_guildName;
            m_AchievementTitle = info.m_titleID;
            m_battleValue = info.m_battleValue;
            m_enchantlevel = info.m_suitLevel;
            m_refineLevel = info.m_suitQuality;
            m_suitCharaLevel = info.m_suitChara;
            m_maxHP = info.m_maxhp;
            m_holyShield = info.m_shield;
            m_maxHolyShield = info.m_max_sheild;
            m_shield_id = info.m_shield_id;
            m_vip = info.m_vip;
            m_transformID = info.m_transform_id;
            m_meleeQuality = info.m_meleeQuality;
            m_wingID = info.m_wingCfgID;
            m_serverID = info.m_serverID;
            m_serverName = info.m_serverName;
            m_teamID = info.m_team_id;
            m_relicList = info.m_sutraDataID;
            m_weddingState = info.m_weddingState;
            m_weddingPlayerID = info.m_weddingPlayerID;
            m_weddingPlayerName = info.m_weddingPlayerName;
            m_showFateLevel = info.m_showFateLevel;
            m_sex = info.m_sex;
            // Only the value 1 counts as flying; any other state gives false.
            m_isFly = info.m_fwingstate == 1;
            m_petID = info.m_pet_id;
            m_petStar = info.m_pet_star;
            m_redValue = info.m_red_value;
            m_guildCamp = info.m_gc_color;
            // As with flight, only 1 means in battle.
            m_isBattleState = info.m_battle_status == 1;
            m_dungeonID = info.m_hang_dungeon_id;
            m_godWeaponID = info.m_weapon_id;
            m_godWeaponLevel = info.m_weapon_level;
            m_godWeaponStar = info.m_weapon_star;
            m_godWeaponState = info.m_weapon_vfx;
            m_honorLevel = info.m_honor_lv;
            m_nationality_id = info.m_nationality_id;
            m_elderGodEquipID = info.m_ancient_holy_eq_id;
            m_elderGodEquipLevel = info.m_ancient_holy_eq_enhance_level;
        }

        /// <summary>
        /// Fills looks and social data only. Position, level, health, camp, battle value and state
        /// flags keep their defaults, so the caller has to set those it needs, above all the
        /// position.
        /// </summary>
        public PlayerInitInfo(LookBasePlayerInfo info)
        {
            m_id = info.m_id;
            m_dataId = (int)info.m_career;
            m_name = info.m_name;
            m_speed = info.m_move_speed;
            m_headID = info.m_headID;
            m_mountID = info.m_mountDataID;
            m_mountStar = info.m_mountStar;
            m_fashion = info.m_fashionCfgIDList;
            m_artiList = info.m_eq_list;
            m_isRobot = true;
            m_guildID = info.m_guildID;
            m_guildTitle = info.m_guildRank;
            m_guildName = info.m_guildName;
            // This message calls the number m_title, where the other two have m_titleID; the
            // target field is the same.
            m_AchievementTitle = info.m_title;
            m_enchantlevel = info.m_suitLevel;
            m_refineLevel = info.m_suitQuality;
            m_suitCharaLevel = info.m_suitChara;
            m_vip = info.m_vip;
            m_wingID = info.m_wingCfgID;
            // The relics arrive under another name in each message: m_holy_ids here, m_sutraDataID
            // and m_sutraDataIDList in the other two.
            m_relicList = info.m_holy_ids;
            m_weddingState = info.m_weddingState;
            m_weddingPlayerID = info.m_weddingPlayerID;
            m_weddingPlayerName = info.m_weddingPlayerName;
            m_showFateLevel = info.m_showFateLevel;
            m_sex = info.m_sex;
            // The star of the pet isn't copied here, so m_petStar stays 0 even when there is a
            // pet.
            m_petID = info.m_pet_id;
            m_godWeaponID = info.m_weapon_id;
            m_godWeaponLevel = info.m_weapon_level;
            m_godWeaponStar = info.m_weapon_star;
            m_godWeaponState = info.m_weapon_vfx;
            m_nationality_id = info.m_nationality_id;
        }

        /// <summary>
        /// The same message can also build a MonsterInitInfo, so a change to it concerns both
        /// constructors. Unlike a LookInfoPlayer, it leaves mount, PK mode, transformation, server,
        /// team and flight at their defaults.
        /// </summary>
        public PlayerInitInfo(LookInfoMirrorPlayer info)
        {
            m_id = info.m_id;
            m_dataId = (int)info.m_career;
            m_x = info.m_x;
            m_z = info.m_y;
            m_flagState = info.m_charState;
            m_name = info.m_name;
            m_speed = info.m_move_speed;
            m_level = info.m_level;
            m_fateLevel = info.m_fateLevel;
            m_headID = info.m_headID;
            m_camp = info.m_group;
            m_fashion = info.m_fashionCfgIDList;
            m_artiList = info.m_eq_list;
            m_hp = info.m_hp;
            m_mp = info.m_mp;
            m_guildID = info.m_guildID;
            m_guildTitle = info.m_guildRank;
            m_guildName = info.m_guildName;
            m_AchievementTitle = info.m_titleID;
            m_battleValue = info.m_battleValue;
            m_enchantlevel = info.m_suitLevel;
            m_refineLevel = info.m_suitQuality;
            m_suitCharaLevel = info.m_suitChara;
            m_maxHP = info.m_maxhp;
            m_holyShield = info.m_shield;
            m_maxHolyShield = info.m_max_sheild;
            m_shield_id = info.m_shield_id;
            m_vip = info.m_vip;
            m_wingID = info.m_wingCfgID;
            m_openAI = true;
            m_relicList = info.m_sutraDataIDList;
            m_weddingState = info.m_weddingState;
            m_weddingPlayerID = info.m_weddingPlayerID;
            m_weddingPlayerName = info.m_weddingPlayerName;
            m_showFateLevel = info.m_showFateLevel;
            m_sex = info.m_sex;
            m_petID = info.m_pet_id;
            m_petStar = info.m_pet_star;
            m_godWeaponID = info.m_weapon_id;
            m_godWeaponLevel = info.m_weapon_level;
            m_godWeaponStar = info.m_weapon_star;
            m_godWeaponState = info.m_weapon_vfx;
            m_nationality_id = info.m_nationality_id;
            m_elderGodEquipID = info.m_ancient_holy_eq_id;
            m_elderGodEquipLevel = info.m_ancient_holy_eq_enhance_level;
        }

        /// <summary>
        /// The zeros stand for parameters that the static method ignores. A transformed player
        /// therefore gets the skeleton of the career, as m_transformID has no influence on the
        /// path.
        /// </summary>
        public override string GetResourcePath() => GetResourcePath(m_dataId, 0, 0, 0);

        // The scripts pass the other three parameters, but the skeleton only depends on the career.
        public static string GetResourcePath(int dataId, int fateLevel, int flag, uint transformID) =>
            dataId == NoData ? Placeholder : "Prefabs/" + EquipUtils.GetPlayerSkeletonModel(dataId);
    }

    /// <summary>
    /// Stays at NoData when made empty, through the base constructor, and then loads the
    /// placeholder.
    /// </summary>
    public sealed class LocalPlayerInitInfo : PlayerInitInfo
    {
        /// <summary>
        /// Not part of LookInfoPlayer's copy, so they are all 0 after either constructor and have
        /// to be set separately.
        /// </summary>
        public uint m_exp, m_gold, m_money, m_sp, m_max_sp, m_stamina, m_energy;

        public LocalPlayerInitInfo() { }

        public LocalPlayerInitInfo(LookInfoPlayer info) : base(info) { }
    }

    /// <summary>The statue of a high-ranking player; data ids from 1004 on number the pedestals.</summary>
    public sealed class StormDCInitInfo : PlayerInitInfo
    {
        /// <summary>
        /// Subtracted from the data id to get a list index that starts at 0.
        /// </summary>
        private const int FirstStatue = 1004;

        /// <summary>
        /// Looks the same as the inherited method but is needed: that one is bound to the static
        /// method of PlayerInitInfo and would treat the pedestal number as a career. NoData is
        /// checked here because the static method below returns an empty path for it.
        /// </summary>
        public override string GetResourcePath() => m_dataId == NoData ? Placeholder : GetResourcePath(m_dataId, 0, 0, 0);

        /// <summary>
        /// Hides the static method of PlayerInitInfo instead of overriding it, so the class named
        /// in the call decides: through PlayerInitInfo, 1004 is a career, and through this class it
        /// is the first pedestal. Only dataId is used.
        /// </summary>
        public new static string GetResourcePath(int dataId, int fateLevel, int flag, uint transformID)
        {
            // 1004 gives 0 and 1006 gives 2; NoData gives -2004, which the range check below
            // rejects.
            var statue = dataId - FirstStatue;
            // Null when the setting is missing or has no second parameter; the path is then empty.
            var models = globalSetupTextData.Get("Proid")?.Param2;
            // Each entry is a list whose second number is the model, hence the check for more than
            // one number. For data id 1006 the table needs at least three entries. An id out of
            // range, a short entry or an unknown model gives an empty path.
            return models != null && statue >= 0 && statue < models.Count && models[statue].Count > 1 ? PathOf(models[statue][1]) : "";
        }
    }
}
