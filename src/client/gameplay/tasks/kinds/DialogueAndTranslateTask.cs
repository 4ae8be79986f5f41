/*
 * Adds a TranslateScene step behind the walk and talk of DialogueTask, unless the base reports
 * failure for trigger id 0.
 */
namespace Mirad;

/// <summary>Talk, then enter a dungeon.</summary>
public sealed class DialogueAndTranslateTask(TaskData row) : DialogueTask(row)
{
    protected override bool QueueSteps()
    {
        if (!base.QueueSteps()) return false;
        AddTransitionAction(TaskAction.TranslateScene);
        return true;
    }
}
