/*
 * Applies the server's task and activity messages to the state in _login, from which the rest of
 * the class reads. A list message throws away the old task records and files the new ones through
 * Accept, by the category of their row: main, bounty and guild tasks have one place each, awards
 * and dailies a sorted list. A progress message changes one record and passes the value on to the
 * running task, while a completion only causes side effects until the next list arrives. Script
 * functions are told after the state has changed.
 */
using Common;
using Network.Messages;
using VeRazov;

namespace Mirad;

// The server's messages about the player's tasks and activities.
public sealed partial class TaskManager
{
    private const string CompletionSound = "*renwuwancheng";

    private sealed partial class OfLogin
    {
        /// <summary>
        /// InsertInOrder keeps both sorted, Awards by task_groupid and Dailies by task id.
        /// </summary>
        public readonly List<TaskProgress> Awards = [], Dailies = [];
        /// <summary>
        /// The key is m_activeID, which a task row refers to in its target_type.
        /// </summary>
        public readonly Dictionary<int, ActiveInfo> Activities = [];
        public TaskProgress? Main, Bounty, Guild;
        /// <summary>
        /// Written when MainTaskData is read. ClearLists leaves it alone, so the row outlives its
        /// task.
        /// </summary>
        public TaskData? LastMain;
        public List<byte> GuildStageReward = [];
        public int GuildSchedule, ActiveValue;
        public readonly List<uint> AcceptedChests = [];
    }

    public int ActiveValue => _login.ActiveValue;

    /// <summary>The activity chests that the player has already claimed.</summary>
    public List<uint> AcceptChestList => _login.AcceptedChests;

    public void AddAcceptChestList(uint id) => AcceptChestList.Add(id);

    /// <summary>The id of the main task, 0 without one.</summary>
    public int GetCurrentTaskID() => (int)(_login.Main?.m_taskID ?? 0);
    public TaskProgress? GetMainTask() => _login.Main;
    public TaskProgress? GetBountyTask() => _login.Bounty;
    public TaskProgress? GetGuildTask() => _login.Guild;
    /// <summary>
    /// This is the list itself and not a copy: TaskListMsg empties and refills it in place.
    /// </summary>
    public List<TaskProgress> GetAwardTaskList() => _login.Awards;
    public List<TaskProgress> GetDailyTaskList() => _login.Dailies;
    public List<byte> GetGuildTaskStageReward() => _login.GuildStageReward;
    public int GetCurrentGuildTaskSchedule() => _login.GuildSchedule;

    /// <summary>The row of the main task; between two main tasks, the row of the last one.</summary>
    public TaskData? MainTaskData => _login.LastMain = _login.Main?.Row ?? _login.LastMain;

    /// <summary>-1 for a task that the player doesn't have, and for daily ones.</summary>
    public int GetCurProgress(int taskId) =>
        (Having(_login.Main, taskId) ?? Find(_login.Awards, taskId) ?? Having(_login.Bounty, taskId) ?? Having(_login.Guild, taskId)) is { } record
            ? (int)record.m_progress
            : -1;

    /// <summary>
    /// A task counts as finished when it is neither the main task nor among the dailies, so an id
    /// that the player never had gives true as well.
    /// </summary>
    public bool IsTaskFinish(int id) => Having(_login.Main, id) == null && Find(_login.Dailies, id) == null;

    /// <summary>
    /// Searches the dailies itself, because GetCurProgress gives -1 for them. With a target_num of
    /// 3, a progress of 3 is enough.
    /// </summary>
    public bool CanGetActiveReward(int id) => Find(_login.Dailies, id) is { Row: { } row } record && record.m_progress >= row.target_num;

    /// <summary>
    /// An unknown task is logged. A known one whose activity the server hasn't sent gives null
    /// without a log entry.
    /// </summary>
    public ActiveInfo? GetActiveInfoByTaskID(int taskID)
    {
        if (TaskData.Get(taskID) is { } row) return _login.Activities.GetValueOrDefault(row.target_type);
        ULogFile.sharedInstance.LogError(LuaCallCS.String1("BranchAuto1441", taskID.ToString()));
        return null;
    }

    public void TaskListMsg(GS2U_TaskInfo msg)
    {
        _login.ActiveValue = (int)msg.m_activeValue;
        AcceptChestList.Clear();
        AcceptChestList.AddRange(msg.m_activeIDList ?? []);
        // Must come before Accept, which only adds to the lists: dailies and awards would
        // otherwise appear twice.
        ClearLists();
        // With an empty or missing list the old tasks are gone all the same, but neither the
        // running task nor the script is told.
        if (msg.m_acceptedList is { Count: > 0 } accepted)
        {
            foreach (var record in accepted) Accept(record);
            // After a lost connection the progress only comes with the list.
            if (m_CurrentTask is { } task && RecordOf(task.taskData) is { } current) task.UpdateProgress(current.m_progress);
            _script.m_TaskListMsgCall?.Tell();
        }
        // Comes last, so that the new records are in place when the NPCs refresh.
        RefreshTaskNpcState();
    }

