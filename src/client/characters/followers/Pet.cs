/*
 * Places a pet near its player and ties its HUD entry and behaviour tree to having an owner.
 * SetOwner creates both, GetFinalPosition looks for an unblocked place, and Uninitialize removes
 * the HUD entry before the base class resets the pet and returns it to the pool.
 */
using Mirad;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

/// <summary>Walks behind its player.</summary>
public sealed class Pet : Follower
{
    const float Behind = 2;

    // Where it stands when the place behind its player is blocked, from there.
    static readonly Vector3[] s_others =
        [new(0, 0, -2), new(2, 0, -2), new(-2, 0, -2), new(-2, 0, 0), new(2, 0, 0), new(2, 0, 2), new(0, 0, 2), new(-2, 0, 2)];

    public ushort Star { get; set; }

    public override bool IsPet() => true;
    public override bool IsLocal() => Owner?.IsLocal() ?? false;
    protected override bool IsHiddenByUser => GameSettingManager.Instance.HideSelfPet;
    protected override int ModelOf(EntityInitInfo record) => record is CharacterUtils.PetInitInfo pet ? pet.ModelID() : NoModel;
    /// <summary>
    /// The table holds percent, so 150 gives 1.5; a missing row or a value of 0 or less gives 1.
    /// </summary>
    protected override float GetBodyScale() => PetBaseData.Get((int)dataId) is { BaseModelScale: > 0 } row ? row.BaseModelScale / 100f : 1;

    public override void SetOwner(Player owner)
    {
        base.SetOwner(owner);
        HUDManager.Instance.AddHUD(this);
        (m_btAI, m_btData) = (new CharacterBT.BehaviorTree(1, this), new Common.DataTable());
    }

    /// <summary>
    /// For a player at (10, 0, 10) facing (0, 0, 1), it tries (10, 0, 8) first. The other offsets
    /// follow the world's axes and don't turn with the player. If all are blocked, the pet stands
    /// on its player.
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

    /// <summary>
    /// Without a navigator the result is null, which counts as free.
    /// </summary>
    internal static bool IsFree(Vector3 place) => GameSceneManager.Instance.navigator?.IsBlocked(place.x, place.z, true) != true;

    public override void Uninitialize()
    {
        // Has to come first, because the base call clears Owner and gives the pet away.
        HUDManager.Instance.RemoveHUD(this);
        base.Uninitialize();
    }

    protected override void BackToPool() => GameSceneManager.Instance.PushPet(this);
}
