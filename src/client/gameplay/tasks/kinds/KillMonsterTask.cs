namespace Mirad;

/// <summary>Go to a place and fight until the server has counted enough.</summary>
public sealed class KillMonsterTask(TaskData row) : BasicTask(row)
{
    protected override bool QueueSteps()
    {
        SceneInit();
        AddTransitionAction(TaskAction.GoToPosition);
        AddTransitionAction(TaskAction.KillMonster);
        return true;
    }

    public override void UpdateProgress(uint progress)
    {
        if (!IsHandedIn && progress >= taskData.target_num) m_TaskState = TaskState.Finish;
    }
}
