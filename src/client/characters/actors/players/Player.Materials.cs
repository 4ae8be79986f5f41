/*
 * Loads the materials for the body and weapon models a player wears and keeps the effects on their
 * slots in step. LoadMaterial drops the old materials, then hands over to the body or weapon path,
 * which collects the model's renderers, picks the row for the moving glow, sets the material and
 * starts the flash. A body is either built of pieces with a material each or is one model with a
 * single material. EquipmentGodWeaponId and ElderGodEquipId override the ordinary weapon level
 * when glow and slot effects are chosen.
 */
using Mirad;
using Mirad.Engine;
using ZuzOzidi;

namespace VeRazov;

// The materials of a player's equipment, and the glow of its weapons.
public partial class Player
{
    private const string HighQualityEffect = "Prefabs/VFX/Scenes/Fx_scene_huancai";
    private const int LooksOfPlayers = VisualMaterialConfig.Fade | VisualMaterialConfig.RimLight;

    private int MaterialQueue => IsLocalPlayer() ? RenderQuequeConfig.LocalPlayer : RenderQuequeConfig.RemotePlayer;

    public override void LoadMaterial(EquipmentType type, int currentVisualType)
    {
        if (type is EquipmentType.Wing or EquipmentType.Mount)
        {
            base.LoadMaterial(type, currentVisualType);
            return;
        }
        if (characterSkin == null) return;
        // Comes before the check for a model, so that a slot whose model is gone doesn't keep its
        // old materials.
        UnloadMaterials(type);
        if (WornModel(type) is not { } model) return;
        if (type == EquipmentType.Clothing) LoadBodyMaterial(model, currentVisualType);
        else LoadWeaponMaterial(type, model, currentVisualType);
    }

    private void LoadWeaponMaterial(EquipmentType type, Transform model, int currentVisualType)
    {
        Renderer[] renderers = EquipmentGodWeaponId != 0 ? EquipUtils.GetSkinMeshRenders(model, ModelDepth)
            : EquipUtils.GetMeshRenders(model, ModelDepth);
        if (TakeController(type, renderers) is not { } render) return;
        // A god weapon's own row comes first, then that of the elder god equipment, then that of
        // the weapon level, which also serves a god weapon without a row.
        var streamer = EquipmentGodWeaponId != 0 ? GodWeaponStreamer() ?? EquipmentWeaponLevel
            : ElderGodEquipId != 0 ? GetElderGodEquipStreamer() : EquipmentWeaponLevel;
        var material = LoadNamedMaterial(ModelData.Get(EquipUtils.GetModelId(this, type)), EquipStreamerNewData.Get(streamer));
        render.SetMaterial(material, LooksOfPlayers, MaterialQueue, false);
        ActiveMaterials(type, currentVisualType, true);
        RefreshPlayerWeaponSlotVFX(type);
        // The flash is written into the renderer's current materials, so it has to start after
        // SetMaterial.
        EnableWeaponModeHighLightEffect(true, type);
    }

    private void LoadBodyMaterial(Transform model, int currentVisualType)
    {
        if (m_avatarController == null) return;
        MaterialRender? render;
        if (UseAvatarController())
        {
            render = TakeController(EquipmentType.Clothing, AvatarSkinningCombineMananger.Instance.GetCombinedObjRenders(model));
            render?.SetMaterials(MaterialsOfPieces(m_avatarController), LooksOfPlayers, MaterialQueue);
            // The slots of the hands belong to the new body now.
            RefreshPlayerAllWeaponSlotVFX();
        }
        else
        {
            render = TakeController(EquipmentType.Clothing, EquipUtils.GetSkinMeshRenders(model, ModelDepth));
            // One material covers the whole body here, so a single row has to serve all pieces:
            // the elder god row, or else the one for the controller's maximum equipment level.
            var streamer = ElderGodEquipId != 0 ? GetElderGodEquipStreamer() : m_avatarController.GetMaxEquipLevel();
            var material = MaterialManager.Instance.Load(ModelData.Get(ModelId)?.Materials);
            EquipUtils.LoadMaterialStreamerParams(material, EquipStreamerNewData.Get(streamer));
            render?.SetMaterial(material, LooksOfPlayers, RenderQuequeConfig.RemotePlayer, false);
        }
        if (render == null) return;
        ActiveMaterials(EquipmentType.Clothing, currentVisualType, true);
        // Does nothing for a body that doesn't use the avatar controller, since the flash works on
        // separate pieces.
        EnableAvatarModeHighLightEffect(true);
        SetSkinMeshRenderUpdateOffScreen(render, true);
    }

