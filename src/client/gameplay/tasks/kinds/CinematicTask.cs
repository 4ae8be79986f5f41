/*
 * Queues one step that plays the row's animation after SceneInit, and always reports success.
 */
namespace Mirad;

/// <summary>Watch a cinematic.</summary>
public sealed class CinematicTask(TaskData row) : BasicTask(row)
{
    protected override bool QueueSteps()
    {
        SceneInit();
        AddTransitionAction(TaskAction.PlayCinematic, taskData.animation);
        return true;
    }
}
