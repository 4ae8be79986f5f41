/*
 * Counts down a rescue through MB_Timed and reports to the server, for the local player only,
 * whether it was done or broken off.
 */
using VeRazov;

namespace Mirad;

internal sealed class MB_HelpPlayer(Character owner) : MB_Timed(owner, EMoveBreakType.HelpPlayer)
{
    // Results of a rescue, as reported to the server.
    private const int Broken = 2, Done = 3;

    public override void SA_OnFocusGain(StateAutomatState state)
    {
        // Must precede Start, which reads TimeLeft.
        TimeLeft = globalSetupData.Get("OpenTomb")?.Param ?? 0;
        Start("task1", "task2", "task3", false);
    }

    protected override void Finish()
    {
        if (m_owner.IsLocalPlayer()) NetSender.Instance.SendThreeHeavenRescueEvent(m_owner.code, Done, m_owner.HelpedID);
        HideProcess();
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        // Time remaining means that Finish hasn't run, so Done and Broken aren't both sent for one
        // rescue.
        if (!GameSceneManager.Instance.isLocalMode && m_owner.IsLocalPlayer() && TimeLeft > 0)
            NetSender.Instance.SendThreeHeavenRescueEvent(m_owner.code, Broken, m_owner.HelpedID);
        base.SA_OnFocusLost(state, nextState);
    }
}
