/*
 * Keeps a guard at an offset beside its owner. SetOwner loads the offset from the guard's data row
 * and then starts the behaviour tree, and GetFinalPosition turns the offset into a position.
 */
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>Floats beside its player, and picks up items.</summary>
public sealed class Guard : Follower
{
    private Vector3 m_offset = new(-1, -0.3f, 0);

    public override bool IsGuard() => true;
    public override int GetCharacterType() => (int)CharacterType.Guard;
    protected override bool IsHiddenByUser => GameSettingManager.Instance.HideSelfGuard;
    protected override int ModelOf(EntityInitInfo record) => record is CharacterUtils.GuardInitInfo guard ? guard.ModelID() : NoModel;

    public override void SetOwner(Character owner)
    {
        // Checked before the base call, so an unknown dataId leaves the owner, the offset and the
        // tree as they were.
        if (GuardBaseNewData.Get(dataId) is not { } row) return;
        base.SetOwner(owner);
        LoadOffset(row);
        InitBehaviorTree();
    }

    public override void InitBehaviorTree() => FollowTree(3);

    private void LoadOffset(GuardBaseNewData row) =>
        TakePlace(ByCareer(row.TranformInfo1, row.TranformInfo2, row.TranformInfo3, row.TranformInfo4), ref m_offset);

    public override Vector3 GetFinalPosition()
    {
        var place = BesideOwner(m_offset);
        // Each call also refreshes Height from the new place.
        Height = place.GetHeightForTerrain();
        return place;
    }

    protected override void BackToPool() => GameSceneManager.Instance.PushGuard(this);
}
