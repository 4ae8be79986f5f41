/*
 * Runs a pet that follows its owner, picks a skill and moves into place to cast it. GetAttackSkill
 * gathers the ready skills, adds the great skill if the settings, the boss countdown and the need
 * for it allow, and returns the strongest. UseSkill goes through Prepare, which may refuse the
 * cast or first move the pet. HasBossTarget starts the countdown and Update runs it down.
 */
using Mirad;
using UniCinematic;
using ZuzOzidi;
using static Mirad.GameSettingManager;

namespace VeRazov;

/// <summary>Walks behind its player, and casts the player's pet skills.</summary>
public sealed class Pet : Follower
{
    private const float Behind = 2;

    // Alternatives, relative to the position behind the player, for when that is blocked.
    private static readonly Vector3[] s_others =
        [new(0, 0, -2), new(2, 0, -2), new(-2, 0, -2), new(-2, 0, 0), new(2, 0, 0), new(2, 0, 2), new(0, 0, 2), new(-2, 0, 2)];

    private const float NoBossYet = -1, BossDelay = 3, WeakEnoughToCure = 0.8f;

    private readonly List<uint> m_skillList = [];
    /// <summary>
    /// Made once in the constructor, so GetAttackSkill passes the same delegate each time instead
    /// of allocating one.
    /// </summary>
    private readonly Func<uint, bool> _hasTarget;
    // Seconds until it can use its great skill against a boss.
    private float m_bossTargetDelay = NoBossYet;

    public Pet() => _hasTarget = HasTarget;

    public ushort Star { get; set; }

    public override bool IsPet() => true;
    public override int GetCharacterType() => (int)CharacterType.Pet;
    protected override bool Fights => true;
    protected override bool IsHiddenByUser => GameSettingManager.Instance.HideSelfPet;
    protected override int ModelOf(EntityInitInfo record) => record is CharacterUtils.PetInitInfo pet ? pet.ModelID() : NoModel;
    /// <summary>
    /// The row holds a percentage: 150 gives 1.5. A missing row or a value of zero or less gives 1.
    /// </summary>
    protected override float GetBodyScale() => PetBaseData.Get(dataId) is { BaseModelScale: > 0 } row ? row.BaseModelScale / 100f : 1;

    public override bool SetupStateAutomat()
    {
        AddStates(new SA_UseSkill(), new SA_MoveWithSkill(), new SA_Move(), new SA_Idle(), new SA_MoveBreak());
        return true;
    }

    public override void SetOwner(Character owner)
    {
        base.SetOwner(owner);
        ShowName();
        InitBehaviorTree();
        InitPrivateCinematic("");
    }

    public void ShowName()
    {
        if (!IsUnwanted) HUDManager.Instance.AddHUD(this);
    }

    public override void InitBehaviorTree() => FollowTree(1);

    public override void Update(float dt)
    {
        if (!HasFlag(ECharacterFlag.Active)) return;
        UpdateCinematic(dt);
        base.Update(dt);
        // Stops at exactly 0, which MayHelp compares with; NoBossYet is negative and so isn't
        // counted down.
        if (m_bossTargetDelay > 0) m_bossTargetDelay = Math.Max(m_bossTargetDelay - dt, 0);
    }

    /// <summary>
    /// Tries the place behind the owner, then s_others in order, then takes the owner's own
    /// position untested. The alternatives are added along the world's axes, whichever way the
    /// owner faces: for an owner at (10, 0, 10) the second one is (12, 0, 8).
    /// </summary>
    public override Vector3 GetFinalPosition()
    {
        if (Owner is not { } owner) return Vector3.Zero;
        var place = owner.position - owner.GetFacingDirection() * Behind;
        if (IsFree(place)) return place;
        foreach (var other in s_others)
            if (IsFree(owner.position + other)) return owner.position + other;
        return owner.position;
    }

    public override void Uninitialize()
    {
        HUDManager.Instance.RemoveHUD(this);
        // With a countdown that has already run out, a reused pet could cast its great skill at
        // its first boss without the delay.
        m_bossTargetDelay = NoBossYet;
        base.Uninitialize();
    }

    protected override void BackToPool() => GameSceneManager.Instance.PushPet(this);

    // What the pet casts. For its great skill, which helps its player, it jumps to where that is needed.

    public override void InitPrivateCinematic(string cinematicName)
    {
        // The parameter isn't read; the name comes from the great skill's data. Without that skill
        // an earlier cinematic stays, but with it the earlier one is disposed even if no new one
        // is named.
        if (skillComponent is not { } skills || skills.GetSkillProto(skills.ReinforceSkill, 1) is not { } help) return;
        DisposeCinematic();
        if (string.IsNullOrEmpty(help.m_cinematic)) return;
        _life.Cinematic = new PrivateCinematic(this);
        _life.Cinematic.LoadCinematic(ResourcesUtils.GetAssetRealPath(help.m_cinematic));
    }

