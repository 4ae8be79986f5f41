using VeRazov;

namespace Mirad;

/// <summary>One attempt at a task: steps that run one after another, until the last is done or one fails.</summary>
public abstract class BasicTask(TaskData row)
{
    private readonly Queue<BasicTaskAction> _steps = [];
    private BasicTaskAction? m_CurAction;

    public TaskData taskData => row;
    public TaskState GetTaskState { get; protected set; }
    public bool IsRunning => GetTaskState is TaskState.Ready or TaskState.Doing;

    /// <summary>The map whose gate the task walks to first; 0 when it plays on this one.</summary>
    public int teleportTriggerID { get; private set; }

    /// <summary>The server cannot see that the task was done, and has to be told.</summary>
    public virtual bool ReportsProgress => false;

    public BasicTaskAction? GetCurrentAction() => m_CurAction;
    public void OnCinematicStart() => m_CurAction?.OnCinematicStart();
    public void OnCinematicEnd() => m_CurAction?.OnCinematicEnd();
    public bool IsCurrentTaskHideUI() => m_CurAction?.IsCurrentTaskHideUI() == true;
    public virtual void UpdateProgress(uint progress) { }

    /// <summary>Queues the steps of this kind of task; false when its row lacks something that they need.</summary>
    protected abstract bool QueueSteps();

    protected void AddTransitionAction(BasicTaskAction step) => _steps.Enqueue(step);

    /// <summary>Queues the way to the task's map. The trigger at a gate bears the id of the map behind it.</summary>
    protected void SceneInit()
    {
        if (!row.IsElsewhere) return;
        teleportTriggerID = row.scenes;
        AddTransitionAction(new GoToTriggerAction(row.scenes, GameSceneManager.Instance.mapId, isEnterMap: true));
    }

    public void Initialize()
    {
        if (GameSceneManager.Instance.localPlayer == null || !QueueSteps())
        {
            EndTask();
            return;
        }
        if (TaskManager.IsHaveReward(row) && TaskManager.Instance.IsReached(row)) QueueReward();
        BasicTaskAction.SetAutoBattle(EAutoBattle.Close);
        BeginTask();
    }

    private void BeginTask()
    {
        GetTaskState = TaskState.Doing;
        StartStep();
        TaskManager.Instance.RefreshAutoMarkShow();
    }

    private void QueueReward()
    {
        _steps.Clear();
        SceneInit();
        AddTransitionAction(new GoToTriggerAction(row.rewardtrigerid, row.scenes));
        AddTransitionAction(new ReplyDialogAction(row.reward_cutsenceid));
    }

    public void Update()
    {
        switch (m_CurAction?.GetActionState())
        {
            case TaskActionState.Ready or TaskActionState.Doing:
                m_CurAction.Update();
                break;
            case TaskActionState.Finish:
                ExitStep();
                NextAction();
                break;
            default:
                EndTask();
                break;
        }
    }

    private void NextAction()
    {
        if (TaskManager.IsStoppedNow(row)) GetTaskState = TaskState.Exception;
        else if (_steps.Count > 0) StartStep();
        else
        {
            GetTaskState = TaskState.Finish;
            EndTask();
        }
    }

    /// <summary>A task that is ended before it is finished has failed.</summary>
    public void EndTask()
    {
        if (GetTaskState != TaskState.Finish) GetTaskState = TaskState.Exception;
        ExitStep();
        TaskManager.Instance.RefreshAutoMarkShow();
    }

    private void StartStep()
    {
        var step = m_CurAction = _steps.Dequeue();
        step.SetRelevantTask(this);
        step.Initialize();
        step.Enter();
    }

    private void ExitStep()
    {
        var step = m_CurAction;
        m_CurAction = null;
        step?.Exit();
    }
}
