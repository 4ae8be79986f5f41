using Mirad;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

/// <summary>
/// Accompanies a player, whose code it shares: its player updates it, shows it and sends it away, and the scene's list knows nothing of it.
/// </summary>
public abstract class Follower : Character
{
    protected const int NoModel = -1;

    public Player? Owner { get; private set; }

    public override float Speed { get => Owner?.Speed ?? 0; set { } }
    public override int GetCharacterType() => (int)CharacterType.Count;

    /// <summary>Does the user not want to see the own one?</summary>
    protected virtual bool IsHiddenByUser => false;

    /// <summary>The model that the record's row names; <see cref="NoModel"/> without one.</summary>
    protected abstract int ModelOf(EntityInitInfo record);

    /// <summary>Where it should be now.</summary>
    public abstract Vector3 GetFinalPosition();

    public virtual void SetOwner(Player owner) => Owner = owner;

    protected override EntitySkin? LoadSkin(EntityInitInfo info) =>
        MakeSkin(info, EquipUtils.LoadModelSync(info.GetResourcePath() ?? CharacterUtils.EntityInfo.Placeholder, true, ModelLODLevel.Hide, EquipmentType.Clothing));

    public override bool InitializeCustom(EntityInitInfo baseInfo)
    {
        EnsureController();
        return base.InitializeCustom(baseInfo);
    }

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        if (ModelOf(baseInfo) is not (>= 1 and var model)) return;
        dataId = (uint)baseInfo.m_dataId;
        SetBattleProp(CharacterBattleAttribute.CurrentHP, 1);
        characterSkin?.EquipWithType(EquipmentType.Clothing, model);
    }

    protected override void InitSkillComponent(EntityInitInfo initInfo) { }
    public override void OnBasePropertyChanged(CharacterBaseAttribute type) { }
    public override void EnterSceneInit() => SyncBodySlotVfxs();

    public override bool PlayBirthEffect()
    {
        SkipBirthEffect();
        return true;
    }

    public override void SetRender(bool render, int layer) => base.SetRender(render, Owner?.IsLocalPlayer() == true && IsHiddenByUser ? LayerUtils.Hide : layer);

    public override void Update(float dt)
    {
        if (!HasFlag(ECharacterFlag.Active)) return;
        UpdateSkin(dt);
        UpdateAction(dt);
        UpdateAutomat(dt);
        UpdateRotation(dt);
        UpdateBodyScale(dt);
        m_btAI?.Tick(dt);
    }

    /// <summary>A place beside the wings of its player, which turns with the player.</summary>
    protected Vector3 BesideOwner(Vector3 offset)
    {
        if (Owner is not { } owner || owner.transform.OrNull() is not { } root) return Vector3.Zero;
        return SlotTool.GetSlotTransform(root, SlotTool.Slot.wing).Position + Quaternion.Look(owner.GetFacingDirection()) * offset;
    }

    public override void Uninitialize()
    {
        Owner = null;
        Reset(CharacterUtils.EntityInfo.Placeholder);
        BackToPool();
    }

    protected abstract void BackToPool();
}
