using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>The model of a thing or a creature inside a panel. It has no states: the panel places it, and it plays its clips.</summary>
public class UIPatternObject : Character
{
    /// <summary>Wings and god weapons move by themselves.</summary>
    protected VariedModelUtilsBase? m_variedModeUtil;
    UIMask? m_uiMask;
    RelicManager? m_relics;
    UIPatternObjectType m_patternObjectType = UIPatternObjectType.Undefine;

    /// <summary>What the data id names, one of <see cref="UIPatternObjectType"/>.</summary>
    public int PatternObjectType => (int)m_patternObjectType;

    public RelicManager? Relics => m_relics;

    public override bool IsPatternEntity() => true;

    public override int GetCharacterType() => (int)CharacterType.PatternEntity;

    /// <summary>What cuts the model off at the edge of its place in the panel.</summary>
    public void SetUIMask(UIMask? mask) => m_uiMask = mask;

    public int GetModelID() =>
        m_patternObjectType == UIPatternObjectType.GodWeapon && GodWeaponStarModel() is { } model
            ? model
            : CharacterUtils.GetUIPatternObjectModelID(PatternObjectType, dataId);

    /// <summary>How the model stands in a panel, as the table of its kind tells.</summary>
    public void GetBaseDataConfig(out float scale, out Vector3 position, out Quaternion rotation)
    {
        (scale, position, var angles) = ModelPlacement.OfThing(m_patternObjectType, dataId);
        rotation = Quaternion.Euler(angles.x, angles.y, angles.z);
    }

    protected override EntitySkin? LoadSkin(EntityInitInfo baseInfo)
    {
        if (baseInfo is not CharacterUtils.UIObjectInitInfo record || record.GetResourcePath().Length == 0) return null;
        m_patternObjectType = (UIPatternObjectType)record.m_type;
        // Whoever rides on a dragon sits down at once, so its saddle has to be there.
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
        // The ground of the map means nothing in a panel.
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
            if (info.lod == ModelLODLevel.Default && HasFlag(ECharacterFlag.Render | ECharacterFlag.HideByUI)) m_relics?.ResetRelic();
        }
        if (m_uiMask != null) m_uiMask.AddCharModelChild(this);
    }

    void SyncEquipVisual(EntitySkin.EquipInfo info)
    {
        if (info.equip.OrNull() is not { } model) return;
        switch (m_patternObjectType)
        {
            case UIPatternObjectType.Wing: StartShow(new WingUtils(model, null)); break;
            case UIPatternObjectType.GodWeapon: StartShow(new GodWeapnUtils(model, null)); break;
            case not UIPatternObjectType.Talisman: SyncBodySlotVfxs(); break;
        }
    }

    // The cycle has no owner: the model is all there is of this character, so the two share their layer.
    void StartShow(VariedModelUtilsBase cycle)
    {
        // The cycle before it takes the clips' player along when it ends.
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

    /// <summary>Lets a relic float beside the model, in place of the one before.</summary>
    public void ShowRelic(uint dataID)
    {
        if (dataID != 0) (m_relics ??= new RelicManager(this)).InitRelic(dataID);
    }

    public void UnloadRelic()
    {
        m_relics?.ClearRelic();
        m_relics?.ClearRelicDataIDs();
    }

    /// <summary>Panels call this when the player lets go of the model. These models have no answer to it.</summary>
    public void PlayShow() { }

    public override void Uninitialize()
    {
        m_variedModeUtil?.Reset();
        m_variedModeUtil = null;
        UnloadRelic();
        base.Uninitialize();
    }
}
