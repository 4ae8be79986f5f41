namespace Mirad;

/// <summary>Stores the player's tasks, and carries out the current one step by step.</summary>
public sealed partial class TaskManager : Singleton<TaskManager>
{
    public enum ETargetType
    {
        Dialog = 0, KillMonster = 1, Dungeon = 2, Collect = 3, Explore = 4, Level = 5, Cinematic = 6, Guild = 7, Trans = 8,
        DialogAndDungeon = 9, AutoGuild = 10, DialogAndExplore = 11,
    }

    /// <summary>What belongs to one character's time in the game.</summary>
    private sealed partial class OfLogin
    {
        public double CloseDialogTime;
    }

    private OfLogin _login = new();
    private TaskScript _script = TaskScript.None;
    private int m_lastTaskID, m_AutoTaskLevel;

    /// <summary>The server time in seconds at which the last dialogue was closed.</summary>
    public double CloseDialogTime { get => _login.CloseDialogTime; set => _login.CloseDialogTime = value; }

    public override void Initialize()
    {
        m_lastTaskID = Setup("LastTask");
        m_AutoTaskLevel = Setup("MainTaskAutoLevel");
    }

    public override void Uninitialize()
    {
        // Cleared first, because ending the task would otherwise call scripts that may already be unloaded.
        _script = TaskScript.None;
        EndCurTask();
        ClearLists();
    }

    /// <summary>The character leaves the game.</summary>
    public void BackToLogin() => _login = new();

    /// <summary>Runs the task script and stores its functions. Once all of them were found, further calls do nothing.</summary>
    public void SetLuaCallback(string? path)
    {
        if (string.IsNullOrEmpty(path) || _script.m_bInitFun) return;
        if (LuaScriptManager.GetInstance().RunIns(path) is { } script)
            _script = new(script, LuaConfigManager.Instance.GetCfg("GuideTask"));
    }

    /// <summary>Whether the task is handed in to an NPC once its target is reached.</summary>
    public static bool IsHaveReward(TaskData? taskCfg) => taskCfg is { rewardtrigerid: not 0, reward_cutsenceid.Count: > 0 };

    public static bool IsHaveReward(int taskid) => IsHaveReward(TaskData.Get(taskid));

    /// <summary>Whether the task is paused while the player has panels open.</summary>
    public static bool IsStopByOpenUI(TaskData data) => !Lists("UINoStopTaskType", data.type) || Lists("UINoStopTaskType_Exception", data.ID);

    internal static bool IsStoppedNow(TaskData row) => IsStopByOpenUI(row) && UIManager.Instance.IsHaveStopTaskPanel();

    /// <summary>Whether the player is being asked to use a new item.</summary>
    public bool IsHavaPushUsePanel() => UIManager.Instance.FindUISceneByName("PushItemPanel") is { IsActiveAndEnabled: true } panel
        && !panel.IsImpossiblePosition() && panel.Transform.Find("Panel/Arrow") is { GameObject.ActiveInHierarchy: true };

    /// <summary>The trigger at the entrance to the task dungeons.</summary>
    internal static int ThreadTrigger => Setup("ThreadTrigger");

    private static int Setup(string name) => globalSetupData.Get(name)?.Param ?? 0;

    private static bool Lists(string name, int value) => globalSetupTextData.Get(name)?.Param2 is [var first, ..] && first.Contains(value);
}
