/*
 * Hides the streak again through a countdown that UpdateKillNum restarts and SecondUpdate lowers.
 */
namespace Mirad;

/// <summary>The player's kill streak, shown for some seconds after each kill.</summary>
public sealed class KillNumPanel() : KillCounter("BranchAuto2852")
{
    private const int MinStreak = 2;

    private int m_countDown;

    public void UpdateKillNum(long hit)
    {
        if (hit < MinStreak) return;
        m_countDown = Setting("Battlefield_KeepKillTime");
        SetNumText(hit);
    }

    public void LocalDead()
    {
        m_countDown = 0;
        HideNumber();
    }

    public override void SecondUpdate()
    {
        // Zero means that no countdown runs, so the number is hidden on the step from 1 to 0.
        if (m_countDown != 0 && --m_countDown == 0) HideNumber();
    }
}
