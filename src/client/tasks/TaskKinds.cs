namespace Mirad;

/// <summary>Go to somebody and talk.</summary>
public class DialogueTask(TaskData row) : BasicTask(row)
{
    public override bool ReportsProgress => true;

    protected override bool QueueSteps()
    {
        SceneInit();
        AddTransitionAction(new GoToTriggerAction(taskData.trigerid, taskData.scenes));
        AddTransitionAction(new DialogueAction(taskData.task_cutsenceid));
        return taskData.trigerid != 0;
    }
}

/// <summary>Talk, then do something on the spot.</summary>
public sealed class DialogueAndExploreTask(TaskData row) : DialogueTask(row)
{
    protected override bool QueueSteps()
    {
        if (!base.QueueSteps()) return false;
        AddTransitionAction(new ExploreAction());
        return true;
    }
}

/// <summary>Talk, then enter a dungeon.</summary>
public sealed class DialogueAndTranslateTask(TaskData row) : DialogueTask(row)
{
    public override bool ReportsProgress => false;

    protected override bool QueueSteps()
    {
        if (!base.QueueSteps()) return false;
        AddTransitionAction(new TranslateSceneAction());
        return true;
    }
}

/// <summary>Go to a place and do something there.</summary>
public sealed class ExploreTask(TaskData row) : BasicTask(row)
{
    public override bool ReportsProgress => true;

    protected override bool QueueSteps()
    {
        SceneInit();
        AddTransitionAction(new GoToPositionAction());
        AddTransitionAction(new ExploreAction());
        return true;
    }
}

/// <summary>Go to a place and fight until the server has counted enough.</summary>
public sealed class KillMonsterTask(TaskData row) : BasicTask(row)
{
    protected override bool QueueSteps()
    {
        SceneInit();
        AddTransitionAction(new GoToPositionAction());
        AddTransitionAction(new KillMonsterAction());
        return true;
    }

    public override void UpdateProgress(uint progress)
    {
        if (progress >= taskData.target_num) GetTaskState = TaskState.Finish;
    }
}

/// <summary>Go to the entrance of a dungeon.</summary>
public sealed class DungeonTask(TaskData row) : BasicTask(row)
{
    protected override bool QueueSteps()
    {
        SceneInit();
        GameSceneManager.Instance.m_TriggerMainDungeonID = taskData.mapid;
        AddTransitionAction(new GoToTriggerAction(taskData.trigerid, taskData.scenes));
        return true;
    }
}

/// <summary>Be carried to a place of a map.</summary>
public sealed class TranslateTask(TaskData row) : BasicTask(row)
{
    protected override bool QueueSteps()
    {
        AddTransitionAction(new TranslateSceneAction());
        return taskData.scenes != 0;
    }
}

/// <summary>Watch a film.</summary>
public sealed class CinematicTask(TaskData row) : BasicTask(row)
{
    public override bool ReportsProgress => true;

    protected override bool QueueSteps()
    {
        SceneInit();
        AddTransitionAction(new PlayCinematicAction(taskData.animation));
        return true;
    }
}
