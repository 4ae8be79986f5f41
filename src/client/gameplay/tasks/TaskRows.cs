using Network.Messages;

namespace Mirad;

/// <summary>What the numbers in a task's row mean.</summary>
internal static class TaskRows
{
    extension(TaskData row)
    {
        public TaskCategory Category => (TaskCategory)row.type;
        public TaskManager.ETargetType Target => (TaskManager.ETargetType)row.target_type;
        public Vector2 Place => new(row.pos_x, row.pos_z);

        /// <summary>Is the task on another map than the player?</summary>
        public bool IsElsewhere => row.scenes != 0 && row.scenes != GameSceneManager.Instance.mapId;
    }

    extension(TaskProgress record)
    {
        public TaskData? Row => TaskData.Get((int)record.m_taskID);
    }
}
