using Common;
using Mirad;
using Mirad.Engine;
using ZuzOzidi;

namespace VeRazov;

// What the character wears, and which parts of it are visible.
public partial class Character
{
    protected partial class Life
    {
        public string ModelName = "";
        public int ModelMaterialIndex = -1;
        public bool IsModelInitFinish;
    }

    private CharacterSkin? m_characterSkin;

    public CharacterSkin? characterSkin
    {
        get => m_characterSkin ??= m_skin as CharacterSkin;
        set => m_skin = m_characterSkin = value;
    }

    public AvatarController? AvatarController => m_avatarController;
    public Transform? MountSkin => _mount.Skin;
    public string ModelName => _life.ModelName;
    public int ModelId => EquipUtils.GetModelId(this, EquipmentType.Clothing);
    public int ModelMaterialIndex => _life.ModelMaterialIndex;

    /// <summary>Has the body been attached at least once?</summary>
    public bool IsModelInitFinish() => _life.IsModelInitFinish;

    public int FashionBodyId => Whole(CharacterBaseAttribute.FashionBody);
    public int FashionWeaponId => Whole(CharacterBaseAttribute.FashionWeapon);
    public int EquipmentBodyId => Whole(CharacterBaseAttribute.EquipmentBody);
    public int EquipmentWeaponId
    {
        get => Whole(CharacterBaseAttribute.EquipmentWeapon);
        set => SetBaseProp(CharacterBaseAttribute.EquipmentWeapon, (float)value);
    }

    public int EquipmentWeaponLevel
    {
        get => Whole(CharacterBaseAttribute.EquipmentWeaponLevel);
        set => SetBaseProp(CharacterBaseAttribute.EquipmentWeaponLevel, (float)value);
    }

    public int EquipmentWeaponOrder
    {
        get => Whole(CharacterBaseAttribute.EquipmentWeaponOrder);
        set => SetBaseProp(CharacterBaseAttribute.EquipmentWeaponOrder, (float)value);
    }

    public int LowEquipmentBodyId => Whole(CharacterBaseAttribute.LowEquipmentBody);
    public int LowEquipmentWeaponId => Whole(CharacterBaseAttribute.LowEquipmentWeapon);
    public uint EquipmentGodWeaponId
    {
        get => Number(CharacterBaseAttribute.EquipmentGodWeapon);
        set => SetBaseProp(CharacterBaseAttribute.EquipmentGodWeapon, value);
    }

    public uint EquipmentGodWeaponLevel
    {
        get => Number(CharacterBaseAttribute.EquipmentGodWeaponLevel);
        set => SetBaseProp(CharacterBaseAttribute.EquipmentGodWeaponLevel, value);
    }

    public uint EquipmentGodWeaponStar
    {
        get => Number(CharacterBaseAttribute.EquipmentGodWeaponStar);
        set => SetBaseProp(CharacterBaseAttribute.EquipmentGodWeaponStar, value);
    }

    public int EquipmentGodWeaponState
    {
        get => Whole(CharacterBaseAttribute.EquipmentGodWeaponState);
        set => SetBaseProp(CharacterBaseAttribute.EquipmentGodWeaponState, (float)value);
    }

    public int WingId => Whole(CharacterBaseAttribute.WingId);
    public int EquipmentQuality
    {
        get => Whole(CharacterBaseAttribute.EquipmentQuality);
        set => SetBaseProp(CharacterBaseAttribute.EquipmentQuality, (float)value);
    }

    /// <summary>The god weapon's model for its number of stars; null for none.</summary>
    protected int? GodWeaponStarModel() =>
        EquipmentGodWeaponId == 0 ? null : WeaponStarNewData.Get($"{EquipmentGodWeaponId}_1_{EquipmentGodWeaponStar}")?.WeaponEffect;

    /// <summary>The moving glow of the god weapon at its level; null for none.</summary>
    protected int? GodWeaponStreamer() => WeaponLevelNewData.Get($"{EquipmentGodWeaponId}_{EquipmentGodWeaponLevel}")?.WeaponStreamer;

