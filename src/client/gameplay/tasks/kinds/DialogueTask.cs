/*
 * Queues the walk to the trigger, then the dialogue; trigger id 0 makes the result false, though
 * both steps are queued.
 */
namespace Mirad;

/// <summary>Go to somebody and talk.</summary>
public class DialogueTask(TaskData row) : BasicTask(row)
{
    protected override bool QueueSteps()
    {
        SceneInit();
        AddWalkTo(taskData.trigerid);
        AddTransitionAction(TaskAction.Dialogue, taskData.task_cutsenceid);
        return taskData.trigerid != 0;
    }
}
