using VeRazov;

namespace Mirad;

/// <summary>One attempt at a task: steps that run in order, until the last one is done or one fails.</summary>
public abstract class BasicTask(TaskData m_TaskData)
{
    protected TaskState m_TaskState;

    private readonly List<TaskAction> m_ActionList = [];
    private readonly List<object?> m_ArgList = [];
    private int m_TaskStep = -1;
    private BasicTaskAction? m_CurAction;

    private sealed record Destination(int ObjectId, int Map, bool IsGate = false);

    public TaskData taskData => m_TaskData;
    public TaskState GetTaskState => m_TaskState;
    public bool IsRunning => m_TaskState is TaskState.Ready or TaskState.Doing;

    /// <summary>The map behind the gate to which the player walks first; 0 when the task is on the current map.</summary>
    public int teleportTriggerID { get; private set; }

    /// <summary>The target is reached, and the remaining steps hand the task in.</summary>
    internal bool IsHandedIn { get; private set; }

    public BasicTaskAction? GetCurrentAction() => m_CurAction;
    public void OnCinematicStart() => m_CurAction?.OnCinematicStart();
    public void OnCinematicEnd() => m_CurAction?.OnCinematicEnd();
    public bool IsCurrentTaskHideUI() => m_CurAction?.IsCurrentTaskHideUI() == true;
    public virtual void UpdateProgress(uint progress) { }

    /// <summary>Queues the steps for this kind of task; false when its row lacks required values.</summary>
    protected abstract bool QueueSteps();

    protected void AddTransitionAction(TaskAction kind, object? arg = null)
    {
        m_ActionList.Add(kind);
        m_ArgList.Add(arg);
    }

    /// <summary>Queues the walk to an NPC or a trigger on the task's map.</summary>
    protected void AddWalkTo(int objectId) => AddTransitionAction(TaskAction.GoToTrigger, new Destination(objectId, m_TaskData.scenes));

    /// <summary>Creates a step when its turn has come; null for an unknown kind.</summary>
    protected virtual BasicTaskAction? InitAction(TaskAction kind, object? arg) => kind switch
    {
        TaskAction.KillMonster => new KillMonsterAction(),
        TaskAction.Dialogue => new DialogueAction((List<int>?)arg),
        TaskAction.GoToTrigger when arg is Destination to => new GoToTriggerAction(to.ObjectId, to.Map, to.IsGate),
        TaskAction.GoToPosition => new GoToPositionAction(),
        TaskAction.Explore => new ExploreAction(),
        TaskAction.PlayCinematic => new PlayCinematicAction((string?)arg),
        TaskAction.TranslateScene => new TranslateSceneAction(),
        TaskAction.ReplyDialogue => new ReplyDialogAction((List<int>?)arg),
        _ => null,
    };

    /// <summary>Queues the way to the task's map. A gate's trigger has the id of the map behind it.</summary>
    protected void SceneInit()
    {
        if (!m_TaskData.IsElsewhere) return;
        teleportTriggerID = m_TaskData.scenes;
        AddTransitionAction(TaskAction.GoToTrigger, new Destination(m_TaskData.scenes, GameSceneManager.Instance.mapId, IsGate: true));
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
        IsHandedIn = true;
        m_ActionList.Clear();
        m_ArgList.Clear();
        SceneInit();
        AddWalkTo(m_TaskData.rewardtrigerid);
        AddTransitionAction(TaskAction.ReplyDialogue, m_TaskData.reward_cutsenceid);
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
        if (m_TaskStep + 1 == m_ActionList.Count)
        {
            m_TaskState = TaskState.Finish;
            EndTask();
        }
        else if (TaskManager.IsStoppedNow(m_TaskData)) m_TaskState = TaskState.Exception;
        else StartStep();
    }

    /// <summary>Ending a task before it is finished makes it fail.</summary>
    public void EndTask()
    {
        if (m_TaskState != TaskState.Finish) m_TaskState = TaskState.Exception;
        ExitStep();
        TaskManager.Instance.RefreshAutoMarkShow();
    }

    private void StartStep()
    {
        m_TaskStep++;
        if ((m_CurAction = InitAction(m_ActionList[m_TaskStep], m_ArgList[m_TaskStep])) is not { } step)
        {
            EndTask();
            return;
        }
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
