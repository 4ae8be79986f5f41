/*
 * Fills the local player's values from several sources. SyncLocalPlayerInfo copies a server
 * record: first the base properties, then health and shield, then equipment, mount, weapon and
 * fashion, and at the end team, server, followers and guild. InitPlayerAttribute takes battle
 * attributes from a table instead. SetLocalServerID falls back on the stored settings, and Level
 * reads the scripts' value before the base one.
 */
using Common;
using Mirad;
using Mirad.Engine;

namespace VeRazov;

public partial class LocalPlayer
{
    // For the battle field's guide, players without a guild belong to this one.
    private const ulong GuideGuildId = 110;

    /// <summary>Applies a record from the server, at the login and with every list of players that includes this one.</summary>
    public void SyncLocalPlayerInfo(CharacterUtils.LocalPlayerInitInfo record)
    {
        // Without props the whole record is dropped, including the parts that aren't base
        // properties.
        if (props == null) return;
        props.id = record.m_id;
        SyncTitles(record);
        SetBaseProp(CharacterBaseAttribute.Quality, (uint)record.m_quality);
        SetBaseProp(CharacterBaseAttribute.Mp, record.m_mp);
        // This property takes 32 bits, while SetBattleHP below gets the same health as a 64-bit
        // number.
        SetBaseProp(CharacterBaseAttribute.Hp, (uint)record.m_hp);
        SetBaseProp(CharacterBaseAttribute.ID, record.m_id);
        SetBaseProp(CharacterBaseAttribute.Level, (uint)record.m_level);
        SetBaseProp(CharacterBaseAttribute.Camp, (uint)record.m_camp);
        SetBaseProp(CharacterBaseAttribute.Exp, record.m_exp);
        SetBaseProp(CharacterBaseAttribute.HpPercent, (float)record.m_hpPer);
        SetBaseProp(CharacterBaseAttribute.PKMode, (uint)record.m_pkMode);
        SetBaseProp(CharacterBaseAttribute.MountId, record.m_mountID);
        SetBaseProp(CharacterBaseAttribute.MountStar, record.m_mountStar);
        SetBaseProp(CharacterBaseAttribute.Enchantlevel, (uint)record.m_enchantlevel);
        SetBaseProp(CharacterBaseAttribute.RefineLevel, (uint)record.m_refineLevel);
        SetBaseProp(CharacterBaseAttribute.BattleValue, record.m_battleValue);
        SetBaseProp(CharacterBaseAttribute.SuitChara, (uint)record.m_suitCharaLevel);
        SetBaseProp(CharacterBaseAttribute.WingId, record.m_wingID);
        SetBaseProp(CharacterBaseAttribute.MeleeQuality, (uint)record.m_meleeQuality);
        SetBaseProp(CharacterBaseAttribute.CampMark, record.m_guildCamp);
        SetBaseProp(CharacterBaseAttribute.HeadID, record.m_headID);
        SetBaseProp(CharacterBaseAttribute.ServerName, record.m_serverName);
        SetBaseProp(CharacterBaseAttribute.HonourLevel, record.m_honorLevel);
        SetBaseProp(CharacterBaseAttribute.CountryId, record.m_nationality_id);
        SetBaseProp(CharacterBaseAttribute.WeddingState, (uint)record.m_weddingState);
        SetBaseProp(CharacterBaseAttribute.WeddingPlayerName, record.m_weddingPlayerName);
        SetBaseProp(CharacterBaseAttribute.Sex, (uint)record.m_sex);
        SetBaseProp(CharacterBaseAttribute.AutoDungeonID, record.m_dungeonID);

        // The maximum is set before the current value, here and for the holy shield, so that the
        // new health never meets the last record's maximum.
        MaxHP = (long)record.m_maxHP;
        SetBattleHP((long)record.m_hp, HPUpdateType.Normal);
        MaxHolyShield = (long)record.m_maxHolyShield;
        SetBattleHolyShield((long)record.m_holyShield);
        SyncEquipment(record);
        SyncMountData();
        var guide = GameSceneManager.Instance.IsBattleFieldGuide;
        // On the battle field's guide map the mount state is 1, whatever the record says.
        SyncMountState(guide ? 1 : record.m_mountState);
        EquipWithGodWeapon(record.m_godWeaponID, record.m_godWeaponLevel, record.m_godWeaponStar, record.m_godWeaponState != 0);
        SyncFashion(record);
        Speed = record.m_speed;
        // A negative state carries no flags, so the present ones stay.
        if (record.m_flagState >= 0) UpdateFlag((EServerFlag)record.m_flagState);
        SetTeamID(record.m_teamID);
        SetLocalServerID();
        IsFly = record.m_isFly;
        SyncFollowers(record);
        ReCreateGuard();
        RedValue = record.m_redValue;
        // The guide's guild is only a fallback: a player who already has a guild keeps it.
        if (!guide || GuildId != 0) return;
        GuildId = GuideGuildId;
        GuildName = LuaCallCS.String0("MonsN237");
    }

    /// <summary>Sets the attributes of the career's level 100, for the guide map.</summary>
    public void InitPlayerAttribute()
    {
        const int FullQuality = 100;
        // Without data for this career the loop has nothing to do, and the attributes stay as they
        // are.
        foreach (var pair in GameDataManager.Instance.GetCharacterAmbitData(dataId, FullQuality)?.NewAttribute ?? [])
        {
            // An entry is an attribute and its value; one of any other length is skipped.
            if (pair.Count != 2) continue;
            if (pair[0] == (int)CharacterBattleAttribute.Hp)
            {
                // Health sets both the maximum and the current value, so an entry of 5000 starts
                // the player at 5000 of 5000.
                MaxHP = pair[1];
                SetBattleHP(MaxHP, HPUpdateType.Normal);
            }
            else
            {
                SetBattleProp((CharacterBattleAttribute)pair[0], (long)pair[1]);
            }
        }
    }

    /// <summary>The server that the player chose last, if the record has none.</summary>
    public void SetLocalServerID()
    {
        if (ServerId != 0) return;
        // With nothing stored this gives -1, which fails the check below and leaves the server id
        // at 0.
        var chosen = StoredSettings.GetInt("ServerID", -1);
        if (chosen > 0) SetBaseProp(CharacterBaseAttribute.ServerID, (uint)chosen);
    }

    /// <summary>The scripts have to be told before the value changes.</summary>
    public override int Level
    {
        // Falls back on the base value when the scripts have no level or it isn't a whole number.
        // The setter writes only the base value, so a level just set may differ from the one read
        // back.
        get => int.TryParse(LuaConfigManager.Instance.GetCfg("PlayerInfo")?.Get<object>("level")?.ToString(), out var level) ? level : base.Level;
        set => base.Level = value;
    }
}