    public void TaskProgressUpdateMsg(GS2U_TaskProgressUpdate msg)
    {
        // Read first, because the next line resets the whole report, including IsWanted.
        var isWanted = msg.m_taskID == _login.Report.Task && _login.Report.IsWanted;
        // Success and refusal both end the wait. This has to happen before DealTask below, which
        // could otherwise just set IsWanted again and return.
        if (msg.m_taskID == _login.Report.Task) _login.Report = default;
        if (msg.m_errorCode != 0)
        {
            // The player has asked for the task again in the meantime, and has begun nothing else since.
            if (isWanted && m_PlayAutoTaskFlag && !isInTaskAction) DealTask((int)msg.m_taskID);
            return;
        }
        if (TaskData.Get((int)msg.m_taskID) is not { } row) return;
        // Nothing is stored for a task that the player doesn't have, yet the script is still
        // notified. The record changes before the running task is told, so GetCurProgress already
        // gives the new value by then.
        RecordOf(row)?.m_progress = msg.m_progress;
        if (m_CurrentTask?.taskData.ID == row.ID) m_CurrentTask.UpdateProgress(msg.m_progress);
        _script.m_TaskProgressUpdateMsgCall?.Tell(msg.m_taskID, msg.m_progress);
    }

    /// <summary>Doesn't change the lists, since the server sends them again.</summary>
    public void TaskCompleteMsg(GS2U_TaskComplete msg)
    {
        if (msg.m_errorCode != 0) return;
        _login.ActiveValue = (int)msg.m_activeValue;
        ReFreshFollowNpcFinish((int)msg.m_taskID);
        WeatherManager.Instance.OnTaskComplete((int)msg.m_taskID);
        SFXManager.Instance.Play2DSound(CompletionSound);
        _script.m_TaskCompleteMsgCall?.Tell(msg.m_taskID, msg.m_isMultiple);
    }

    public void SetGuildTaskMsg(GS2U_GuildTaskSync msg)
    {
        // Zero means that there is no guild task. Any other value only sets the schedule, since
        // the record itself comes with TaskListMsg.
        if (msg.m_cur_rid == 0) _login.Guild = null;
        _login.GuildStageReward = msg.m_award_part_list ?? [];
        _login.GuildSchedule = msg.m_cur_rid;
    }

    public void ActiveInfoListMsg(GS2U_ActiveInfoList msg)
    {
        _login.Activities.Clear();
        // If an id occurs twice, the later entry wins.
        foreach (var info in msg.m_activeInfoList ?? []) _login.Activities[(int)info.m_activeID] = info;
        _script.m_activeInfoListMsgCall?.Tell();
    }

    public void ActiveInfoUpdateMsg(GS2U_ActiveInfoUpdate msg)
    {
        if (msg.m_activeInfo is not { } info) return;
        _login.Activities[(int)info.m_activeID] = info;
        _script.m_activeInfoUpdateMsgCall?.Tell((double)info.m_activeID);
    }

    public void RefreshTaskNpcState()
    {
        foreach (var npc in GameSceneManager.Instance.npcs.OfType<Npc>()) npc.ReFreshTaskNpcState();
    }

    /// <summary>
    /// The parameter is the id of the completed task, not a message.
    /// </summary>
    public void ReFreshFollowNpcFinish(int taskMsg)
    {
        foreach (var npc in GameSceneManager.Instance.npcs.OfType<Npc>()) npc.OnTaskComplete(taskMsg);
    }

    /// <summary>
    /// Only drops the task records. Activities, claimed chests and LastMain stay.
    /// </summary>
    private void ClearLists()
    {
        _login.Main = _login.Bounty = _login.Guild = null;
        _login.Awards.Clear();
        _login.Dailies.Clear();
    }

    private void Accept(TaskProgress record)
    {
        // A record without a row, or with a type outside TaskCategory, is dropped, and
        // GetCurProgress then gives -1 for it.
        switch (record.Row?.Category)
        {
            case TaskCategory.Main: _login.Main = record; break;
            case TaskCategory.Bounty: _login.Bounty = record; break;
            case TaskCategory.Guild: _login.Guild = record; break;
            // With the keys 3, 5, 5, a new 5 goes to index 3, behind its equals. For a new 1 the
            // search gives -1, so it goes to index 0.
            case TaskCategory.Daily: InsertInOrder(_login.Dailies, record, static task => task.m_taskID); break;
            // Row can't be null for this record, as its category has just been read from it.
            case TaskCategory.Award: InsertInOrder(_login.Awards, record, static task => task.Row!.task_groupid); break;
        }
    }

    // Entries with equal keys keep their order.
    private static void InsertInOrder(List<TaskProgress> list, TaskProgress record, Func<TaskProgress, long> key) =>
        list.Insert(list.FindLastIndex(other => key(other) <= key(record)) + 1, record);

    /// <summary>
    /// Looks only where Accept files this category and, unlike GetCurProgress, also finds dailies.
    /// </summary>
    private TaskProgress? RecordOf(TaskData row) => row.Category switch
    {
        TaskCategory.Main => Having(_login.Main, row.ID),
        TaskCategory.Daily => Find(_login.Dailies, row.ID),
        TaskCategory.Award => Find(_login.Awards, row.ID),
        TaskCategory.Bounty => Having(_login.Bounty, row.ID),
        TaskCategory.Guild => Having(_login.Guild, row.ID),
        _ => null,
    };

    /// <summary>
    /// A missing record is unequal to every id, so it gives null too.
    /// </summary>
    private static TaskProgress? Having(TaskProgress? record, int id) => record?.m_taskID == id ? record : null;

    private static TaskProgress? Find(List<TaskProgress> list, int id) => list.Find(record => record.m_taskID == id);
}
