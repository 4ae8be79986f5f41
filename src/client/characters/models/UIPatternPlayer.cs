/*
 * Sets up a player's model from a record and runs it apart from the world, in panels and
 * cinematics. InitializeCustom prepares the skin, the properties and the skill component.
 * OnEquipVisualChanged handles each piece of equipment as it arrives, and a new body also renews
 * the slots and the effects attached to them. Update advances the skin, the cinematic, the states,
 * the skill and the relics, while UseSkill decides whether a requested skill starts, follows the
 * running one or is dropped.
 */
using Common;
using Mirad;
using UniCinematic;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A player's model with equipment in a panel. It can demonstrate skills, but doesn't interact with the world.</summary>
public class UIPatternPlayer : Player
{
    /// <summary>
    /// The frame in which UpdateSkinEffect last did its work. It starts at -1 so that even frame 0
    /// counts as new.
    /// </summary>
    private int m_curGameFrameCount = -1;

    public override bool IsPatternEntity() => true;

    public override int GetCharacterType() => (int)CharacterType.PatternEntity;

    // Its skills search for targets, but the model must not find any.
    protected override bool KnowsOthers => true;

    public override bool SetupStateAutomat()
    {
        m_actionController = null;
        AddStates(new SA_Idle(), new SA_MoveWithSkill(), new SA_UseSkill(), new SA_Birth());
        return true;
    }

    /// <summary>
    /// The base version isn't called, so a step added there doesn't reach this model unless it is
    /// repeated here.
    /// </summary>
    public override bool InitializeCustom(EntityInitInfo baseInfo)
    {
        m_bodyInfo = new BodyInfo(DefaultBodyCenter, DefaultBodyRadius, DefaultBodyHeight);
        var parts = ModelComponent.Collider | ModelComponent.VFXPlayer;
        characterSkin?.SetupComponents(IsCinematicCharacter ? parts | ModelComponent.FastShadow : parts, true);
        InitAvatarController(SkeletonOf(baseInfo));
        InitRelatedAttributes(baseInfo);
        InitSkillComponent(baseInfo);
        // Both scales get the same value; a character in a cinematic keeps the ones it has.
        if (!IsCinematicCharacter) _life.FullScale = BodyScale = GetBodyScale();
        EnsureController();
        SetActive(true);
        SetRender(true, -1);
        SetPosition(Vector3.Zero, true);
        return true;
    }

