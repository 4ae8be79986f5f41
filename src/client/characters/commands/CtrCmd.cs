namespace ZuzOzidi;

/// <summary>The command at the head of an entity's queue, as the states read it in this frame.</summary>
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
