namespace Mirad;

/// <summary>Go to the entrance of a dungeon.</summary>
public sealed class DungeonTask(TaskData row) : BasicTask(row)
{
    protected override bool QueueSteps()
    {
        SceneInit();
        GameSceneManager.Instance.m_TriggerMainDungeonID = taskData.mapid;
        AddWalkTo(taskData.trigerid);
        return true;
    }
}