    /// <summary>Called when the skin has attached a model. Once the body is attached, the character is complete.</summary>
    public override void OnEquipVisualChanged(EntitySkin.EquipInfo e)
    {
        base.OnEquipVisualChanged(e);
        switch (e.type)
        {
            case EquipmentType.Clothing: OnBodyChanged(e); break;
            case EquipmentType.Weapon or EquipmentType.Offhand: SyncWeaponSlotVfxs(e.type); break;
            case EquipmentType.Mount:
                SyncEquipMountVisual(e);
                SyncMountSlotVfxs();
                break;
        }
        LoadMaterial(e.type, _life.VisualType);
        if (e.equip != null) KivoUtils.SetLayer(e.equip, Layer, recursive: true);
        HideParts();
        GameSig.Scene.emit_OnCharacterEquipVisualChanged(this);
    }

    private void OnBodyChanged(EntitySkin.EquipInfo e)
    {
        UpdateBodyInfo(0, 1, 0);
        var full = e.lod == ModelLODLevel.Default && HasFlag(ECharacterFlag.Render | ECharacterFlag.HideByUI);
        if (full || TransformID != 0 || IsMonsterBoss())
        {
            SyncBodySlotVfxs();
            SyncWeaponSlotVfxs(EquipmentType.Weapon);
            SyncWeaponSlotVfxs(EquipmentType.Offhand);
        }
        InitializeModelName();
        InitSlots();
        PlayBirthEffect();
        ContinueState();
        UpdateSpecVFX();
        FitShadow();
        TryEnableSimpleShadow(full && !BattleManager.Instance.IsInMonsterBossBirthEffect);
        _life.IsModelInitFinish = true;
        Listeners.Tell(_listeners.ModelInitFinish);
        if (ModelData.Get(ModelId) is { } row) _life.ModelMaterialIndex = row.material;
    }

    private void ContinueState()
    {
        // The frozen stand still because their clips do, and a new body's don't.
        if (IsInState(EntityState.HardControl)) m_stateAutomat!.currentState!.Refresh(true);
        // A body that came while no other was there has no clip to continue, and stands idle.
        if (animation?.AnimationName != "idle") return;
        if (IsInState(EntityState.Move)) (m_stateAutomat!.currentState as SA_Move)?.PlayMoveAnimation();
        else if (IsInState(EntityState.Idle)) m_stateAutomat!.currentState!.Refresh(true);
    }

    protected void InitializeModelName()
    {
        if (BodyLOD != ModelLODLevel.Default || characterSkin?.TryGet(EquipmentType.Clothing)?.res is not { Length: > 0 } path)
            return;
        _life.ModelName = IsPlayer() && TransformID == 0
            ? EquipUtils.GetPlayerSkeletonModel(dataId)
            : path[(path.LastIndexOf('/') + 1)..];
    }

    /// <param name="showLayer">-1 for the character's usual one.</param>
    public void EnableEquipment(int type, bool enbale, int showLayer)
    {
        if (m_skin?.TryGet(type) is not { } worn) return;
        worn.hide = !enbale;
        var layer = !enbale || !HasFlag(ECharacterFlag.Render) ? LayerUtils.Hide
            : !IsCinematicEnd() ? LayerUtils.Cinematic
            : showLayer == -1 ? DefaultLayer : showLayer;
        if (worn.equip != null) KivoUtils.SetLayer(worn.equip, layer, recursive: true);
        HideParts();
    }

    // The body carries the other parts, which follow its layer.
    protected void HideParts()
    {
        for (var slot = 0; slot < (int)EquipmentType.EquipCount; slot++)
            if (m_skin?.TryGet(slot) is { equip: { } part } worn && part != null && IsHiddenPart(worn))
                KivoUtils.SetLayer(part, LayerUtils.Hide, recursive: true);
    }

    // The dead have no wings.
    private bool IsHiddenPart(EntitySkin.EquipInfo part) =>
        part.hide || part.type == EquipmentType.Wing && HasFlag(ECharacterFlag.DeadFinish);

    public void EnableWing(bool enable) => EnableEquipment((int)EquipmentType.Wing, enable, -1);

    /// <summary>Shows or hides the wings temporarily; a new wing model is visible again.</summary>
    public void EnableWingVisual(bool enable)
    {
        var wing = WingId < 1 ? null : characterSkin?.TryGet(EquipmentType.Wing)?.equip;
        if (wing != null) KivoUtils.SetLayer(wing, enable && HasFlag(ECharacterFlag.Render) ? DefaultLayer : LayerUtils.Hide, recursive: true);
    }

