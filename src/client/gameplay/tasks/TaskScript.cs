namespace Mirad;

/// <summary>The script functions that are notified about tasks. Any of them may be missing.</summary>
internal sealed class TaskScript(LuaTable? script, LuaConfigTable? guides)
{
    public static readonly TaskScript None = new(null, null);

    public LuaFunction? m_TaskListMsgCall { get; } = script?.RawGetFunction("TaskListMsgCall");
    public LuaFunction? m_TaskProgressUpdateMsgCall { get; } = script?.RawGetFunction("TaskProgressUpdateMsgCall");
    public LuaFunction? m_TaskCompleteMsgCall { get; } = script?.RawGetFunction("TaskCompleteMsgCall");
    public LuaFunction? m_activeInfoListMsgCall { get; } = script?.RawGetFunction("activeInfoListMsgCall");
    public LuaFunction? m_activeInfoUpdateMsgCall { get; } = script?.RawGetFunction("activeInfoUpdateMsgCall");
    public LuaFunction? m_CloseUICall { get; } = script?.RawGetFunction("CloseUI");
    public LuaFunction? m_OpenLvUpPanelCall { get; } = script?.RawGetFunction("openLevelUpPanel");
    public LuaFunction? m_OpenTargetUIFunc { get; } = script?.RawGetFunction("OpenTargetUI");
    public LuaFunction? m_RefreshAutoMarkFunc { get; } = script?.RawGetFunction("RefreshAutoMark");
    public LuaFunction? m_CheckGuildCall { get; } = guides?.Get<LuaFunction>("CheckGuide");

    /// <summary>The scripts for guides may be loaded later than those for tasks.</summary>
    public bool m_bInitFun { get; } = guides != null;
}
