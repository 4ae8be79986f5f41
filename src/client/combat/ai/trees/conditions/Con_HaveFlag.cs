/*
 * Reads the states that Act_SetFlag writes: CheckType chooses one of the same four groups, and
 * Value the state within it.
 */
using Mirad;

namespace CharacterBT;

[NodeTip("是否拥有指定的状态类型")]
public sealed class Con_HaveFlag() : Condition(ConditionType.HaveFlag)
{
    [EditorNode("状态类型", typeof(FlagType))]
    public int CheckType;
    [EditorNode("状态定义", nameof(CheckType), typeof(ECharacterFlag), typeof(EMoveBreakType), typeof(ESoftControlType), typeof(EHardControlType))]
    public int Value;

    /// <summary>
    /// Found applies IsNegation, so with it set, the node succeeds if the owner lacks the state,
    /// and also if CheckType is none of the four groups.
    /// </summary>
    public override EStatus Tick(float dt) => Found((FlagType)CheckType switch
    {
        FlagType.Base => Owner!.HasFlag((ECharacterFlag)Value),
        FlagType.MoveBreak => Owner!.HasMoveBreak((EMoveBreakType)Value),
        FlagType.SoftControl => Owner!.HasSoftControl((ESoftControlType)Value),
        FlagType.HardControl => Owner!.HasHardControl((EHardControlType)Value),
        _ => false,
    });

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref CheckType);
        stream.Value(ref Value);
    }
}
