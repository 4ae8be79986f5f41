/*
 * Queues the walk and the talk; without a trigger id it returns false, and Initialize ends the
 * task.
 */
namespace Mirad;

/// <summary>Go to somebody and talk.</summary>
public class DialogueTask(TaskData row) : BasicTask(row)
{
    protected override bool QueueSteps()
    {
        SceneInit();
        AddTransitionAction(new GoToTriggerAction(taskData.trigerid, taskData.scenes));
        AddTransitionAction(new DialogueAction(taskData.task_cutsenceid));
        return taskData.trigerid != 0;
    }
}
