/*
 * Applies the changes that the server sends for a character. OnNetMessage finds the character of a
 * message and gives each index and value pair to SetPlayerInfo, which decodes the value and passes
 * it to SetCharacterInfo, and for a Player also to SetOutfit. SetCharacterInfo first asks
 * NumberOf, LargeNumberOf and TextOf whether the index is simply a base property, and handles the
 * remaining indexes one by one. An index that neither switch knows has no effect.
 */
using System.Globalization;
using Common;
using HUD.NHUD;
using Network.Messages;
using VeRazov;
using static Mirad.GameSceneManager.EPlayerInfoType;

namespace Mirad;

// The server sends changes of a player as pairs of an index and a value.
public partial class GameSceneManager
{
    public enum EPlayerInfoType
    {
        /// <summary>
        /// The numbers are part of the protocol, because SetPlayerInfo casts the received index
        /// straight to this enum. The first name of each row fixes its number and the others count
        /// on from it, so EqList is 9 and Maxhp is 28. A name inserted within a row would shift
        /// those after it, up to the next fixed number.
        /// </summary>
        ID = 2, Career, FateLevel, PonchoLevel, HeadID, FashionCfgIDList, EquipCfgIDList, EqList,
        SuitChara = 10, SuitLevel, SuitQuality, Name, X, Y, MoveSpeed, Level, CharState, Group,
        Hp = 20, Mp, SuperArmor, TitleID, GuildID, GuildName, PKGroup, BattleValue, Maxhp, GuildRank,
        VIP = 30, MountDataID, MountStar, MountStates, VehicleState, TransformID, MeleeQuality, WingCfgID, ServerID, SutraDataID,
        TeamID = 40, ShowFateLevel, WeddingState, WeddingPlayerID, WeddingPlayerName, Sex, FWingState, PetId, HonourLevel, RedValue,
        BattleState = 50, GC_Color, AutoDungen, PetStar, GodWeaponID, GodWeaponActived, GodWeaponLevel, GodWeaponStar, CountryId, BattleHolyShield,
        MaxHolyShield = 60, HolyShieldId, ElderGodsEquip, ElderGodsEquipLevel,
    }

    /// <summary>Null for an empty or incomplete value.</summary>
    public static object? GetValueBinaryData(any_value? value)
    {
        try
        {
            // A missing value or missing bytes give null here without an exception; bytes that end
            // too early make the reader throw, which the catch below turns into null as well.
            return value?.m_value is { } bytes ? new ValueBinaryReader(bytes).ReadValue(value.m_type) : null;
        }
        catch (EndOfStreamException)
        {
            return null;
        }
    }

    private void BindPlayerInfo() => Bind<GS2U_LookInfoPlayer_update>(static msg => msg.m_id, OnNetMessage);

    private void OnNetMessage(GS2U_LookInfoPlayer_update msg)
    {
        // Changes for a character that isn't in the scene, or has no properties yet, are dropped
        // and not kept for later.
        if (FindCharacter(msg.m_id) is not { props: not null } character) return;
        foreach (var pair in msg.m_value_list ?? []) SetPlayerInfo(character, pair);
    }

    /// <summary>A value of the wrong type is ignored.</summary>
    public static void SetPlayerInfo(Character character, index_value pair)
    {
        // An undecodable value ends only this pair; the caller's loop goes on with the next one.
        if (GetValueBinaryData(pair.m_value) is not { } value) return;
        var index = (EPlayerInfoType)pair.m_index;
        try
        {
            // Both switches get the same index, but no index has a case in both, so the order of
            // these two calls doesn't decide which one handles it.
            SetCharacterInfo(character, index, value);
            if (character is Player player) SetOutfit(player, index, value);
        }
        catch (Exception e) when (e is InvalidCastException or OverflowException or FormatException)
        {
            // The try surrounds a single pair, so a value that can't be converted is logged and
            // the rest of the message is still applied.
            Log.Warning($"{value} is no value for {index}.");
        }
    }

    /// <summary>
    /// Converts between number types with a range check, which a plain cast of a boxed number can't
    /// do: a boxed int 5 becomes the uint 5, while -1 throws an OverflowException that
    /// SetPlayerInfo catches.
    /// </summary>
    private static T As<T>(object value) => (T)Convert.ChangeType(value, typeof(T), CultureInfo.InvariantCulture);

    private static void SetCharacterInfo(Character character, EPlayerInfoType index, object value)
    {
        var isOwn = character.IsLocalPlayer();
        // The order of the cases matters. The one for the local player must stay first: Level is
        // also known to NumberOf, and TransformID and BattleState have cases of their own below,
        // so further down it would no longer hold back the server's values.
        switch (index)
        {
            // For the local player, the client's own values are more recent.
            case Level or TransformID or EPlayerInfoType.BattleState when isOwn: break;
            // The lookup is both the test and the result: null lets the switch go on to the next
            // case, otherwise the property found is set.
            case var _ when NumberOf(index) is { } property: character.SetBaseProp(property, As<uint>(value)); break;
            case var _ when LargeNumberOf(index) is { } property: character.SetBaseProp(property, As<ulong>(value)); break;
            case var _ when TextOf(index) is { } property: character.SetBaseProp(property, (string)value); break;
            case ID: character.code = As<ulong>(value); break;
            case MoveSpeed: character.TakeBattleProp(CharacterBattleAttribute.Speed, (long)value); break;
            case Maxhp:
                character.TakeBattleProp(CharacterBattleAttribute.MaxHp, As<long>(value));
                // Only the local player's maximum health is reported to the scripts, after the new
                // value has been taken over.
                if (isOwn) ScriptTables.Tell("PlayerInfo", "RefreshPlayerHP");
                break;
            case TransformID: character.TransformID = As<uint>(value); break;
            // The server sends whether to show it and the character stores whether to hide it, so
            // the value is inverted: 1 gives false.
            case ShowFateLevel: character.HudVipHide = !As<bool>(value); break;
            case RedValue: character.RedValue = As<uint>(value); break;
            case EPlayerInfoType.BattleState: character.IsBattleState = As<byte>(value) == 1; break;
            case AutoDungen: character.AutoDungeonID = As<uint>(value); break;
            case CountryId: character.CountryId = As<int>(value); break;
            case BattleHolyShield: character.SetBattleHolyShield(As<long>(value)); break;
            case MaxHolyShield: character.MaxHolyShield = As<long>(value); break;
        }
    }

