/*
 * Adds up frame time and returns Failure until WaitTime is reached, then Success once, and starts
 * again from 0.
 */
namespace CharacterBT;

[NodeTip("等待指定时间")]
public sealed class Act_Wait() : ActionNode(ActionType.Wait)
{
    /// <summary>Seconds.</summary>
    [EditorNode("等待时间")]
    public float WaitTime;
    private float _waited;

    public override EStatus Tick(float dt)
    {
        // Only ticked frames count. With WaitTime 1 and dt 0.4 the third tick succeeds at 1.2, and
        // the extra 0.2 is dropped.
        _waited += dt;
        if (_waited < WaitTime) return EStatus.Failure;
        _waited = 0;
        return EStatus.Success;
    }

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref WaitTime);
    }
}
