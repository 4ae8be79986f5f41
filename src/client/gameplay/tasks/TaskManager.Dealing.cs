using Network;
using Network.Messages;

namespace Mirad;

// The task that the client is currently carrying out automatically.
public sealed partial class TaskManager
{
    private sealed partial class OfLogin
    {
        public bool AllowsNext = true, PlaysAutomatically;
        public int LastType;
        public (int Task, PendingAnswer Answer, bool IsWanted) Report;
    }

    private const int NoMark = 0, MarkAutomatic = 1, MarkByHand = 2;
    private const ESpecialType Reported = ESpecialType.AutoSendUpdate | ESpecialType.AutoSendComplete;

    /// <summary>Does the player allow one task to lead to the next?</summary>
    public bool m_AutoTaskFlag { get => _login.AllowsNext; set => _login.AllowsNext = value; }

    /// <summary>The player has started a task and hasn't taken control since.</summary>
    public bool m_PlayAutoTaskFlag { get => _login.PlaysAutomatically; set => _login.PlaysAutomatically = value; }

    private BasicTask? m_CurrentTask;
    private ESpecialType _specialType;

    /// <summary>What happens after the current task. With AutoSendUpdate the client reports the progress, which the server can't see.</summary>
    [Flags]
    public enum ESpecialType { None = 0, AutoStart = 1, AutoSendUpdate = 2, AutoSendComplete = 4 }

    public bool isInTaskAction => m_CurrentTask != null;
    public BasicTask? GetCurrentTask() => m_CurrentTask;
    public void SetAutoTaskFlag(bool isOn) => m_AutoTaskFlag = isOn;
    public void RefreshAutoMarkShow() => _script.m_RefreshAutoMarkFunc?.Tell();
    public void OnCinematicStart() => m_CurrentTask?.OnCinematicStart();
    public void OnCinematicEnd() => m_CurrentTask?.OnCinematicEnd();
    public bool IsCurrentTaskHideUI() => m_CurrentTask?.IsCurrentTaskHideUI() == true;

    /// <summary>The UI trigger next to the NPC to which the current task leads; 0 for none.</summary>
    public int GetCurrentTaskTriggerID() => m_CurrentTask == null ? 0 : Setup($"Npc{m_CurrentTask.taskData.trigerid}");

    public void DealMainTask()
    {
        if (_login.Main != null) DealTask(GetCurrentTaskID());
    }

    /// <summary>Starts a task. Any main task's id starts the player's current main task.</summary>
    public void DealTask(int taskID)
    {
        if (taskID == m_lastTaskID)
        {
            LuaConfigManager.Instance.ShowPopupText(LuaCallCS.String0("LastTask"));
            return;
        }
        if (IsRunning(taskID))
        {
            // The request for its map may have been refused or lost.
            (m_CurrentTask!.GetCurrentAction() as TranslateSceneAction)?.Enter();
            return;
        }
        m_PlayAutoTaskFlag = true;
        var row = TaskData.Get(taskID);
        if (row == null || IsStoppedNow(row)) return;
        if (row.Category == TaskCategory.Main) row = _login.Main?.Row;
        if (row == null) return;
        // It is done, and only the server doesn't know it yet. It would ignore a second report.
        if (_login.Report is { Answer.IsAwaited: true } report && report.Task == row.ID && !IsReached(row))
        {
            _login.Report.IsWanted = true;
            return;
        }

        _login.LastType = row.type;
        if (IsReached(row) && !IsHaveReward(row))
        {
            SendComplete(row.ID);
            return;
        }
        Pursue(row);
        _script.m_CloseUICall?.Tell();
    }

    private void Pursue(TaskData row)
    {
        switch (row.Target)
        {
            case ETargetType.Dialog: Start(new DialogueTask(row), Reported); break;
            case ETargetType.DialogAndDungeon: Start(new DialogueAndTranslateTask(row)); break;
            case ETargetType.DialogAndExplore: Start(new DialogueAndExploreTask(row), Reported); break;
            case ETargetType.Cinematic: Start(new CinematicTask(row), Reported); break;
            case ETargetType.Trans: Start(new TranslateTask(row)); break;
            case ETargetType.Collect when row.JumpId != 0: OpenTargetUI(row); break;
            case ETargetType.KillMonster or ETargetType.Collect: Start(new KillMonsterTask(row)); break;
            case ETargetType.Dungeon:
                if (_login.Main?.Row is { } main) Start(new DungeonTask(main));
                _script.m_CloseUICall?.Tell();
                break;
            case ETargetType.Explore:
                Start(new ExploreTask(row), ESpecialType.AutoSendUpdate);
                _script.m_CloseUICall?.Tell();
                break;
            case ETargetType.Level: _script.m_OpenLvUpPanelCall?.Tell(); break;
            case ETargetType.Guild:
                if (row.Category is TaskCategory.Main or TaskCategory.Award && RecordOf(row) is { } record)
                    _script.m_CheckGuildCall?.Tell(record, row);
                break;
            case ETargetType.AutoGuild: _script.m_CheckGuildCall?.Tell(_login.Main, row); break;
            default:
                if (IsReached(row)) SendComplete(row.ID);
                else OpenTargetUI(row);
                break;
        }
    }