    /// <summary>The career whose skeleton its equipment is attached to.</summary>
    protected virtual int SkeletonOf(EntityInitInfo baseInfo) => baseInfo.m_dataId;

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        if (baseInfo is CharacterUtils.PlayerInitInfo record) SyncPatternPlayerInfo(record);
    }

    public void SyncPatternPlayerInfo(CharacterUtils.PlayerInitInfo initInfo)
    {
        // Without props the record is dropped silently, so a call made before they exist has to be
        // repeated later.
        if (props == null) return;
        SetBaseProp(CharacterBaseAttribute.ID, m_code);
        SyncTitles(initInfo);
        SetBaseProp(CharacterBaseAttribute.Quality, (uint)initInfo.m_quality);
        SetBaseProp(CharacterBaseAttribute.Title, initInfo.m_title);
        SetBaseProp(CharacterBaseAttribute.Enchantlevel, (uint)initInfo.m_enchantlevel);
        SetBaseProp(CharacterBaseAttribute.RefineLevel, (uint)initInfo.m_refineLevel);
        SetBaseProp(CharacterBaseAttribute.WingId, initInfo.m_wingID);
        SyncEquipment(initInfo);
        SyncFashion(initInfo);
    }

    /// <summary>
    /// A second initialization keeps the existing component and only sets its owner again.
    /// </summary>
    protected override void InitSkillComponent(EntityInitInfo initInfo) => (m_skillComponent ??= new SkillComponent()).SetOwner(this);

    /// <param name="cinematicName">A file in the folder of cinematics; empty for none.</param>
    public override void InitPrivateCinematic(string cinematicName)
    {
        // An empty name leaves a cinematic that was loaded earlier in place; it doesn't unload it.
        if (cinematicName.Length == 0) return;
        _life.Cinematic ??= new PrivateCinematic(this);
        _life.Cinematic.LoadCinematic(ResourcesUtils.GetAssetRealPath("Cinematics/" + cinematicName));
    }

    public override void OnEquipVisualChanged(EntitySkin.EquipInfo info)
    {
        if (characterSkin == null) return;
        KivoUtils.SetLayer(info.equip, Layer, recursive: true);
        HideParts();
        switch (info.type)
        {
            case EquipmentType.Clothing:
                OnNewBody();
                break;
            case EquipmentType.Weapon or EquipmentType.Offhand:
                SyncWeaponSlotVfxs(info.type);
                SyncGodWeaponInfo(info, true);
                break;
            case EquipmentType.Wing:
                SyncWingInfo(info, true);
                break;
            case EquipmentType.Mount:
                SyncEquipMountVisual(info);
                SyncMountSlotVfxs();
                break;
        }
        // Runs for every type of equipment, including those without a case above.
        LoadMaterial(info.type, VisualMaterialConfig.Default);
    }

    /// <summary>
    /// InitSlots comes before the effects that use the slots. The weapons are synced here too,
    /// although they didn't change, because their effects have to follow the new body's slots.
    /// </summary>
    private void OnNewBody()
    {
        InitializeModelName();
        InitSlots();
        UpdateBodyInfo(0, 1, 0);
        SyncBodySlotVfxs();
        SyncWeaponSlotVfxs(EquipmentType.Weapon);
        SyncWeaponSlotVfxs(EquipmentType.Offhand);
        Relics?.ResetRelic();
        PlayBirthEffect();
    }

    // An exception from a broken model must not stop the world behind the panel.
    public override void Update(float elapsedTime)
    {
        // One try covers all the steps: if one throws, the later ones are skipped for this call,
        // and the next call starts again from the first.
        try
        {
            DoUpdateSkin(elapsedTime);
            UpdateCinematic(elapsedTime);
            UpdateQueueAnimation();
            UpdateAction(elapsedTime);
            UpdateAutomat(elapsedTime);
            UpdateSkill(elapsedTime);
            UpdateRelics(elapsedTime);
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
        }
    }

    private void UpdateRelics(float dt) => Relics?.Update(dt);

    // In a cinematic this is called twice a frame: by the scene and by the cinematic.
    public override void UpdateSkinEffect(float dt)
    {
        // The first call in a frame does the work with its own dt. Without this check the second
        // would advance the wings and the god weapon by dt again.
        if (m_curGameFrameCount == Clock.Frame) return;
        m_curGameFrameCount = Clock.Frame;
        base.UpdateSkinEffect(dt);
        UpdateWingState(dt);
        UpdateGodWeaponState(dt);
    }

    /// <summary>Demonstrates a skill, replacing the one being shown.</summary>
    public override float UseSkill(uint id, List<ulong>? target = null, uint serial = 0)
    {
        // Returns 0 without a skill component or when the id has no row at level 1. The arguments
        // target and serial aren't used: the calls below pass null and 0.
        if (skillComponent is not { } skills || skills.GetSkillProto(id, 1) is not { } asked) return 0;
        var next = skills.GetNextSkillID(id);
        if (asked.m_showType == SkillShowType.BaseSkill) skills.SaveLastSkill(id);
        if (CurrentSkill is not { } running) return base.UseSkill(next, null, 0);
        switch (asked.m_showType)
        {
            // A basic skill asked for during another basic skill doesn't interrupt it. The running
            // skill is told which one to change to, and 0 is returned since nothing starts now.
            case SkillShowType.BaseSkill when skills.IsBaseSkillId(running.SkillID):
                running.SetChangeSkillID(next);
                return 0;
            // Any other running skill is broken off, and the basic skill starts with the id asked
            // for, not with the next one.
            case SkillShowType.BaseSkill:
                running.SetWillBreak(true);
                return base.UseSkill(id, null, 0);
            // Asking again for the active skill that is already running changes nothing. An XP
            // skill has no such check, so it breaks itself off and starts anew.
            case SkillShowType.ActiveSkill when running.SkillID == id:
                return 0;
            case SkillShowType.ActiveSkill or SkillShowType.XPSkill:
                running.SetWillBreak(true);
                break;
        }
        // Reached after a break, and also by the remaining show types, which start without marking
        // the running skill to break.
        return base.UseSkill(next, null, 0);
    }

    public override bool PlayBirthEffect() => true;

    public override void SwitchModelLod(int lod) => SwitchModelLodInternal(lod);
}
