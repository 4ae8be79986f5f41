namespace ZuzOzidi;

/// <summary>What the head of an entity's queue means in this frame; the states read it.</summary>
public sealed class CtrCmd : DataPayload
{
    public const int CtrCmd_UnDefine = 0;

    /// <summary>One of <see cref="EActionCmdId"/>; 0 is no command.</summary>
    public int id;
    public ActionCmdInstance? action;

    public bool IsValid() => id != CtrCmd_UnDefine;

    public void Clear() => Reset();

    public new void Reset()
    {
        id = CtrCmd_UnDefine;
        action = null;
        base.Reset();
    }
}
