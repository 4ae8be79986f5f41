using Common;
using Network.Messages;
using VeRazov;

namespace Mirad;

// The server's messages about the player's tasks and activities.
public sealed partial class TaskManager
{
    private const string CompletionSound = "*renwuwancheng";

    private readonly List<TaskProgress> m_AwardTaskList = [], m_DailyTaskList = [];
    private readonly Dictionary<int, ActiveInfo> m_activeInfoList = [];
    private TaskProgress? m_MainTask, m_BountyTask, m_GuildTask;
    private TaskData? m_mainTaskData;
    private List<byte> m_GuildTaskStageReward = [];
    private int m_CurrentGuildTaskSchedule;

    public int ActiveValue { get; private set; }

    /// <summary>The activity chests that the player has already claimed.</summary>
    public List<uint> AcceptChestList { get; } = [];

    public void AddAcceptChestList(uint id) => AcceptChestList.Add(id);

    /// <summary>The id of the main task, 0 without one.</summary>
    public int GetCurrentTaskID() => (int)(m_MainTask?.m_taskID ?? 0);
    public TaskProgress? GetMainTask() => m_MainTask;
    public TaskProgress? GetBountyTask() => m_BountyTask;
    public TaskProgress? GetGuildTask() => m_GuildTask;
    public List<TaskProgress> GetAwardTaskList() => m_AwardTaskList;
    public List<TaskProgress> GetDailyTaskList() => m_DailyTaskList;
    public List<byte> GetGuildTaskStageReward() => m_GuildTaskStageReward;
    public int GetCurrentGuildTaskSchedule() => m_CurrentGuildTaskSchedule;

    /// <summary>The row of the main task; between two main tasks, the row of the last one.</summary>
    public TaskData? MainTaskData => m_mainTaskData = m_MainTask?.Row ?? m_mainTaskData;

    /// <summary>-1 for a task that the player doesn't have, and for daily ones.</summary>
    public int GetCurProgress(int taskId) =>
        (Having(m_MainTask, taskId) ?? Find(m_AwardTaskList, taskId) ?? Having(m_BountyTask, taskId) ?? Having(m_GuildTask, taskId)) is { } record
            ? (int)record.m_progress
            : -1;

    public bool IsTaskFinish(int id) => Having(m_MainTask, id) == null && Find(m_DailyTaskList, id) == null;

    public bool CanGetActiveReward(int id) => Find(m_DailyTaskList, id) is { Row: { } row } record && record.m_progress >= row.target_num;

    public ActiveInfo? GetActiveInfoByTaskID(int taskID)
    {
        if (TaskData.Get(taskID) is { } row) return m_activeInfoList.GetValueOrDefault(row.target_type);
        ULogFile.sharedInstance.LogError(LuaCallCS.String1("BranchAuto1441", taskID.ToString()));
        return null;
    }

    public void TaskListMsg(GS2U_TaskInfo msg)
    {
        ActiveValue = (int)msg.m_activeValue;
        AcceptChestList.Clear();
        AcceptChestList.AddRange(msg.m_activeIDList ?? []);
        ClearLists();
        if (msg.m_acceptedList is { Count: > 0 } accepted)
        {
            foreach (var record in accepted) Accept(record);
            _script.m_TaskListMsgCall?.CallV_V();
        }
        RefreshTaskNpcState();
    }

    public void TaskProgressUpdateMsg(GS2U_TaskProgressUpdate msg)
    {
        if (msg.m_errorCode != 0 || TaskData.Get((int)msg.m_taskID) is not { } row) return;
        RecordOf(row)?.m_progress = msg.m_progress;
        if (m_CurrentTask?.taskData.ID == row.ID) m_CurrentTask.UpdateProgress(msg.m_progress);
        _script.m_TaskProgressUpdateMsgCall?.CallWithOO_V(msg.m_taskID, msg.m_progress);
    }

    /// <summary>Doesn't change the lists, since the server sends them again.</summary>
    public void TaskCompleteMsg(GS2U_TaskComplete msg)
    {
        if (msg.m_errorCode != 0) return;
        ActiveValue = (int)msg.m_activeValue;
        ReFreshFollowNpcFinish((int)msg.m_taskID);
        WeatherManager.Instance.OnTaskComplete((int)msg.m_taskID);
        SFXManager.Instance.Play2DSound(CompletionSound);
        _script.m_TaskCompleteMsgCall?.CallWithOO_V(msg.m_taskID, msg.m_isMultiple);
    }

    public void SetGuildTaskMsg(GS2U_GuildTaskSync msg)
    {
        if (msg.m_cur_rid == 0) m_GuildTask = null;
        m_GuildTaskStageReward = msg.m_award_part_list ?? [];
        m_CurrentGuildTaskSchedule = msg.m_cur_rid;
    }

    public void ActiveInfoListMsg(GS2U_ActiveInfoList msg)
    {
        m_activeInfoList.Clear();
        foreach (var info in msg.m_activeInfoList ?? []) m_activeInfoList[(int)info.m_activeID] = info;
        _script.m_activeInfoListMsgCall?.CallV_V();
    }

    public void ActiveInfoUpdateMsg(GS2U_ActiveInfoUpdate msg)
    {
        if (msg.m_activeInfo is not { } info) return;
        m_activeInfoList[(int)info.m_activeID] = info;
        _script.m_activeInfoUpdateMsgCall?.CallWithO_V((double)info.m_activeID);
    }

    public void RefreshTaskNpcState()
    {
        foreach (var npc in GameSceneManager.Instance.npcs.OfType<Npc>()) npc.ReFreshTaskNpcState();
    }

    public void ReFreshFollowNpcFinish(int taskMsg)
    {
        foreach (var npc in GameSceneManager.Instance.npcs.OfType<Npc>()) npc.OnTaskComplete(taskMsg);
    }

    private void ClearLists()
    {
        m_MainTask = m_BountyTask = m_GuildTask = null;
        m_AwardTaskList.Clear();
        m_DailyTaskList.Clear();
    }

    private void Accept(TaskProgress record)
    {
        switch (record.Row?.Category)
        {
            case TaskCategory.Main: m_MainTask = record; break;
            case TaskCategory.Bounty: m_BountyTask = record; break;
            case TaskCategory.Guild: m_GuildTask = record; break;
            case TaskCategory.Daily: InsertInOrder(m_DailyTaskList, record, static task => task.m_taskID); break;
            case TaskCategory.Award: InsertInOrder(m_AwardTaskList, record, static task => task.Row!.task_groupid); break;
        }
    }

    // Entries with equal keys keep their order.
    private static void InsertInOrder(List<TaskProgress> list, TaskProgress record, Func<TaskProgress, long> key) =>
        list.Insert(list.FindLastIndex(other => key(other) <= key(record)) + 1, record);

    private TaskProgress? RecordOf(TaskData row) => row.Category switch
    {
        TaskCategory.Main => Having(m_MainTask, row.ID),
        TaskCategory.Daily => Find(m_DailyTaskList, row.ID),
        TaskCategory.Award => Find(m_AwardTaskList, row.ID),
        TaskCategory.Bounty => Having(m_BountyTask, row.ID),
        TaskCategory.Guild => Having(m_GuildTask, row.ID),
        _ => null,
    };

    private static TaskProgress? Having(TaskProgress? record, int id) => record?.m_taskID == id ? record : null;

    private static TaskProgress? Find(List<TaskProgress> list, int id) => list.Find(record => record.m_taskID == id);
}