    private static void SetOutfit(Player player, EPlayerInfoType index, object value)
    {
        switch (index)
        {
            case FashionCfgIDList: player.WearFashion((List<uint>)value); break;
            case CharState: player.UpdateFlag((EServerFlag)(int)value); break;
            case MountStates: player.SyncMountState(As<int>(value)); break;
            // Only this one state leads to an action; with another value the case doesn't match
            // and nothing happens.
            case VehicleState when As<uint>(value) == Player.DefaultOnCarrierAttributeState: player.TryOnConvoyCar(true); break;
            case SutraDataID: player.InitRelic((List<uint>)value, false); break;
            // The value itself isn't passed on; its arrival is only the occasion for the call.
            case TeamID: player.SetTeamID(); break;
            case FWingState: player.IsFly = As<byte>(value) == 1; break;
            case PetId: player.CreatePet(As<uint>(value)); break;
            case PetStar:
                // The star is stored even if there is no pet at the moment. Only the refresh of
                // the display needs one, and it comes after the new value is in place.
                player.PetStar = As<ushort>(value);
                if (player.Pet is { } pet) HUDSys.RefreshHUD(pet, eHUDElementType.PetStar);
                break;
            case GodWeaponID: player.EquipmentGodWeaponId = As<uint>(value); break;
            case GodWeaponActived: player.EquipmentGodWeaponState = As<byte>(value); break;
            case GodWeaponLevel: player.EquipmentGodWeaponLevel = As<uint>(value); break;
            case HolyShieldId: player.CreateHolyShield(As<uint>(value)); break;
            // The id and the level arrive as separate pairs, but equipping takes both, so each
            // case adds the other half from what the player currently holds.
            case ElderGodsEquip: player.EquipElderGodEquip(As<uint>(value), player.ElderGodEquipLevel, true); break;
            case ElderGodsEquipLevel: player.EquipElderGodEquip(player.ElderGodEquipId, As<uint>(value), true); break;
        }
    }

    /// <summary>
    /// Base properties that fit into 32 bits. The names on both sides can differ, as with Group and
    /// Camp. SetCharacterInfo asks here before its single cases, so an index added here no longer
    /// reaches a case of its own further down.
    /// </summary>
    private static CharacterBaseAttribute? NumberOf(EPlayerInfoType index) => index switch
    {
        EPlayerInfoType.Career => CharacterBaseAttribute.Career,
        HeadID => CharacterBaseAttribute.HeadID,
        SuitChara => CharacterBaseAttribute.SuitChara,
        SuitLevel => CharacterBaseAttribute.Enchantlevel,
        SuitQuality => CharacterBaseAttribute.RefineLevel,
        Level => CharacterBaseAttribute.Level,
        Group => CharacterBaseAttribute.Camp,
        TitleID => CharacterBaseAttribute.AchiTitle,
        PKGroup => CharacterBaseAttribute.PKMode,
        GuildRank => CharacterBaseAttribute.GuildTitle,
        VIP => CharacterBaseAttribute.Vip,
        MountDataID => CharacterBaseAttribute.MountId,
        MountStar => CharacterBaseAttribute.MountStar,
        MeleeQuality => CharacterBaseAttribute.MeleeQuality,
        WingCfgID => CharacterBaseAttribute.WingId,
        ServerID => CharacterBaseAttribute.ServerID,
        WeddingState => CharacterBaseAttribute.WeddingState,
        Sex => CharacterBaseAttribute.Sex,
        HonourLevel => CharacterBaseAttribute.HonourLevel,
        _ => null,
    };

    /// <summary>
    /// Base properties that are converted to 64 bits. A BattleValue of 5,000,000,000 is accepted
    /// here, but would overflow and be ignored if it were listed in NumberOf.
    /// </summary>
    private static CharacterBaseAttribute? LargeNumberOf(EPlayerInfoType index) => index switch
    {
        Hp => CharacterBaseAttribute.Hp,
        Mp => CharacterBaseAttribute.Mp,
        GuildID => CharacterBaseAttribute.GuildID,
        BattleValue => CharacterBaseAttribute.BattleValue,
        _ => null,
    };

    /// <summary>
    /// Base properties that must arrive as a string; SetCharacterInfo casts them without
    /// converting, so a number is rejected.
    /// </summary>
    private static CharacterBaseAttribute? TextOf(EPlayerInfoType index) => index switch
    {
        Name => CharacterBaseAttribute.Name,
        GuildName => CharacterBaseAttribute.GuildName,
        WeddingPlayerName => CharacterBaseAttribute.WeddingPlayerName,
        _ => null,
    };
}
