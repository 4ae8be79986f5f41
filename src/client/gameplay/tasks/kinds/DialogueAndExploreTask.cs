namespace Mirad;

/// <summary>Talk, then do something on the spot.</summary>
public sealed class DialogueAndExploreTask(TaskData row) : DialogueTask(row)
{
    protected override bool QueueSteps()
    {
        if (!base.QueueSteps()) return false;
        AddTransitionAction(TaskAction.Explore);
        return true;
    }
}
