using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>Walks behind its player, and casts the player's pet skills.</summary>
public sealed partial class Pet : Follower
{
    private const float Behind = 2;

    // Alternatives, relative to the position behind the player, for when that is blocked.
    private static readonly Vector3[] s_others =
        [new(0, 0, -2), new(2, 0, -2), new(-2, 0, -2), new(-2, 0, 0), new(2, 0, 0), new(2, 0, 2), new(0, 0, 2), new(-2, 0, 2)];

    public ushort Star { get; set; }

    public override bool IsPet() => true;
    public override int GetCharacterType() => (int)CharacterType.Pet;
    protected override bool Fights => true;
    protected override bool IsHiddenByUser => GameSettingManager.Instance.HideSelfPet;
    protected override int ModelOf(EntityInitInfo record) => record is CharacterUtils.PetInitInfo pet ? pet.ModelID() : NoModel;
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
        if (m_bossTargetDelay > 0) m_bossTargetDelay = Math.Max(m_bossTargetDelay - dt, 0);
    }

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
        m_bossTargetDelay = NoBossYet;
        base.Uninitialize();
    }

    protected override void BackToPool() => GameSceneManager.Instance.PushPet(this);
}