    public void EnableHideWeapon(bool enabled)
    {
        SetFlag(ECharacterFlag.HideWeapon, enabled);
        characterSkin?.Dirty(EquipmentType.Weapon);
        characterSkin?.Dirty(EquipmentType.Offhand);
    }

    public bool IsHideWeapon() => HasFlag(ECharacterFlag.HideWeapon) || !ShowsOwnBody;

    public virtual bool IsEquipWithWing() => false;

    public virtual void PlayWingShaw() { }

    public void UnEquip(EquipmentType type)
    {
        // One model that fails must not prevent the others from being taken off.
        try
        {
            var mount = type == EquipmentType.Mount ? characterSkin?.TryGet(type)?.equip : null;
            var root = transform;
            // A rider that was hidden when mounting may still be parented to the mount, which goes back to its pool now.
            if (mount != null && root != null && root.IsChildOf(mount)) KivoUtils.SwitchParent(mount, root);
            UnloadMaterials(type);
            StopSlotVfxs(type);
            OnUnEquip(type);
            characterSkin?.UnEquip(type, false);
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
        }
    }

    /// <summary>Called while the slot still has its model.</summary>
    protected virtual void OnUnEquip(EquipmentType type) { }

    /// <summary>Everything but the body.</summary>
    public virtual void UnEquipAll()
    {
        UnEquip(EquipmentType.Weapon);
        UnEquip(EquipmentType.Offhand);
        UnEquip(EquipmentType.Mount);
        UnEquip(EquipmentType.Wing);
    }

    /// <summary>Refreshes all slots at once, instead of one each frame.</summary>
    public void ReflushAllSkin()
    {
        for (var slot = 0; slot < (int)EquipmentType.EquipCount; slot++) characterSkin?.Reflush();
    }

    public void DirtyAllSkin() => characterSkin?.DirtyAll(false);

    private void FitShadow() =>
        TrySetSimpleShadowGirth(LogicBodyRadius * GameConfigManager.Instance.globelFastShadowScale);

    public bool HasSimpleShadow() => characterSkin?.ShadowSimple?.IsValid() ?? false;

    public void TrySetSimpleShadowGirth(float girth)
    {
        if (characterSkin?.ShadowSimple is { } shadow) shadow.Girth = girth;
    }

    public void SetSimpleStaticShadowUpdatePosition(bool enable)
    {
        if (characterSkin?.ShadowSimple is { } shadow) shadow.UpdateStaticPosition = enable;
    }

    public void TryEnableSimpleShadow(bool enable)
    {
        if (characterSkin?.ShadowSimple is not { } shadow) return;
        // A monster that only the player's settings hide still has its shadow, so that one can see where it is.
        var isStillThere = IsMonster() && !IsDead() && !_life.Hidden.IsHeldBy(~Holder.Settings);
        shadow.Enabled = enable && HasFlag(ECharacterFlag.Render) && (!GameSettingManager.Instance.HideFastShadow || IsLocalPlayer())
                         || isStillThere && GameSettingManager.Instance.HideNormalMonster;
    }

    public void EnableHUD(bool enable)
    {
        if (HasFlag(ECharacterFlag.HUDEnable) == enable) return;
        SetFlag(ECharacterFlag.HUDEnable, enable);
        if (enable) HUDManager.Instance.AddHUD(this);
        else HUDManager.Instance.RemoveHUD(this);
    }

    /// <summary>If the camera follows this character, it returns to the local player.</summary>
    protected void ResetCamera()
    {
        if ((IsPlayer() || IsMonster()) && m_code != 0 && CameraManager.Instance.GetCameraTarget() == m_code)
            CameraManager.Instance.ResetCameraTarget();
    }

    /// <summary>Is the body merged from several meshes, instead of having models attached?</summary>
    public virtual bool UseAvatarController()
    {
        if (!IsPlayer() || !ShowsOwnBody || IsRobotPlayer() || ElderGodEquipId != 0) return false;
        if (IsLocalPlayer() || IsPatternEntity()) return true;
        return !OptimizeManager.Instance.OnLowMemory() && GameSceneManager.Instance.IsMainScene && Root.SupportFeatureHighPerformance;
    }
}
