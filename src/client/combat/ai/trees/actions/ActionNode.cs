using VeRazov;

namespace CharacterBT;

/// <summary>Performs an action. While still walking it returns Failure, so that the tree is evaluated again in the next frame.</summary>
public abstract class ActionNode(int subtype) : Node
{
    private const float Arrived = 0.01f;

    public override NodeType NodeType => NodeType.Action;
    public override int NodeTypeEx() => subtype;

    protected float GetHeight() => (Owner as Follower)?.Height ?? 0;

    protected EStatus GoTo(Vector3 place)
    {
        if (Owner!.GetDistance2d(place) <= Arrived) return EStatus.Success;
        Owner.MoveTo(place, GetHeight());
        return EStatus.Failure;
    }
}
