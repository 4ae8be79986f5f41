using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>The model of an item or a creature in a panel. It has no states: the panel places it, and it plays its clips.</summary>
public class UIPatternObject : Character
{
    /// <summary>Animates wings and god weapons.</summary>
    protected VariedModelUtilsBase? m_variedModeUtil;
    private UIMask? m_uiMask;
    private RelicManager? m_relics;
    private UIPatternObjectType m_patternObjectType = UIPatternObjectType.Undefine;

    /// <summary>The table to which the data id refers, one of <see cref="UIPatternObjectType"/>.</summary>
    public int PatternObjectType => (int)m_patternObjectType;

    public RelicManager? Relics => m_relics;

    public override bool IsPatternEntity() => true;

    public override int GetCharacterType() => (int)CharacterType.PatternEntity;

    /// <summary>The mask that clips the model at the edge of its area in the panel.</summary>
    public void SetUIMask(UIMask? mask)
    {
        m_uiMask = mask;
        if (mask != null) mask.CheckMask();
    }

    public int GetModelID() =>
        m_patternObjectType == UIPatternObjectType.GodWeapon && GodWeaponStarModel() is { } model
            ? model
            : CharacterUtils.GetUIPatternObjectModelID(PatternObjectType, dataId);

    /// <summary>How the model is placed in a panel, according to the table of its kind.</summary>
    public void GetBaseDataConfig(out float scale, out Vector3 position, out Quaternion rotation)
    {
        (scale, position, var angles) = ModelPlacement.OfThing(m_patternObjectType, dataId);
        rotation = Quaternion.Euler(angles.x, angles.y, angles.z);
    }

    protected override EntitySkin? LoadSkin(EntityInitInfo baseInfo)
    {
        if (baseInfo is not CharacterUtils.UIObjectInitInfo record || record.GetResourcePath().Length == 0) return null;
        m_patternObjectType = (UIPatternObjectType)record.m_type;
        // A dragon's rider sits down immediately, so the saddle has to be loaded already.
        var loaded = m_patternObjectType == UIPatternObjectType.Dragon ? LoadWholeSkin(record) : LoadModelSkin(record);
        loaded?.DirtyAll(false);
        loaded?.Play("idle", WrapMode.Loop, false, 0, 1, 0);
        return loaded;
    }

    public override bool SetupStateAutomat() => true;

    public override bool InitializeCustom(EntityInitInfo baseInfo)
    {
        characterSkin?.SetupComponents(ModelComponent.VFXPlayer, true);
        UserModelLOD = ModelLODLevel.Default;
        // The ground height of the map is irrelevant in a panel.
        SetPosition(Vector3.Zero, true);
        return base.InitializeCustom(baseInfo);
    }

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo) => dataId = baseInfo.m_dataId;

    public override void OnBasePropertyChanged(CharacterBaseAttribute type)
    {
        if (type == CharacterBaseAttribute.Career) ReloadModel();
    }

    protected void ReloadModel() => characterSkin?.EquipWithType(EquipmentType.Clothing, -1);

    public override void OnEquipVisualChanged(EntitySkin.EquipInfo info)
    {
        if (characterSkin == null) return;
        LoadMaterial(info.type, VisualMaterialConfig.Default);
        if (info.type == EquipmentType.Clothing)
        {
            SyncEquipVisual(info);
            if (info.lod == ModelLODLevel.Default && HasFlag(ECharacterFlag.Render | ECharacterFlag.HideByUI))
                m_relics?.ResetRelic();
        }
        if (m_uiMask != null) m_uiMask.CheckMask();
    }

    private void SyncEquipVisual(EntitySkin.EquipInfo info)
    {
        if (info.equip.OrNull() is not { } model) return;
        switch (m_patternObjectType)
        {
            case UIPatternObjectType.Wing: StartShow(new WingUtils(model, null)); break;
            case UIPatternObjectType.GodWeapon: StartShow(new GodWeapnUtils(model, null)); break;
            case not UIPatternObjectType.Talisman: SyncBodySlotVfxs(); break;
        }
    }

    // The cycle is given no owner, since this character has no other model; it only has to use the same layer.
    private void StartShow(VariedModelUtilsBase cycle)
    {
        // When the previous cycle ends, it also removes the animation player.
        if (m_variedModeUtil != null)
        {
            m_variedModeUtil.Reset();
            characterSkin!.InitAnimationPlayer(CullingType.AlwaysAnimate);
        }
        m_variedModeUtil = cycle;
        cycle.Init(animation, dataId, VariedModelUtilsBase.VFXHighQuality, true);
    }

    public override void Update(float dt)
    {
        UpdateSkin(dt);
        UpdateSwipeLightEffect(dt);
        if (m_variedModeUtil?.m_variedModelType != VariedModelType.Wing) UpdateQueueAnimation();
        m_variedModeUtil?.UpdateVisual(dt);
        m_relics?.Update(dt);
    }

    public override void FrameUpdate(float dt)
    {
        base.FrameUpdate(dt);
        m_relics?.FrameUpdate(dt);
    }

    /// <summary>Shows a floating relic beside the model, replacing the previous one.</summary>
    public void ShowRelic(uint dataID)
    {
        if (dataID != 0) (m_relics ??= new RelicManager(this)).InitRelic(dataID);
    }

    public void UnloadRelic()
    {
        m_relics?.ClearRelic();
        m_relics?.ClearRelicDataIDs();
    }

    /// <summary>Called by panels when the player releases the model. These models don't react to it.</summary>
    public void PlayShow() { }

    public override void Uninitialize()
    {
        m_variedModeUtil?.Reset();
        m_variedModeUtil = null;
        UnloadRelic();
        base.Uninitialize();
    }
}
