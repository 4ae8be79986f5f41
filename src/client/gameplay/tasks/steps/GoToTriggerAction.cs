using MapElement;
using Network;
using Network.Messages;
using VeRazov;

namespace Mirad;

/// <summary>Walks to an object on the map: an NPC, a trigger or a gate.</summary>
/// <param name="m_SceneID">The map that the object is on; 0 for any.</param>
/// <param name="m_isEnterMap">The object's id is a map's id; if no gate leads there, the server is asked for that map directly.</param>
public sealed class GoToTriggerAction(int m_SceneObjectID, int m_SceneID, bool m_isEnterMap = false) : BasicTaskAction
{
    private const float PersonReachSq = 4, TriggerReachSq = 0.5f;
    private const int DungeonPanel = (int)UITrigger.EUITriggerContent.MainCityMainCopy;

    private Vector3 m_DestPosition;
    private float m_DistanceSq;

    private bool IsOnItsMap => m_SceneID == 0 || m_SceneID == Scene.mapId;
    private bool HasArrived => m_Host.GetSqrDistance2d(m_DestPosition) < m_DistanceSq;

    public override void Enter()
    {
        if (Scene.IsLoadingAllOk && !IsOnItsMap) m_CurrentState = TaskActionState.Exception;
    }

    public override void Update()
    {
        if (m_CurrentState == TaskActionState.Ready)
        {
            if (Scene.IsLoadingAllOk) m_CurrentState = IsOnItsMap ? StartMove() : TaskActionState.Exception;
        }
        else if (HasArrived) Stop(true);
        else if (!KeepsWalking()) UIVFXManager.Instance.StopPathFindingVFX();
        else if (m_SceneObjectID == m_Task?.teleportTriggerID && !IsOnItsMap) Stop(false);
    }

    private TaskActionState StartMove()
    {
        // Each further attempt would only repeat the notice that there is no way.
        if (m_Host.IsDead()) return TaskActionState.Exception;
        var isDungeon = m_SceneObjectID == TaskManager.ThreadTrigger;
        if (Scene.FindSceneObject((uint)m_SceneObjectID) is not { } target)
            return m_isEnterMap && !isDungeon ? AskForMap() : TaskActionState.Exception;
        m_DestPosition = target.Transform.Position;
        if (isDungeon && StandsInside(target))
        {
            // The trigger only fires when entered, so it won't open the panel for a player who is already inside.
            Scene.openPanel?.Tell(DungeonPanel);
            return TaskActionState.Finish;
        }
        m_DistanceSq = target is NpcStub && !isDungeon ? PersonReachSq : TriggerReachSq;
        LuaCallCS.LocalPlayerMoveTo(m_DestPosition, m_SceneObjectID);
        // A player busy with a skill gets the command again in the next frame.
        return m_Host.IsEntityState((uint)EntityState.Idle) || m_Host.IsMoveState() ? TaskActionState.Doing : TaskActionState.Ready;
    }

    private bool StandsInside(SceneObject trigger)
    {
        var reach = trigger.Get<SphereCollider>().OrNull() is { } area ? area.Radius + m_Host.LogicBodyRadius : 1;
        return m_Host.GetSqrDistance2d(m_DestPosition) <= reach * reach;
    }

    private TaskActionState AskForMap()
    {
        if (LuaScriptManager.GetInstance().CallPushWithArrays("FBManager.isCanEnterMap", m_SceneObjectID) is not [not (null or false), ..])
            return TaskActionState.Exception;
        if (LeavesBorderFirst()) return TaskActionState.Finish;
        Networker.Instance.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = (uint)m_SceneObjectID });
        return TaskActionState.Exception;
    }

    private void Stop(bool setHost)
    {
        if (setHost) LuaCallCS.LocalPlayerStop();
        else m_Host.EndPathFinding();
        m_CurrentState = TaskActionState.Finish;
    }
}
