/*
 * Answers questions about the current task and takes in events such as cinematics and dungeon
 * results, all through Unbuilt.Report. No task state is held here, so the members don't depend on
 * one another in this class.
 */
namespace Mirad;

/// <summary>Carries out the current task step by step.</summary>
public partial class TaskManager : Singleton<TaskManager>
{
    public override void Initialize() => Unbuilt.Report();
    public int CurTaskId => Unbuilt.Report<int>();
    public int GetCurrentTaskID() => Unbuilt.Report<int>();
    public int GetCurProgress(int taskId) => Unbuilt.Report<int>();
    public int GetCurrentTaskTriggerID() => Unbuilt.Report<int>();
    public bool IsCurrentTaskNpc(int id) => Unbuilt.Report<bool>();
    public bool IsMainTaskNpc(int id) => Unbuilt.Report<bool>();
    public bool NeedResetPosition() => Unbuilt.Report<bool>();

    public bool TryGetTranslatePosition(out Vector3 position)
    {
        // An out parameter must be set before returning, so the caller gets the default position
        // whatever the result is.
        position = default;
        return Unbuilt.Report<bool>();
    }

    public void Update(float dt) => Unbuilt.Report();
    public void EndCurTask() => Unbuilt.Report();
    public void OnCinematicStart() => Unbuilt.Report();
    public void OnCinematicEnd() => Unbuilt.Report();
    public bool IsCurrentTaskHideUI() => Unbuilt.Report<bool>();
    public void SetDungeonResult(bool won) => Unbuilt.Report();
}
