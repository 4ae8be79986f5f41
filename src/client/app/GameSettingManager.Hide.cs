/*
 * Keeps many on/off choices as bits of one field, HideSetting. Each property reads its bit through
 * IsSet and writes it through SetHide. Where something visible must change at once, the setter
 * then goes through the players, monsters or entities of GameSceneManager, and for three marks it
 * also informs the server. The bit is stored before that work, since ImplementRenderQuality and
 * ShowInfoMask read it again. Values from the server come in through SetServerSetting, are copied
 * to the local player by ApplyServerSetting, and are cleared by BackToLogin.
 */
using Common;
using Network;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Settings that hide objects or questions. The setters update existing objects; new ones check the getters.</summary>
public sealed partial class GameSettingManager
{
    /// <summary>
    /// Writing this field directly changes what the getters return, but updates no object and sends
    /// nothing to the server. The properties do that.
    /// </summary>
    public EHideSetting HideSetting;

    /// <summary>
    /// Each member except Nothing has a bit of its own, so that they combine in one int; the next
    /// free one is 1 &lt;&lt; 27. Not all of them hide something: AutoAcceptTeam and RefuseGuild,
    /// for example, are plain choices kept in the same field.
    /// </summary>
    [Flags]
    public enum EHideSetting
    {
        Nothing = 0,
        NotGuildPlayer = 1 << 0,
        GuildPlayer = 1 << 1,
        OthersPlayerAchiTitle = 1 << 2,
        OthersPlayerSkillVFX = 1 << 3,
        OthersPlayerEquipVFX = 1 << 4,
        OthersPlayerMountVFX = 1 << 5,
        OthersPlayerPet = 1 << 6,
        OthersPlayerRelic = 1 << 7,
        OthersPlayerGuard = 1 << 8,
        SelfPet = 1 << 9,
        SelfRelic = 1 << 10,
        SelfGuard = 1 << 11,
        NormalMonster = 1 << 12,
        SceneEffect = 1 << 13,
        FastShadow = 1 << 14,
        PursuitCinematic = 1 << 15,
        DeadCinematic = 1 << 16,
        PetCinematic = 1 << 17,
        HUDVIP = 1 << 18,
        ChatVIP = 1 << 19,
        RefuseGuild = 1 << 20,
        RejectStrangerChat = 1 << 21,
        AutoAcceptTeam = 1 << 22,
        HideFlowers = 1 << 23,
        HideNotice = 1 << 24,
        HideBuffInfo = 1 << 25,
        RefuseFriendRequest = 1 << 26,
    }

    /// <summary>
    /// Changes only the given bits, which may be several at once, as in BackToLogin. Example: with
    /// SelfPet and SelfRelic set the field is 512 + 1024 = 1536, and SetHide(false, SelfPet) leaves
    /// 1024. Repeating a call changes nothing.
    /// </summary>
    public void SetHide(bool hide, EHideSetting bits) => HideSetting = hide ? HideSetting | bits : HideSetting & ~bits;

    private bool IsSet(EHideSetting bit) => (HideSetting & bit) != 0;

    public bool HideNotGuildPlayer
    {
        get => IsSet(EHideSetting.NotGuildPlayer);
        set
        {
            SetHide(value, EHideSetting.NotGuildPlayer);
            // ImplementRenderQuality looks at this bit only for a player without a guild, so the
            // limits are worked out again only then. Without a local player the pattern does not
            // match either, and just the bit is stored.
            if (GameSceneManager.Instance.localPlayer is { GuildId: 0 }) ImplementRenderQuality();
        }
    }

    public bool HideGuildPlayer { get => IsSet(EHideSetting.GuildPlayer); set => SetHide(value, EHideSetting.GuildPlayer); }

