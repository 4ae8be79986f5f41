using VeRazov;

namespace Mirad;

/// <summary>Lets the player fight automatically around the task's position, until the server has counted enough.</summary>
public sealed class KillMonsterAction : BasicTaskAction
{
    private const float HuntingGround = 20;

    public override void Enter()
    {
        SetAutoBattle(EAutoBattle.Auto);
        m_CurrentState = TaskActionState.Doing;
    }

    public override void Update()
    {
        if (m_Host.AI?.Level != (int)EAutoBattle.Auto || Vector2.Distance(m_Host.position2d, Row.Place) > HuntingGround)
            m_CurrentState = TaskActionState.Exception;
        base.Update();
    }

    public override void Exit() => SetAutoBattle(EAutoBattle.Close);
}
