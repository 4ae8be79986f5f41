namespace CharacterBT;

/// <summary>Which of a character's flag sets a node reads or writes.</summary>
public enum FlagType
{
    [EditorRelationType("基础状态")] Base = 0,
    [EditorRelationType("可移动打断")] MoveBreak = 1,
    [EditorRelationType("软控")] SoftControl = 2,
    [EditorRelationType("硬控")] HardControl = 3,
}