    public bool HideOthersPlayerAchiTitle
    {
        get => IsSet(EHideSetting.OthersPlayerAchiTitle);
        set
        {
            // RefreshHUD is not told the new value, so the bit has to be stored before the loop.
            SetHide(value, EHideSetting.OthersPlayerAchiTitle);
            foreach (var other in GameSceneManager.Instance.remotePlayers)
            {
                if (other != null) HUDSys.RefreshHUD(other, eHUDElementType.AchiTitle);
            }
        }
    }

    public bool HideOthersPlayerSkillVFX
    {
        get => IsSet(EHideSetting.OthersPlayerSkillVFX);
        set => SetHide(value, EHideSetting.OthersPlayerSkillVFX);
    }

    public bool HideOthersPlayerEquipVFX
    {
        get => IsSet(EHideSetting.OthersPlayerEquipVFX);
        set
        {
            SetHide(value, EHideSetting.OthersPlayerEquipVFX);
            ForOtherPlayers(value, HideWeaponEffects, ShowWeaponEffects);
        }
    }

    private static void HideWeaponEffects(Player player)
    {
        player.StopSlotVfxs(EquipmentType.Weapon);
        player.StopSlotVfxs(EquipmentType.Offhand);
    }

    // Weapon effects are started when the material of the weapon's slot loads, so that is loaded again.
    private static void ShowWeaponEffects(Player player)
    {
        var slot = EquipUtils.GetPlayerWeaponEquimentType(player);
        // The slot already has its material, and it is the loading that starts the effects, so it
        // is unloaded first.
        player.UnloadMaterials(slot);
        player.LoadMaterial(slot, DefaultVisual);
    }

    public bool HideOthersPlayerMountVFX
    {
        get => IsSet(EHideSetting.OthersPlayerMountVFX);
        set
        {
            SetHide(value, EHideSetting.OthersPlayerMountVFX);
            foreach (var other in GameSceneManager.Instance.remotePlayers)
            {
                // This loop handles every entry that is not null, while ForOtherPlayers would
                // handle only those of type Player.
                if (other == null) continue;
                if (value) other.StopSlotVfxs(EquipmentType.Mount);
                else other.SyncMountSlotVfxs();
            }
        }
    }

    public bool HideOthersPlayerPet
    {
        get => IsSet(EHideSetting.OthersPlayerPet);
        set
        {
            SetHide(value, EHideSetting.OthersPlayerPet);
            // The pets of others are unloaded and created again, whereas HideSelfPet goes through
            // SetHidePet and SetShowPet of the local player.
            ForOtherPlayers(value, p => p.UnloadPet(), p => p.ReCreatePet());
        }
    }

    public bool HideOthersPlayerRelic
    {
        get => IsSet(EHideSetting.OthersPlayerRelic);
        set
        {
            SetHide(value, EHideSetting.OthersPlayerRelic);
            ForOtherPlayers(value, p => p.UnloadRelic(), p => p.ReInitRelic());
        }
    }

    public bool HideOthersPlayerGuard
    {
        get => IsSet(EHideSetting.OthersPlayerGuard);
        set
        {
            SetHide(value, EHideSetting.OthersPlayerGuard);
            ForOtherPlayers(value, p => p.UnloadGuard(), p => p.ReCreateGuard());
        }
    }

    /// <summary>
    /// Calls hideIt or showIt for each remote player, depending on the new value of the setting.
    /// The bit must be stored before, since this method does not touch it.
    /// </summary>
    private static void ForOtherPlayers(bool hide, Action<Player> hideIt, Action<Player> showIt)
    {
        foreach (var other in GameSceneManager.Instance.remotePlayers)
        {
            // The type test also skips null entries and remote characters that are not a Player.
            if (other is Player player) (hide ? hideIt : showIt)(player);
        }
    }

    public bool HideSelfPet
    {
        get => IsSet(EHideSetting.SelfPet);
        set
        {
            SetHide(value, EHideSetting.SelfPet);
            // Before the local player exists, only the bit is stored.
            if (GameSceneManager.Instance.localPlayer is not { } player) return;
            if (value) player.SetHidePet();
            else player.SetShowPet();
        }
    }

