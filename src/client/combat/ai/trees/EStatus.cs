namespace CharacterBT;

/// <summary>The result of a node. Break: the target is gone.</summary>
public enum EStatus
{
    [EditorRelationType("成功")] Success = 0,
    [EditorRelationType("失败")] Failure = 1,
    [EditorRelationType("运行中")] Running = 2,
    [EditorRelationType("打断")] Break = 3,
}
