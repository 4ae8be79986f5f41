using Mirad;

namespace VeRazov;

public partial class Player
{
    private const float MarryInfoSeconds = 3;
    private float m_marryguildSwitchTime;

    /// <summary>Does the text over the player currently show the marriage instead of the guild?</summary>
    public bool ShowMarryInfo { get; set; }

    /// <summary>Updates the player's look after a property has changed.</summary>
    public override void OnBasePropertyChanged(CharacterBaseAttribute id)
    {
        if (characterSkin == null) return;
        switch (id)
        {
            case CharacterBaseAttribute.Name:
                if (Pet != null) HUDSys.RefreshHUD(Pet, eHUDElementType.Name);
                break;
            case CharacterBaseAttribute.Career:
                m_swipeCurve = null;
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
                break;
            case CharacterBaseAttribute.MountId or CharacterBaseAttribute.MountStar or CharacterBaseAttribute.MountState:
                characterSkin.EquipWithType(EquipmentType.Mount, -1);
                break;
            case CharacterBaseAttribute.EquipmentQuality:
                // Ends the glow of better equipment.
                SyncBodySlotVfxs();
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
    }

    public override void SwitchModelLod(int lod)
    {
        if (lod == m_modelLod) return;
        SwitchModelLodInternal(lod);
        OnBasePropertyChanged(CharacterBaseAttribute.EquipmentBody);
        OnBasePropertyChanged(CharacterBaseAttribute.EquipmentWeapon);
    }

    // A married player's text alternates between guild and marriage.
    private void UpdateHUDMarryGuildInfo(float dt)
    {
        if (WeddingState == 0 || GameSceneManager.Instance.isWorldServerState)
        {
            m_marryguildSwitchTime = 0;
            if (ShowMarryInfo) SwitchMarryInfo();
            return;
        }
        m_marryguildSwitchTime -= dt;
        if (m_marryguildSwitchTime > 0) return;
        m_marryguildSwitchTime = MarryInfoSeconds;
        SwitchMarryInfo();
    }

    private void SwitchMarryInfo()
    {
        ShowMarryInfo = !ShowMarryInfo;
        HUDSys.RefreshHUD(this, eHUDElementType.Faction);
    }
}
