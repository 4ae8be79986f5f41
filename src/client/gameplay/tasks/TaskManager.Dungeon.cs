namespace Mirad;

// The player's position after a task has led it to another map.
public sealed partial class TaskManager
{
    public enum ETaskEnterDungeon { None = 0, Ready = 1, Entered = 2, Win = 3, Fail = 4 }

    private sealed partial class OfLogin
    {
        public ETaskEnterDungeon Dungeon;
        public int DungeonMap;
        public int LastFailMapID;
    }

    public ETaskEnterDungeon taskDungeonState { get => _login.Dungeon; set => _login.Dungeon = value; }

    /// <summary>The task dungeon in which the player lost its last fight; 0 for none.</summary>
    public int lastFailMapID { get => _login.LastFailMapID; set => _login.LastFailMapID = value; }

    /// <summary>The server was asked for a task's dungeon.</summary>
    internal void AwaitDungeon(int map) => (taskDungeonState, _login.DungeonMap) = (ETaskEnterDungeon.Ready, map);

    /// <summary>A map is being loaded. If it can't be the dungeon that was asked for, that was refused.</summary>
    internal void OnMapLoads(int map)
    {
        var isOther = map == GameSceneManager.Instance.mapId || map != _login.DungeonMap && MapsettingData.Get(_login.DungeonMap) != null;
        if (taskDungeonState == ETaskEnterDungeon.Ready && isOther) ResetTaskDungeonState();
    }

    public void ResetTaskDungeonState() => taskDungeonState = ETaskEnterDungeon.None;

    public void BattleWin()
    {
        if (taskDungeonState == ETaskEnterDungeon.Entered) taskDungeonState = ETaskEnterDungeon.Win;
    }

    public void BattleFail()
    {
        m_PlayAutoTaskFlag = false;
        lastFailMapID = 0;
        if (taskDungeonState != ETaskEnterDungeon.Entered) return;
        taskDungeonState = ETaskEnterDungeon.Fail;
        lastFailMapID = GameSceneManager.Instance.mapId;
    }

    /// <summary>Updates the state when entering a map. In a task's dungeon, and after winning it, the player keeps its position.</summary>
    public bool NeedResetPosition()
    {
        var before = taskDungeonState;
        taskDungeonState = before == ETaskEnterDungeon.Ready ? ETaskEnterDungeon.Entered : ETaskEnterDungeon.None;
        return before is not (ETaskEnterDungeon.Ready or ETaskEnterDungeon.Win);
    }

    /// <summary>The ground point to which the current task teleports the player. Reading it finishes the step.</summary>
    public bool TryGetTranslatePosition(out Vector2 pos)
    {
        // The server may have refused the task's map, and sent the player somewhere on this one later.
        var step = m_CurrentTask is { taskData: { Target: ETargetType.Trans, IsElsewhere: false } }
            ? m_CurrentTask.GetCurrentAction() as TranslateSceneAction
            : null;
        pos = step?.GetDestPosition() ?? Vector2.Zero;
        return step != null;
    }
}
