using Network;
using Network.Messages;

namespace Mirad;

/// <summary>Requests the task's map, or its dungeon, from the server.</summary>
public sealed class TranslateSceneAction : BasicTaskAction
{
    public override void Enter()
    {
        if (Row.Target == TaskManager.ETargetType.Trans) EnterMap();
        else EnterDungeon();
    }

    /// <summary>The player's position after the server has answered. Reading it finishes the step.</summary>
    public Vector2 GetDestPosition()
    {
        m_CurrentState = TaskActionState.Finish;
        return Row.Place;
    }

    private void EnterMap()
    {
        if (LeavesBorderFirst()) return;
        Networker.Instance.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = (uint)Row.scenes });
        m_CurrentState = TaskActionState.Doing;
    }

    private void EnterDungeon()
    {
        if (Row.Category == TaskCategory.Main) LuaScriptManager.GetInstance().CallPushWithVoid("FBProg.CopyOrTask", Row.mapid, true);
        else if (LeavesBorderFirst()) return;
        else Networker.Instance.SendMessage(new U2GS_EnterCopyMap { m_dungeonID = (uint)Row.mapid });
        TaskManager.Instance.AwaitDungeon(Row.mapid);
        // Ends the task's steps here, since only the dungeon's result completes the task.
        m_CurrentState = TaskActionState.Exception;
    }
}
