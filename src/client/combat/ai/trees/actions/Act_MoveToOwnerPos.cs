using VeRazov;

namespace CharacterBT;

/// <summary>Walks to the follower's position beside its player. A follower that is too far behind is moved there at once.</summary>
[NodeTip("移动至主人")]
public sealed class Act_MoveToOwnerPos() : ActionNode(ActionType.MoveToOwnerPos)
{
    private const float FarBehind = 15;

    public override EStatus Tick(float dt)
    {
        if (Owner is not Follower { Owner: { } player } follower || Scene.navigator is not { } ground)
            return EStatus.Failure;
        var place = follower.GetFinalPosition();
        if (place == Vector3.Zero) return EStatus.Failure;
        if (ground.IsBlocked(place.x, place.z, false)) place = player.position;
        if (follower.GetDistance2d(place) <= FarBehind) return GoTo(place);
        follower.SetPosition(place, true);
        return EStatus.Success;
    }
}