    public bool HideSelfRelic
    {
        get => IsSet(EHideSetting.SelfRelic);
        set
        {
            SetHide(value, EHideSetting.SelfRelic);
            // Needs the local player and its relics; if either is null, the new value is kept in
            // the bit alone.
            if (GameSceneManager.Instance.localPlayer?.Relics is not { } relics) return;
            if (value) relics.SetHide();
            else relics.SetShow();
        }
    }

    public bool HideSelfGuard
    {
        get => IsSet(EHideSetting.SelfGuard);
        set
        {
            SetHide(value, EHideSetting.SelfGuard);
            if (GameSceneManager.Instance.localPlayer is not { } player) return;
            if (value) player.SetHideGuard();
            else player.SetShowGuard();
        }
    }

    public bool HideNormalMonster
    {
        get => IsSet(EHideSetting.NormalMonster);
        set
        {
            SetHide(value, EHideSetting.NormalMonster);
            var self = GameSceneManager.Instance.localPlayer;
            foreach (var monster in GameSceneManager.Instance.monsters)
            {
                // Dead monsters are left as they are, both when hiding and when showing.
                if (monster == null || monster.IsDead()) continue;
                // Hiding spares friendly and neutral monsters. Showing goes through all living
                // ones, so a monster that turned friendly while it was hidden appears again.
                if (value && (CombatUtils.IsFriendMonster(monster) || CombatUtils.IsFriend(monster, self) || CombatUtils.IsNeutrality(monster, self)))
                    continue;
                monster.Hide(Holder.Settings, value);
                if (!value) monster.UserModelLOD = ModelLODLevel.Default;
            }
        }
    }

    public bool HideSceneEffect
    {
        get => IsSet(EHideSetting.SceneEffect);
        set
        {
            SetHide(value, EHideSetting.SceneEffect);
            // The object is active when the setting is off, hence the negation. This reaches the
            // effects of the current map; ImplementGameQualitySetting applies the setting again
            // after another map was loaded.
            KivoUtils.SetActiveSelf(GameSceneManager.Instance.SceneVFXEffects, !value);
        }
    }

    public bool HideFastShadow
    {
        get => IsSet(EHideSetting.FastShadow);
        set
        {
            SetHide(value, EHideSetting.FastShadow);
            var self = GameSceneManager.Instance.localPlayer;
            // While there is no entity collection, the empty list takes its place and only the bit
            // is stored.
            foreach (var entity in GameSceneManager.Instance.entities?.GetAll(false) ?? [])
            {
                // The local player is left out, and so is anything that is not a Character. Of the
                // others, with value true a player loses the shadow, and a monster loses it only
                // while HideNormalMonster is off.
                if (entity is not Character character || ReferenceEquals(character, self)) continue;
                // A hidden monster keeps its shadow, so that players still see where it is.
                character.TryEnableSimpleShadow(!value || (character.IsMonster() && HideNormalMonster));
            }
        }
    }

    /// <summary>
    /// These three setters only store the bit, which counts the next time a getter is read.
    /// </summary>
    public bool HidePursuitCinematic { get => IsSet(EHideSetting.PursuitCinematic); set => SetHide(value, EHideSetting.PursuitCinematic); }
    public bool HideDeadCinematic { get => IsSet(EHideSetting.DeadCinematic); set => SetHide(value, EHideSetting.DeadCinematic); }
    public bool HidePetCinematic { get => IsSet(EHideSetting.PetCinematic); set => SetHide(value, EHideSetting.PetCinematic); }

    public bool HideHUDVIP
    {
        get => IsSet(EHideSetting.HUDVIP);
        set
        {
            SetHide(value, EHideSetting.HUDVIP);
            // Must follow SetHide, because the mask is built from HideSetting. The message is sent
            // even while there is no local player to update.
            SendU2GS_ShowInfoMark();
            if (GameSceneManager.Instance.localPlayer is { } player) player.HudVipHide = value;
        }
    }

