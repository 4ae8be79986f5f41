using VeRazov;

namespace Mirad;

/// <summary>One attempt at a task: steps that run one after another, until the last is done or one fails.</summary>
public abstract class BasicTask(TaskData m_TaskData)
{
    protected TaskState m_TaskState;

    private readonly List<BasicTaskAction> m_ActionList = [];
    private int m_TaskStep = -1;
    private BasicTaskAction? m_CurAction;

    public TaskData taskData => m_TaskData;
    public TaskState GetTaskState => m_TaskState;
    public bool IsRunning => m_TaskState is TaskState.Ready or TaskState.Doing;

    /// <summary>The map whose gate the task walks to first; 0 when it plays on this one.</summary>
    public int teleportTriggerID { get; private set; }

    public BasicTaskAction? GetCurrentAction() => m_CurAction;
    public void OnCinematicStart() => m_CurAction?.OnCinematicStart();
    public void OnCinematicEnd() => m_CurAction?.OnCinematicEnd();
    public bool IsCurrentTaskHideUI() => m_CurAction?.IsCurrentTaskHideUI() == true;
    public virtual void UpdateProgress(uint progress) { }

    /// <summary>Queues the steps of this kind of task; false when its row lacks something that they need.</summary>
    protected abstract bool QueueSteps();

    protected void AddTransitionAction(BasicTaskAction step) => m_ActionList.Add(step);

    /// <summary>Queues the way to the task's map. The trigger at a gate bears the id of the map behind it.</summary>
    protected void SceneInit()
    {
        if (!m_TaskData.IsElsewhere) return;
        teleportTriggerID = m_TaskData.scenes;
        AddTransitionAction(new GoToTriggerAction(m_TaskData.scenes, GameSceneManager.Instance.mapId, m_isEnterMap: true));
    }

    public void Initialize()
    {
        if (GameSceneManager.Instance.localPlayer == null || !QueueSteps())
        {
            EndTask();
            return;
        }
        if (TaskManager.IsHaveReward(m_TaskData) && TaskManager.Instance.IsReached(m_TaskData)) QueueReward();
        BasicTaskAction.SetAutoBattle(EAutoBattle.Close);
        BeginTask();
    }

    private void BeginTask()
    {
        m_TaskState = TaskState.Doing;
        StartStep();
        TaskManager.Instance.RefreshAutoMarkShow();
    }

    private void QueueReward()
    {
        m_ActionList.Clear();
        SceneInit();
        AddTransitionAction(new GoToTriggerAction(m_TaskData.rewardtrigerid, m_TaskData.scenes));
        AddTransitionAction(new ReplyDialogAction(m_TaskData.reward_cutsenceid));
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
        if (TaskManager.IsStoppedNow(m_TaskData)) m_TaskState = TaskState.Exception;
        else if (m_TaskStep + 1 < m_ActionList.Count) StartStep();
        else
        {
            m_TaskState = TaskState.Finish;
            EndTask();
        }
    }

    /// <summary>A task that is ended before it is finished has failed.</summary>
    public void EndTask()
    {
        if (m_TaskState != TaskState.Finish) m_TaskState = TaskState.Exception;
        ExitStep();
        TaskManager.Instance.RefreshAutoMarkShow();
    }

    private void StartStep()
    {
        var step = m_CurAction = m_ActionList[++m_TaskStep];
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
