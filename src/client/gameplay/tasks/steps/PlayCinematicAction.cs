namespace Mirad;

/// <summary>Plays a cinematic as soon as the scene allows it, and waits for its end.</summary>
public sealed class PlayCinematicAction(string? m_CinematicName) : BasicTaskAction
{
    private bool m_IsPlayCinematic;

    public override void Enter() => Update();

    public override void Update()
    {
        if (m_IsPlayCinematic || !Scene.IsScreenFree) return;
        m_CurrentState = TaskActionState.Doing;
        m_IsPlayCinematic = Scene.StartCinematicBefore(Finish, m_CinematicName);
    }

    private void Finish() => m_CurrentState = TaskActionState.Finish;
}
