using VeRazov;

namespace CharacterBT;

/// <summary>Does something. Who is still on the way answers Failure, so that the tree thinks again in the next frame.</summary>
public abstract class ActionNode(int subtype) : Node
{
    const float Arrived = 0.01f;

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
