/*
 * Sets or clears one state of the owner. CheckType chooses the group of states and Value the state
 * within it, so the same Value means something else in another group.
 */
using Mirad;

namespace CharacterBT;

/// <summary>Always fails, so that a selector continues with the next node.</summary>
[NodeTip("设置指定的状态类型")]
public sealed class Act_SetFlag() : ActionNode(ActionType.SetFlag)
{
    [EditorNode("状态类型", typeof(FlagType))]
    public int CheckType;
    [EditorNode("状态定义", nameof(CheckType), typeof(ECharacterFlag), typeof(EMoveBreakType), typeof(ESoftControlType), typeof(EHardControlType))]
    public int Value;
    [EditorNode("是否设置为True")]
    public bool SetTrue;

    public override EStatus Tick(float dt)
    {
        // A CheckType outside these four groups changes nothing and raises no error.
        switch ((FlagType)CheckType)
        {
            case FlagType.Base: Owner!.SetFlag((ECharacterFlag)Value, SetTrue); break;
            case FlagType.MoveBreak: Owner!.SetMoveBreak((EMoveBreakType)Value, SetTrue); break;
            case FlagType.SoftControl: Owner!.SetSoftControl((ESoftControlType)Value, SetTrue); break;
            case FlagType.HardControl: Owner!.SetHardControl((EHardControlType)Value, SetTrue); break;
        }
        // Returned even though the flag was set, so in a sequence the nodes after this one don't
        // run.
        return EStatus.Failure;
    }

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        // Values are stored without names, so another order here would misread saved trees.
        stream.Value(ref CheckType);
        stream.Value(ref Value);
        stream.Value(ref SetTrue);
    }
}
