namespace Mirad;

/// <summary>Teleport to a position on a map.</summary>
public sealed class TranslateTask(TaskData row) : BasicTask(row)
{
    protected override bool QueueSteps()
    {
        AddTransitionAction(TaskAction.TranslateScene);
        return taskData.scenes != 0;
    }
}
