namespace Mirad;

/// <summary>The functions through which the scripts hear of tasks. Any of them may be missing.</summary>
sealed class TaskScript(LuaTable? script, LuaConfigTable? guides)
{
    public static readonly TaskScript None = new(null, null);

    public LuaFunction? ListChanged { get; } = script?.RawGetFunction("TaskListMsgCall");
    public LuaFunction? Progressed { get; } = script?.RawGetFunction("TaskProgressUpdateMsgCall");
    public LuaFunction? Completed { get; } = script?.RawGetFunction("TaskCompleteMsgCall");
    public LuaFunction? ActivitiesListed { get; } = script?.RawGetFunction("activeInfoListMsgCall");
    public LuaFunction? ActivityChanged { get; } = script?.RawGetFunction("activeInfoUpdateMsgCall");
    public LuaFunction? CloseUI { get; } = script?.RawGetFunction("CloseUI");
    public LuaFunction? OpenLevelUpPanel { get; } = script?.RawGetFunction("openLevelUpPanel");
    public LuaFunction? OpenTargetUI { get; } = script?.RawGetFunction("OpenTargetUI");
    public LuaFunction? RefreshAutoMark { get; } = script?.RawGetFunction("RefreshAutoMark");
    public LuaFunction? CheckGuide { get; } = guides?.Get<LuaFunction>("CheckGuide");

    /// <summary>The scripts' guides may be loaded later than their tasks.</summary>
    public bool IsComplete { get; } = guides != null;
}