    public override uint GetAttackSkill()
    {
        // Nobody sees it or can attack its player there.
        if (skillComponent is not { } skills || Owner is Player { IsAboard: true }) return 0;
        m_skillList.Clear();
        skills.AddReady(m_skillList, SkillShowType.Pet, SkillIndexType.Pet, _hasTarget);
        var help = skills.GetSkill(SkillShowType.ReforceSkill, SkillIndex.PetHelp);
        if (MayHelp() && skills.GetSkillProto(help, 1) is { } proto && IsNeeded(proto) && skills.IsCanUseSkill(help) == EUseSkillError.None)
            m_skillList.Add(help);
        return skills.Strongest(m_skillList);
    }

    /// <summary>
    /// Under the remaining settings HasBossTarget has to run first, as it starts the countdown: the
    /// first call sets 3, so the comparison with 0 fails until Update has used up three seconds. A
    /// SkipSpecSkillSetting of 1 allows the skill without a boss.
    /// </summary>
    private bool MayHelp() => GameSettingManager.Instance.HelpSkillSetting switch
    {
        EHelpSkillSetting.Normal => true,
        EHelpSkillSetting.None => false,
        _ => HasBossTarget() && m_bossTargetDelay == 0 || GameSceneManager.Instance.mapAISetData?.SkipSpecSkillSetting == 1,
    };

    /// <summary>
    /// Effects other than a cure pass at once. A cure waits until the local player has at most 0.8
    /// of its life: 800 of 1000 passes, 801 doesn't.
    /// </summary>
    private static bool IsNeeded(SkillProtoClient help) => help.m_skillEffect != ESkillEffect.Cure
        || GameSceneManager.Instance.localPlayer is { } player && (float)player.BattleHp / player.MaxHP <= WeakEnoughToCure;

    public bool HasBossTarget()
    {
        if (!CombatUtils.FacesBoss(this)) return false;
        // Only the first boss starts the delay; once at 0 it stays there through later fights
        // until Uninitialize.
        if (m_bossTargetDelay == NoBossYet) m_bossTargetDelay = BossDelay;
        return true;
    }

    public override float UseSkill(uint id, List<ulong>? target = null, uint serial = 0) =>
        Prepare(id) ? base.UseSkill(id, target, serial) : 0;

    public override float UseSkill(uint id, Character? target) => Prepare(id) ? base.UseSkill(id, target) : 0;

    /// <summary>False when it cannot cast that now.</summary>
    private bool Prepare(uint id)
    {
        // After this check a passive skill passes, an ordinary one needs a pet that is free to
        // cast, and the great skill moves the pet and breaks off its current skill.
        if (skillComponent?.GetSkillProto(id, 1) is not { } skill) return false;
        if (skill.m_showType == SkillShowType.PassiveSkill) return true;
        if (skill.m_showType != SkillShowType.ReforceSkill) return !IsUseSkilling() && IsCanUseSkill();
        var place = GetReforcePosition(skill);
        SetPosition(IsFree(place) ? place : Owner!.position, true);
        CurrentSkill?.SetWillBreak(true);
        return true;
    }

    /// <summary>The position from which it casts its great skill: next to its player's enemy, if one is near.</summary>
    public Vector3 GetReforcePosition(SkillProtoClient skill)
    {
        // A cure, an effect of None or the lack of a near enemy needs no approach, so the
        // following position serves.
        if (skill.m_skillEffect is ESkillEffect.None or ESkillEffect.Cure || Owner is not { } owner || !IsEnemyNear(owner))
            return GetFinalPosition();
        if (owner.CurrentSkill != null) return FindLocalTargetPos(skill);
        var nearest = CombatUtils.SortDefault(GetTargetList((int)Force.Enemy), owner);
        return PlaceAt(GameSceneManager.Instance.FindEntity(nearest) as Character, skill);
    }

    public Vector3 FindLocalTargetPos(SkillProtoClient skill) => PlaceAt(Owner?.CurrentSkill?.Target, skill);

    private static bool IsEnemyNear(Character owner)
    {
        if (owner.skillComponent is not { } skills) return false;
        var main = CombatUtils.GetSkillMainTarget(owner, skills.GetBaseSkillID(SkillIndexType.Self), true);
        // If the setup entry is missing, the comparison with null is false and no enemy counts as
        // near.
        return GameSceneManager.Instance.FindEntity(main) is { } enemy
            && enemy.GetDistance2d(owner.position) <= globalSetupData.Get("Hero_WatchRadius")?.Param;
    }

    private Vector3 PlaceAt(Character? target, SkillProtoClient skill)
    {
        if (target == null) return GetFinalPosition();
        var place = MonsterPosManager.Instance.GetAttackPos(this, target, CombatUtils.GetSkillMaxRange(this, target, skill.m_id));
        // Zero means that there is no free position; it isn't a position on the map.
        return place == Vector3.Zero ? GetFinalPosition() : place;
    }
}
