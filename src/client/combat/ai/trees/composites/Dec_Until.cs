/*
 * Passes the child's result on if it is ResultType, and otherwise mostly returns Running, so that
 * an ordered parent comes back to it in the next frame.
 */
namespace CharacterBT;

/// <summary>Keeps running until its child returns the wanted result.</summary>
[NodeTip("期望结果")]
public sealed class Dec_Until : Decorator
{
    private int m_untilResultType = (int)EStatus.Failure;

    [EditorNode("希望的结果", typeof(EStatus))]
    public int ResultType { get => m_untilResultType; set => m_untilResultType = value; }

    public override EStatus Tick(float dt)
    {
        var result = TickChild(dt);
        if ((int)result == ResultType) return result;
        // Break ends the waiting with Failure, unless Break itself is wanted, which the line
        // before has handled.
        return result == EStatus.Break ? EStatus.Failure : EStatus.Running;
    }

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref m_untilResultType);
    }
}
