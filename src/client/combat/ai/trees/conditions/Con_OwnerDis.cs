/*
 * Compares the follower's distance to its player with Dis, the limit included. An owner that isn't
 * a follower, or has no player, fails as if it were too far away.
 */
using VeRazov;

namespace CharacterBT;

/// <summary>Is the follower near enough to its player?</summary>
[NodeTip("主人距离是否足够")]
public sealed class Con_OwnerDis() : Condition(ConditionType.OwnerDis)
{
    [EditorNode("检测距离")]
    public float Dis;

    public override EStatus Tick(float dt) => Is(Owner is Follower { Owner: { } player } follower && follower.GetDistance2d(player.position) <= Dis);

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref Dis);
    }
}
