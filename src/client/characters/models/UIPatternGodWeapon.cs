/*
 * Shows a single weapon whose id is the data id it was created with. Stars and level are kept as
 * character properties; when one of them changes, OnBasePropertyChanged reloads the model.
 * LoadMaterial then builds the weapon's material from its model row and the streamer for its
 * current look.
 */
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A god weapon in a panel, with the look of its stars and its level.</summary>
public class UIPatternGodWeapon : UIPatternObject
{
    // Until the panel sets them, the weapon is shown at its best.
    private const uint MaxStars = 20, HighestLevel = 10;

    /// <summary>Should it repeat its show animation? Otherwise it plays once.</summary>
    public bool IsActived { get; set; }

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        (dataId, EquipmentGodWeaponId) = (baseInfo.m_dataId, (uint)baseInfo.m_dataId);
        SetGodWeaponStarAndLeveL(MaxStars, HighestLevel);
    }

    public void SetGodWeaponStarAndLeveL(uint star, uint level) => (EquipmentGodWeaponStar, EquipmentGodWeaponLevel) = (star, level);

    public override void OnBasePropertyChanged(CharacterBaseAttribute type)
    {
        // Relies on the order of the enum: whatever lies between these two members also reloads
        // the model.
        if (type is CharacterBaseAttribute.Career or >= CharacterBaseAttribute.EquipmentGodWeapon
            and <= CharacterBaseAttribute.EquipmentGodWeaponStar)
            ReloadModel();
    }

    public override void OnEquipVisualChanged(EntitySkin.EquipInfo info)
    {
        base.OnEquipVisualChanged(info);
        SyncBodySlotVfxs();
        // Only some weapons have this part, so Update checks for it too.
        if (m_variedModeUtil == null) return;
        m_variedModeUtil.PlayShow();
        m_variedModeUtil.IaActived = IsActived;
    }

    public override void Update(float dt)
    {
        UpdateSkin(dt);
        m_variedModeUtil?.UpdateVisual(dt);
    }

    public override void LoadMaterial(EquipmentType type, int currentVisualType)
    {
        // The weapon is worn in the clothing slot, so other slots have no material to load.
        if (type != EquipmentType.Clothing) return;
        UnloadMaterials(type);
        // The old materials are already unloaded here, so a missing model or an empty row leaves
        // none in their place.
        if (WornModel(type) is not { } model || ModelData.Get(ModelId) is not { Materials.Length: > 0 } row) return;
        if (TakeController(type, EquipUtils.GetSkinMeshRenders(model, ModelDepth)) is not { } render) return;
        var material = MaterialManager.Instance.Load(row.Materials);
        // Written into the material before the renderer receives it; without a streamer it keeps
        // its loaded values.
        if (GodWeaponStreamer() is { } streamer) EquipUtils.LoadMaterialStreamerParams(material, streamer);
        render.SetMaterial(material, VisualMaterialConfig.RimLight, RenderQuequeConfig.RemotePlayer, false);
        ActiveMaterials(type, currentVisualType, true);
    }
}
