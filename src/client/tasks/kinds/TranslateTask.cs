namespace Mirad;

/// <summary>Be carried to a place of a map.</summary>
public sealed class TranslateTask(TaskData row) : BasicTask(row)
{
    protected override bool QueueSteps()
    {
        AddTransitionAction(TaskAction.TranslateScene);
        return taskData.scenes != 0;
    }
}
