/*
 * Copies a player's initial record onto the player: SyncTitles stores career, name, guild and
 * titles as base properties, and SyncFollowers creates the pet, relics and holy shield.
 */
using Mirad;

namespace VeRazov;

// Shared by the records of all kinds of players.
public partial class Player
{
    /// <summary>The career, and the texts over the player's head.</summary>
    protected void SyncTitles(CharacterUtils.PlayerInitInfo record)
    {
        SetBaseProp(CharacterBaseAttribute.Career, (uint)record.m_dataId);
        SetBaseProp(CharacterBaseAttribute.Name, record.m_name);
        SetBaseProp(CharacterBaseAttribute.GuildName, record.m_guildName);
        SetBaseProp(CharacterBaseAttribute.GuildID, record.m_guildID);
        SetBaseProp(CharacterBaseAttribute.GuildTitle, record.m_guildTitle);
        SetBaseProp(CharacterBaseAttribute.Vip, record.m_vip);
        SetBaseProp(CharacterBaseAttribute.AchiTitle, record.m_AchievementTitle);
    }

    protected void SyncFollowers(CharacterUtils.PlayerInitInfo record)
    {
        // Set before CreatePet, so that the star is already known when the pet is created.
        PetStar = record.m_petStar;
        CreatePet(record.m_petID);
        InitRelic(record.m_relicList, false);
        CreateHolyShield(record.m_shield_id);
    }
}