    private void Start(BasicTask task, ESpecialType special = ESpecialType.None)
    {
        EndCurTask();
        (m_CurrentTask, _specialType) = (task, special);
        task.Initialize();
    }

    // If the client can't carry out a task automatically, a panel shows the player what to do.
    private void OpenTargetUI(TaskData row)
    {
        if (_script.m_OpenTargetUIFunc is not { } open) return;
        open.Tell(row.ID);
        m_PlayAutoTaskFlag = false;
    }

    /// <summary>Continues a task or hands it in, if it can do so automatically.</summary>
    /// <returns>Whether the task has further steps.</returns>
    public bool CheakAndDoTask(int taskID, bool isAutoDo = true)
    {
        if (GetCurProgress(taskID) < 0 || TaskData.Get(taskID) is not { } row) return false;
        if (IsReached(row))
        {
            if (row.rewardauto != 1) return IsHaveReward(row);
            if (!IsHaveReward(row) || !IsAutoTask(taskID))
            {
                if (isAutoDo && m_AutoTaskFlag && !IsStoppedNow(row)) SendComplete(taskID);
                return false;
            }
        }
        if (isAutoDo && IsAutoTask(taskID) && row.type == _login.LastType && !IsHavaPushUsePanel()) DealTask(taskID);
        return true;
    }

    public bool IsAutoTask(int taskID) => m_AutoTaskFlag && m_PlayAutoTaskFlag
        && GameSceneManager.Instance.localPlayer?.Level >= m_AutoTaskLevel && TaskData.Get(taskID)?.battleauto == 1;

    /// <summary>1 for the current task while it runs automatically, 2 while it doesn't, 0 for any other.</summary>
    public int GetTaskAutoMark(int taskId)
    {
        if (m_CurrentTask == null) return NoMark;
        if (IsRunning(taskId)) return IsAutoTask(taskId) ? MarkAutomatic : MarkByHand;
        if (TaskData.Get(taskId)?.Target == ETargetType.Dungeon) GameSceneManager.Instance.m_TriggerMainDungeonID = 0;
        return NoMark;
    }

    public void Update(float dt)
    {
        if (m_CurrentTask is not { } task) return;
        if (task.IsRunning) task.Update();
        else EndCurTask();
    }

    /// <summary>False when there was none.</summary>
    public bool EndCurTask()
    {
        if (m_CurrentTask is not { } task) return false;
        if (task.GetTaskState == TaskState.Finish && (_specialType & ESpecialType.AutoSendUpdate) != 0)
        {
            _specialType &= ~ESpecialType.AutoSendUpdate;
            // One that was handed in is over. If the server gives it again, it begins anew.
            if (!task.IsHandedIn) _login.Report = (task.taskData.ID, PendingAnswer.Await(), false);
            SendGuideTaskUpdate(task.taskData.ID);
        }
        task.EndTask();
        // The scripts are notified of the end, and may already have started the next task.
        if (m_CurrentTask == task) m_CurrentTask = null;
        return true;
    }

    /// <summary>Reports progress to the server that only the client can detect.</summary>
    public void SendGuideTaskUpdate(int id) => Networker.Instance.SendMessage(new U2GS_TaskProgressUpdate { m_taskID = (uint)id, m_progress = 1 });

    /// <summary>Only sets a flag: whether a task is handed in automatically just depends on its row.</summary>
    public void SetGuideTaskAsAutoComplete()
    {
        if (_login.Main?.Row?.Target == ETargetType.Guild) _specialType |= ESpecialType.AutoSendComplete;
    }

    internal static void SendComplete(int id) => Networker.Instance.SendMessage(new U2GS_TaskComplete { m_taskID = (uint)id });

    internal bool IsReached(TaskData row) => GetCurProgress(row.ID) >= row.target_num;

    private bool IsRunning(int taskID) => m_CurrentTask is { IsRunning: true } task && task.taskData.ID == taskID;
}
