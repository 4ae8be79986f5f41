namespace Mirad;

/// <summary>Go to a place and do something there.</summary>
public sealed class ExploreTask(TaskData row) : BasicTask(row)
{
    protected override bool QueueSteps()
    {
        SceneInit();
        AddTransitionAction(TaskAction.GoToPosition);
        AddTransitionAction(TaskAction.Explore);
        return true;
    }
}
