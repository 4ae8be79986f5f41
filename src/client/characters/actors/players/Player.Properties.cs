/*
 * Turns changed properties into updates of the player's look, and alternates the text of married
 * players. OnBasePropertyChanged maps each handled property to the smallest update that shows it:
 * a label, a slot that is equipped again, or one that is marked dirty. SwitchModelLod reuses the
 * same paths to reload body and weapons at another level of detail. UpdateHUDMarryGuildInfo counts
 * MarryInfoLeft down and flips ShowMarryInfo, both kept in PlayerLife, whenever the time is up.
 */
using Mirad;

namespace VeRazov;

public partial class Player
{
    private sealed partial class PlayerLife
    {
        public bool ShowMarryInfo, IsInRange;
        public float MarryInfoLeft;
    }

    private const float MarryInfoSeconds = 3;

    /// <summary>Does the text over the player currently show the marriage instead of the guild?</summary>
    public bool ShowMarryInfo { get => _playerLife.ShowMarryInfo; set => _playerLife.ShowMarryInfo = value; }

    /// <summary>Is this player within the number of players that are shown in full?</summary>
    public bool IsInRange { get => _playerLife.IsInRange; set => _playerLife.IsInRange = value; }

    /// <summary>Updates the player's look after a property has changed.</summary>
    public override void OnBasePropertyChanged(CharacterBaseAttribute id)
    {
        // Without a skin nothing is refreshed, not even the labels. ReloadBody, ReloadWeapons and
        // DressRider use characterSkin unchecked and rely on this.
        if (characterSkin == null) return;
        switch (id)
        {
            case CharacterBaseAttribute.Name:
                if (Pet != null) HUDSys.RefreshHUD(Pet, eHUDElementType.Name);
                break;
            case CharacterBaseAttribute.Career:
                _life.SwipeCurve = null;
                ReloadBody();
                characterSkin.EquipWithType(EquipUtils.GetPlayerWeaponEquimentType(this), GetLogicWeaponModelID());
                break;
            case CharacterBaseAttribute.RefineLevel:
                if (FashionBodyId < 1) characterSkin.Dirty(EquipmentType.Clothing);
                break;
            case CharacterBaseAttribute.GuildID:
                if (IsLocalPlayer()) GameSettingManager.Instance.ImplementGameQualitySetting();
                break;
            case CharacterBaseAttribute.RedValue:
                HUDSys.RefreshHUD(this, eHUDElementType.Name);
                break;
            case CharacterBaseAttribute.ServerName or CharacterBaseAttribute.GuildTitle or CharacterBaseAttribute.GuildName:
                HUDSys.RefreshHUD(this, eHUDElementType.Faction);
                break;
            // The range depends on the order of the enum: a member placed between EquipmentBody
            // and EquipmentFoot reloads the body as well. Since "and" binds tighter than "or", the
            // two comparisons form one range.
            case CharacterBaseAttribute.SuitChara or CharacterBaseAttribute.FashionBody or CharacterBaseAttribute.LowEquipmentBody
                or >= CharacterBaseAttribute.EquipmentBody and <= CharacterBaseAttribute.EquipmentFoot:
                ReloadBody();
                break;
            case CharacterBaseAttribute.FashionWeapon or CharacterBaseAttribute.LowEquipmentWeapon
                or >= CharacterBaseAttribute.EquipmentWeapon and <= CharacterBaseAttribute.EquipmentWeaponOrder
                or >= CharacterBaseAttribute.EquipmentGodWeapon and <= CharacterBaseAttribute.EquipmentGodWeaponState:
                ReloadWeapons();
                break;
            case CharacterBaseAttribute.WingId:
                characterSkin.EquipWithType(EquipmentType.Wing, -1);
                DressRider();
                // Without wings it no longer floats.
                if (WingId < 1) RefreshMoveAndIdle(true);
                break;
            case CharacterBaseAttribute.MountId or CharacterBaseAttribute.MountStar or CharacterBaseAttribute.MountState:
                characterSkin.EquipWithType(EquipmentType.Mount, -1);
                break;
            case CharacterBaseAttribute.EquipmentQuality:
                // Ends the glow of better equipment.
                SyncBodySlotVfxs();
                // Has to come second, because SyncBodySlotVfxs can stop the effects of the
                // clothing slot, this glow included. With a quality below 1 no new glow starts.
                SyncEquipmentHighQualityEffect();
                break;
            case CharacterBaseAttribute.ElderGodsEquipLevel:
                ReloadWeapons();
                ReloadBody();
                break;
            case CharacterBaseAttribute.TransformID:
                UpdateTransformBody();
                GameSceneManager.Instance.CheckPlayerLOD(this, 8);
                break;
        }
    }

    private void ReloadBody() => characterSkin!.EquipWithType(EquipmentType.Clothing, GetLogicBodyModelID());

    private void ReloadWeapons()
    {
        characterSkin!.EquipWithType(EquipmentType.Weapon, GetLogicWeaponModelID());
        characterSkin.EquipWithType(EquipmentType.Offhand, GetLogicWeaponModelID());
        DressRider();
    }

    // The copy that rides on the player's dragon takes its look with each refresh of the dragon.
    private void DressRider()
    {
        // Without a rider a change of wings or weapons leaves the body alone.
        if (_playerLife.Rider != null) characterSkin!.Dirty(EquipmentType.Clothing);
    }

    public override void SwitchModelLod(int lod)
    {
        if (lod == ModelLod) return;
        SwitchModelLodInternal(lod);
        // No property has changed here; the two ids just lead to ReloadBody and ReloadWeapons.
        // They follow SwitchModelLodInternal, so that the model ids are looked up with the new
        // level in force.
        OnBasePropertyChanged(CharacterBaseAttribute.EquipmentBody);
        OnBasePropertyChanged(CharacterBaseAttribute.EquipmentWeapon);
    }

    // A married player's text alternates between guild and marriage.
    private void UpdateHUDMarryGuildInfo(float dt)
    {
        if (WeddingState == 0 || GameSceneManager.Instance.isWorldServerState)
        {
            // With 0 left, the first update after a wedding shows the marriage at once instead of
            // after three seconds.
            _playerLife.MarryInfoLeft = 0;
            // SwitchMarryInfo toggles, so without this check the marriage would appear on every
            // second update of an unmarried player.
            if (ShowMarryInfo) SwitchMarryInfo();
            return;
        }
        _playerLife.MarryInfoLeft -= dt;
        if (_playerLife.MarryInfoLeft > 0) return;
        // Starts again from the full time and drops what was overshot, so a single dt of 10
        // seconds causes one switch, not three.
        _playerLife.MarryInfoLeft = MarryInfoSeconds;
        SwitchMarryInfo();
    }

    private void SwitchMarryInfo()
    {
        // Changing the value doesn't redraw the text, hence the refresh that follows.
        ShowMarryInfo = !ShowMarryInfo;
        HUDSys.RefreshHUD(this, eHUDElementType.Faction);
    }
}
