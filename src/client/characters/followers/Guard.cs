using Mirad;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

/// <summary>Floats beside its player, and picks things up for it.</summary>
public sealed class Guard : Follower
{
    Vector3 m_offset = new(-1, -0.3f, 0);

    /// <summary>How high above the ground it belongs.</summary>
    public float Height { get; private set; }

    public override bool IsGuard() => true;
    protected override bool IsHiddenByUser => GameSettingManager.Instance.HideSelfGuard;
    protected override int ModelOf(EntityInitInfo record) => record is CharacterUtils.GuardInitInfo guard ? guard.ModelID() : NoModel;

    public override void SetOwner(Player owner)
    {
        if (GuardBaseNewData.Get((int)dataId) is not { } row) return;
        base.SetOwner(owner);
        LoadOffset(row);
        (m_btAI, m_btData) = (new CharacterBT.BehaviorTree(3, this), new Common.DataTable());
    }

    // Each career has a place of its own for it, and a size.
    void LoadOffset(GuardBaseNewData row)
    {
        var place = Owner!.dataId switch { 1004 => row.TranformInfo1, 1005 => row.TranformInfo2, 1006 => row.TranformInfo3, 1007 => row.TranformInfo4, _ => null };
        if (place is not [var x, var y, var z, var scale, ..]) return;
        m_offset = new Vector3(x, y, z);
        BodyScale = m_finalBodyScale * scale;
    }

    public override Vector3 GetFinalPosition()
    {
        var place = BesideOwner(m_offset);
        Height = place.y - FuncExtend.GetTerrainPosition(place).y;
        return place;
    }

    protected override void BackToPool() => GameSceneManager.Instance.PushGuard(this);
}
