using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>The statue of a guild's leader in the city that several servers share. It is grey while nobody has won its position.</summary>
public sealed class StormDCCharacter : Character
{
    private CharacterUtils.StormDCInitInfo? info;

    public override int GetCharacterType() => (int)CharacterType.StormDCCharacter;

    protected override EntitySkin? LoadSkin(EntityInitInfo baseInfo)
    {
        info = baseInfo as CharacterUtils.StormDCInitInfo;
        var loaded = info == null ? null : LoadModelSkin(info);
        loaded?.SetupComponents(ModelComponent.VFXPlayer, true);
        loaded?.DirtyAll(false);
        return loaded;
    }

    public override bool InitializeCustom(EntityInitInfo baseInfo)
    {
        InitRelatedAttributes(baseInfo);
        ResetDirection(info!.m_rotation * MathF.PI / 180);
        RayCastToGroundXOZ(new Vector2(info.m_x, info.m_z));
        BodyScale = info.m_scale;
        SetRender(true, -1);
        SetActive(true);
        return true;
    }

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        SetBaseProp(CharacterBaseAttribute.ID, info!.m_id);
        (dataId, Name, AchiTitle, GuildName) = (info.m_dataId, info.m_name, info.m_AchievementTitle, info.m_guildName);
    }

    // Changes a copy of the material, since the model's own is shared with the other statues.
    public override void LoadMaterial(EquipmentType type, int currentVisualType)
    {
        UnloadMaterials(type);
        if (transform.OrNull()?.GetInChildren<SkinnedRenderer>(true).OrNull() is not { SharedMaterial: { } own } stone)
            return;
        if (MaterialManager.Instance.Get(own.Shader.Name) is not { } material) return;
        material.CopyFrom(own);
        material.ClearKeywords();
        if (!info!.m_isactive) material.EnableKeyword(MaterialManager.GrayColorKeyWord);
        TakeController(type, [stone])!.SetMaterial(material, VisualMaterialConfig.Default, RenderQuequeConfig.RemotePlayer, false);
        ActiveMaterials(type, currentVisualType, true);
    }
}
