using Common;
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>
/// Accompanies a player and shares its code. The player updates, shows and removes it; it isn't in the scene's list.
/// </summary>
public abstract class Follower : Character
{
    protected const int NoModel = -1;

    public Character? Owner { get; private set; }

    public override float Speed { get => Owner?.Speed ?? 0; set { } }

    /// <summary>How high above the ground it belongs.</summary>
    public float Height { get; protected set; }

    // Those that fight use their player's skills against their player's enemies.
    protected virtual bool Fights => false;
    protected override bool KnowsOthers => false;
    public override bool IsLocal() => Fights && Owner?.IsLocal() == true;
    public override SkillComponent? skillComponent { get => Fights ? Owner?.skillComponent : null; set { } }
    public override Dictionary<int, List<ulong>>? TargetList { get => Fights ? Owner?.TargetList : null; set { } }
    public override void ClearTargetList() { }

    /// <summary>Has the local player hidden its own follower in the settings?</summary>
    protected virtual bool IsHiddenByUser => false;

    /// <summary>The model named by the record's row; <see cref="NoModel"/> for a record of another kind.</summary>
    protected abstract int ModelOf(EntityInitInfo record);

    /// <summary>Where it should be now.</summary>
    public abstract Vector3 GetFinalPosition();

    /// <summary>Reuses a follower from the pool, or creates a new one; null when that fails.</summary>
    public static T? Wake<T>(T? idle, CharacterUtils.EntityInfo record) where T : Follower, new()
    {
        if (idle?.gameObject.OrNull() is not { } body)
            return new T() is var made && made.Initialize(record) ? made : null;
        body.SetActive(true);
        idle.InitializeCustom(record);
        return idle;
    }

    public virtual void SetOwner(Character owner) => Owner = owner;

    protected override EntitySkin? LoadSkin(EntityInitInfo info)
    {
        var made = LoadModelSkin(info);
        made?.SetupComponents(ModelComponent.VFXPlayer, true);
        return made;
    }

    public override bool SetupStateAutomat()
    {
        AddStates(new SA_UseSkill(), new SA_Move(), new SA_Idle(), new SA_MoveBreak());
        return true;
    }

    public override bool InitializeCustom(EntityInitInfo baseInfo)
    {
        EnsureController();
        return base.InitializeCustom(baseInfo);
    }

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        if (ModelOf(baseInfo) is var model && model == NoModel) return;
        dataId = baseInfo.m_dataId;
        SetBattleProp(CharacterBattleAttribute.CurrentHP, 1);
        if (model < 1) return;
        characterSkin?.EquipWithType(EquipmentType.Clothing, model);
        // The body is loaded a frame later, and until then its name would stand where a person's does.
        UpdateBodyInfo(0, 1, 0);
    }

    protected override void InitSkillComponent(EntityInitInfo initInfo) { }
    public override void OnBasePropertyChanged(CharacterBaseAttribute type) { }
    public override void EnterSceneInit() => SyncBodySlotVfxs();

    public override bool PlayBirthEffect()
    {
        SkipBirthEffect();
        return true;
    }

    /// <summary>Also while its player is hidden.</summary>
    public override bool IsHidden => base.IsHidden || Owner?.IsHidden == true;

    protected bool IsUnwanted => Owner?.IsLocalPlayer() == true && IsHiddenByUser;

    public override void SetRender(bool render, int layer) => base.SetRender(render, IsUnwanted ? LayerUtils.Hide : layer);

    public override void OnEquipVisualChanged(EntitySkin.EquipInfo e)
    {
        if (e.type != EquipmentType.Clothing) return;
        base.OnEquipVisualChanged(e);
        if (IsUnwanted && e.equip != null) KivoUtils.SetLayer(e.equip, LayerUtils.Hide, recursive: true);
        OnNewBody();
    }

    protected virtual void OnNewBody() { }

    public override void Update(float dt)
    {
        if (!HasFlag(ECharacterFlag.Active)) return;
        UpdateSkin(dt);
        UpdateAction(dt);
        UpdateAutomat(dt);
        UpdateRotation(dt);
        UpdateBodyScale(dt);
        BT?.Tick(dt);
    }

    internal static bool IsFree(Vector3 place) => GameSceneManager.Instance.navigator?.IsBlocked(place.x, place.z, true) != true;

    /// <summary>A position beside the player's wings, which rotates with the player.</summary>
    protected Vector3 BesideOwner(Vector3 offset)
    {
        if (Owner is not { } owner || owner.transform.OrNull() is not { } root) return Vector3.Zero;
        return SlotTool.GetSlotTransform(root, SlotTool.Slot.wing).Position + Quaternion.Look(owner.GetFacingDirection()) * offset;
    }

    /// <summary>The follower's position and size depend on the player's career.</summary>
    /// <returns>Null when the tables have no entry.</returns>
    protected List<float>? ByCareer(params ReadOnlySpan<List<float>?> columns)
    {
        const int FirstCareer = 1004;
        var column = (Owner?.dataId ?? 0) - FirstCareer;
        return column >= 0 && column < columns.Length ? columns[column] : null;
    }

    protected void TakePlace(List<float>? place, ref Vector3 offset)
    {
        if (place is not [var x, var y, var z, var scale, ..]) return;
        offset = new Vector3(x, y, z);
        BodyScale = _life.FullScale * scale;
    }

    public override void Uninitialize()
    {
        Owner = null;
        _life.BT = null;
        Reset(CharacterUtils.EntityInfo.Placeholder);
        BackToPool();
    }

    protected abstract void BackToPool();
}