    /// <summary>In the order of the skeleton's renderers, which also leaves out pieces without a model.</summary>
    private Material?[] MaterialsOfPieces(AvatarController controller)
    {
        // A null material is added too, because PieceAt finds a material by the piece's position
        // among the worn ones. Leaving it out would give every later piece the material of its
        // neighbour.
        var materials = new List<Material?>(CAvatarDef.AvatarUnitCount);
        foreach (var unit in controller.avatarUnitModelInfos)
            if (unit is { IsOnBody: true }) materials.Add(LoadPieceMaterial(unit));
        return [.. materials];
    }

    protected virtual Material? LoadPieceMaterial(CAvatarUnitModelInfo unit) => LoadNamedMaterial(unit.modelInfo, unit.streamerData);

    // The moving glow on the equipment and the one around the weapons are defined in the same row.
    private int GetElderGodEquipStreamer() => GetElderGodEquipEffect();

    /// <summary>Null when the model has its own material.</summary>
    private Material? LoadNamedMaterial(ModelData? model, EquipStreamerNewData? streamer)
    {
        // Any one of the three conditions is enough for the detailed materials; a player who meets
        // none gets MaterialsLow.
        var full = IsPatternEntity() || Common.Root.SupportFeatureHighPerformance || HasFlag(ECharacterFlag.UseHighQualityModel);
        var material = MaterialManager.Instance.Load(full ? model?.Materials : model?.MaterialsLow);
        EquipUtils.LoadMaterialStreamerParams(material, streamer);
        return material;
    }

    public void RefreshPlayerAllWeaponSlotVFX()
    {
        RefreshPlayerWeaponSlotVFX(EquipmentType.Weapon);
        RefreshPlayerWeaponSlotVFX(EquipmentType.Offhand);
    }

    /// <summary>The light around an enhanced weapon.</summary>
    public void RefreshPlayerWeaponSlotVFX(EquipmentType type)
    {
        // God weapons bring their own effects.
        if (EquipmentGodWeaponId != 0) return;
        // Stops the old light before the checks below, so that a weapon which was taken off or
        // hidden, or whose effects the settings turn off for remote players, ends up without one.
        StopSlotVfxs(type);
        if (WornModel(type) is not { } weapon || characterSkin!.TryGet(type)!.hide) return;
        if (IsRemotePlayer() && GameSettingManager.Instance.HideOthersPlayerEquipVFX) return;
        var (level, order) = ElderGodEquipId != 0 ? (GetElderGodEquipEffect(), 1) : (EquipmentWeaponLevel, EquipmentWeaponOrder);
        var path = EquipUtils.GetWeaponSlotVFX(dataId, type, order, weapon, EquipStreamerNewData.Get(level));
        var slot = type == EquipmentType.Weapon ? SlotTool.Slot.slot_handR01 : SlotTool.Slot.slot_handL01;
        if (path.Length > 0) PlaySlotVFX(path, slot, type, UseHighQualitySlotVFX(), "");
    }

    public override void SyncBodySlotVfxs()
    {
        if (characterSkin?.IsAsyncLoading(EquipmentType.Clothing) == true) return;
        // Without a transformation or elder god equipment the body has no slot effects from the
        // base class, so leftovers are cleared instead.
        if (TransformID != 0 || ElderGodEquipId != 0) base.SyncBodySlotVfxs();
        else StopSlotVfxs(EquipmentType.Clothing);
    }

    /// <summary>The glow when all of the equipment is of excellent quality.</summary>
    protected void SyncEquipmentHighQualityEffect()
    {
        // Returning during loading loses nothing, since OnNewBody calls this again for the new
        // body.
        if (characterSkin?.IsAsyncLoading(EquipmentType.Clothing) == true || !ShowsOwnBody || EquipmentQuality < 1)
            return;
        // The glow is loaded under the clothing type, so the previous one is stopped first and
        // repeated calls don't stack.
        StopSlotVfxs(EquipmentType.Clothing);
        AsyncLoadSlotVFX(transform, HighQualityEffect, (int)EquipmentType.Clothing, UseHighQualitySlotVFX());
    }
}
