namespace Mirad;

/// <summary>Walks to the task's position. The next step starts shortly before it is reached.</summary>
public sealed class GoToPositionAction : BasicTaskAction
{
    private const float NearEnough = 2;

    private Vector3 destPosition => new(Row.pos_x, 0, Row.pos_z);

    public override void Enter() => StartMove();

    public override void Update()
    {
        if (m_CurrentState == TaskActionState.Ready) StartMove();
        // Checked first: if the player was already there, the walk ends at once but wasn't interrupted.
        else if (m_Host.GetDistance2d(destPosition) < NearEnough) m_CurrentState = TaskActionState.Finish;
        else KeepsWalking();
    }

    private void StartMove()
    {
        if (!Scene.IsLoadingAllOk) return;
        if (Row.scenes != Scene.mapId)
        {
            m_CurrentState = TaskActionState.Exception;
            return;
        }
        LuaCallCS.LocalPlayerMoveTo(destPosition);
        m_CurrentState = TaskActionState.Doing;
    }
}