    public bool HideChatVIP
    {
        get => IsSet(EHideSetting.ChatVIP);
        set
        {
            SetHide(value, EHideSetting.ChatVIP);
            SendU2GS_ShowInfoMark();
            if (GameSceneManager.Instance.localPlayer is { } player) player.ChatVipHide = value;
        }
    }

    public bool RefuseGuild { get => IsSet(EHideSetting.RefuseGuild); set => SetHide(value, EHideSetting.RefuseGuild); }
    public bool RejectStrangerChat { get => IsSet(EHideSetting.RejectStrangerChat); set => SetHide(value, EHideSetting.RejectStrangerChat); }
    public bool AutoAcceptTeam { get => IsSet(EHideSetting.AutoAcceptTeam); set => SetHide(value, EHideSetting.AutoAcceptTeam); }
    public bool HideFlowers { get => IsSet(EHideSetting.HideFlowers); set => SetHide(value, EHideSetting.HideFlowers); }

    public bool HideNotice
    {
        get => IsSet(EHideSetting.HideNotice);
        set
        {
            SetHide(value, EHideSetting.HideNotice);
            SendU2GS_ShowInfoMark();
            if (GameSceneManager.Instance.localPlayer is { } player) player.HideNotice = value;
        }
    }

    public bool HideBuffInfo { get => IsSet(EHideSetting.HideBuffInfo); set => SetHide(value, EHideSetting.HideBuffInfo); }
    public bool RefuseFriendRequest { get => IsSet(EHideSetting.RefuseFriendRequest); set => SetHide(value, EHideSetting.RefuseFriendRequest); }

    /// <summary>Sends to the server which of the player's marks other players may see.</summary>
    public void SendU2GS_ShowInfoMark() => Networker.Instance.SendMessage(new U2GS_ShowInfoMark { m_mask = ShowInfoMask(HideSetting) });

    /// <summary>2 while the mark over the head shows, 4 while the mark in the chat is hidden, 8 while notices are.</summary>
    public static uint ShowInfoMask(EHideSetting hidden)
    {
        // Examples: with nothing hidden the result is 2, with only the chat mark hidden 2 + 4 = 6,
        // and with all three hidden 4 + 8 = 12. Other bits of the argument have no influence.
        uint mask = 0;
        if ((hidden & EHideSetting.HUDVIP) == 0) mask |= 2;
        if ((hidden & EHideSetting.ChatVIP) != 0) mask |= 4;
        if ((hidden & EHideSetting.HideNotice) != 0) mask |= 8;
        return mask;
    }

    /// <summary>Applies the settings stored on the server. The first value has the opposite meaning of the others: 0 hides the mark.</summary>
    public void SetServerSetting(int hideHUDVIP, int hideChatVIP, int hideNotice)
    {
        // Uses SetHide and not the properties, whose setters would send the values straight back
        // to the server. Example: (0, 1, 0) hides the marks over the head and in the chat and
        // leaves notices on. For the last two values, anything but 1 counts as not hidden.
        SetHide(hideHUDVIP == 0, EHideSetting.HUDVIP);
        SetHide(hideChatVIP == 1, EHideSetting.ChatVIP);
        SetHide(hideNotice == 1, EHideSetting.HideNotice);
        if (GameSceneManager.Instance.localPlayer is { } player) ApplyServerSetting(player);
    }

    /// <summary>The server may send them before the player is created.</summary>
    internal void ApplyServerSetting(LocalPlayer player) =>
        (player.HudVipHide, player.ChatVipHide, player.HideNotice) = (HideHUDVIP, HideChatVIP, HideNotice);

    /// <summary>The server keeps these settings for each character.</summary>
    public void BackToLogin() => SetHide(false, EHideSetting.HUDVIP | EHideSetting.ChatVIP | EHideSetting.HideNotice);
}
