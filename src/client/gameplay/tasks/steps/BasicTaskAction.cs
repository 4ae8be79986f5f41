using VeRazov;

namespace Mirad;

/// <summary>A step of a task. Its state controls the task: after Finish the task continues, after Exception it ends.</summary>
public abstract class BasicTaskAction
{
    private const int BorderBetweenServers = 2;

    protected LocalPlayer m_Host = null!;

    /// <summary>Null for a dialogue that the map runs.</summary>
    protected BasicTask? m_Task;
    protected TaskActionState m_CurrentState;

    protected static GameSceneManager Scene => GameSceneManager.Instance;
    protected TaskData Row => m_Task?.taskData ?? throw new InvalidOperationException($"A {GetType().Name} needs a task.");

    public TaskActionState GetActionState() => m_CurrentState;
    public void SetRelevantTask(BasicTask task) => m_Task = task;

    public void Initialize()
    {
        m_Host = Scene.localPlayer!;
        m_CurrentState = TaskActionState.Ready;
    }

    public abstract void Enter();

    public virtual void Update()
    {
        if (m_Host.IsDead()) m_CurrentState = TaskActionState.Exception;
    }

    public virtual void Exit() { }
    public virtual void OnCinematicStart() { }
    public virtual void OnCinematicEnd() { }
    public virtual bool IsCurrentTaskHideUI() => false;

    internal static void SetAutoBattle(EAutoBattle level) => PlayerController.m_inputer?.SetAIControl((int)level, false);

    /// <summary>Whether the walk continues. If the player has stopped it, no further task starts automatically.</summary>
    protected bool KeepsWalking()
    {
        if (m_Host.HasFlag(ECharacterFlag.PathFinding)) return true;
        m_CurrentState = TaskActionState.Exception;
        TaskManager.Instance.m_PlayAutoTaskFlag = false;
        return false;
    }

    /// <summary>The border between servers has no way to other maps: the scripts first lead the player to the exit.</summary>
    protected static bool LeavesBorderFirst()
    {
        if (Scene.GetBorderType() != BorderBetweenServers) return false;
        LuaScriptManager.GetInstance().CallPushWithVoid("StormDCManager.MoveToBorderTransStormDC");
        return true;
    }

    /// <summary>Shows one of the task panels, which are scripted.</summary>
    protected static LuaUIBaseExecutor? ShowPanel(string name)
    {
        if (UIManager.Instance.FindUISceneByNameInLua(name) is not { } panel)
            return UIManager.Instance.OpenSceneInLua(name, $"ui/TaskPanel/{name}.lua");
        panel.ShowUIScene();
        return panel;
    }
}
