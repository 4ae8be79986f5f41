/*
 * Copies a server record onto a player's live state in one pass. Identity, health, shield and team
 * come first, then the base properties that other code reads by key, then looks such as equipment,
 * mount and fashion, and finally followers and battle state. Creation and later updates share this
 * path, so each step must tolerate being repeated on a player that already carries older values.
 */
using Mirad;

namespace VeRazov;

public partial class RemotePlayer
{
    /// <summary>Applies a record from the server, at creation and for every newer one.</summary>
    public void SyncRemotePlayerInfo(CharacterUtils.PlayerInitInfo record)
    {
        // Without props nothing is applied, not even m_code, so the object keeps its previous
        // identity.
        if (props == null) return;
        m_code = props.id = record.m_id;
        MaxHP = (long)record.m_maxHP;
        SetBattleHP((long)record.m_hp, HPUpdateType.Normal);
        // The maximum is assigned before the current value because SetBattleHolyShield also
        // recreates the shield, which should not happen against the previous record's maximum.
        MaxHolyShield = (long)record.m_maxHolyShield;
        SetBattleHolyShield((long)record.m_holyShield);
        TeamId = record.m_teamID;
        SetTeamID();

        SyncTitles(record);
        SetBaseProp(CharacterBaseAttribute.Quality, (uint)record.m_quality);
        SetBaseProp(CharacterBaseAttribute.Hp, (uint)record.m_hp);
        SetBaseProp(CharacterBaseAttribute.Mp, record.m_mp);
        SetBaseProp(CharacterBaseAttribute.ID, record.m_id);
        SetBaseProp(CharacterBaseAttribute.Level, (uint)record.m_level);
        SetBaseProp(CharacterBaseAttribute.HpPercent, (float)record.m_hpPer);
        SetBaseProp(CharacterBaseAttribute.ServerID, record.m_serverID);
        SetBaseProp(CharacterBaseAttribute.PKMode, (uint)record.m_pkMode);
        SetBaseProp(CharacterBaseAttribute.Camp, (uint)record.m_camp);
        SetBaseProp(CharacterBaseAttribute.Enchantlevel, (uint)record.m_enchantlevel);
        SetBaseProp(CharacterBaseAttribute.RefineLevel, (uint)record.m_refineLevel);
        SetBaseProp(CharacterBaseAttribute.SuitChara, (uint)record.m_suitCharaLevel);
        SetBaseProp(CharacterBaseAttribute.MountId, record.m_mountID);
        SetBaseProp(CharacterBaseAttribute.MountStar, record.m_mountStar);
        SetBaseProp(CharacterBaseAttribute.WingId, record.m_wingID);
        SetBaseProp(CharacterBaseAttribute.CountryId, record.m_nationality_id);
        SetBaseProp(CharacterBaseAttribute.BattleValue, record.m_battleValue);
        SetBaseProp(CharacterBaseAttribute.HeadID, record.m_headID);
        SetBaseProp(CharacterBaseAttribute.MeleeQuality, (uint)record.m_meleeQuality);
        SetBaseProp(CharacterBaseAttribute.CampMark, record.m_guildCamp);
        SetBaseProp(CharacterBaseAttribute.ServerName, record.m_serverName);
        SetBaseProp(CharacterBaseAttribute.HonourLevel, record.m_honorLevel);
        SetBaseProp(CharacterBaseAttribute.WeddingState, (uint)record.m_weddingState);
        SetBaseProp(CharacterBaseAttribute.WeddingPlayerName, record.m_weddingPlayerName);
        SetBaseProp(CharacterBaseAttribute.Sex, (uint)record.m_sex);
        SetBaseProp(CharacterBaseAttribute.AutoDungeonID, record.m_dungeonID);

        // The record says whether to show, the property whether to hide, hence the negation: true
        // in the record gives false here.
        HudVipHide = !record.m_showFateLevel;
        TransformID = record.m_transformID;
        Speed = (int)record.m_speed;
        // Only a matching state puts the player on the car; any other value leaves the current
        // situation untouched.
        if (record.m_carrierActionState == DefaultOnCarrierAttributeState) TryOnConvoyCar(true);
        _life.IsCreate = record.m_isCreate;
        UpdateFlag((EServerFlag)record.m_flagState);

        SyncEquipment(record);
        SyncMountData();
        SyncMountState(record.m_mountState);
        // The state number is reduced to a yes or no: 0 passes false, any other value true.
        EquipWithGodWeapon(record.m_godWeaponID, record.m_godWeaponLevel, record.m_godWeaponStar, record.m_godWeaponState != 0);
        SyncFashion(record);
        IsFly = record.m_isFly;
        // These two checks only switch an effect on. A player who no longer matches keeps the flag
        // as far as this method is concerned.
        if (m_code == BattleManager.Instance.m_charmPlayerID) SetVFXFlag(ECharacterVFXFlag.Charm, true);
        if (m_code == BattleManager.Instance.m_cherishPlayerID) SetVFXFlag(ECharacterVFXFlag.Cherish, true);

        SyncFollowers(record);
        RedValue = record.m_redValue;
        IsBattleState = record.m_isBattleState;
    }
}
