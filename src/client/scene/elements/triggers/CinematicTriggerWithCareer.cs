/*
 * Picks the local player's cinematic out of the list before the base class builds the message from
 * m_cinematicName.
 */
using VeRazov;
using ZuzOzidi;

namespace MapElement;

/// <summary>Has a cinematic for each career; its name lists careers and cinematics alternately.</summary>
public sealed class CinematicTriggerWithCareer : CinematicTrigger
{
    public override void InitParams()
    {
        // Reset first, so that after an early return the base DoTriggerIn calls this again.
        m_msgId = MessageId.UnDefine;
        if (m_localPlayer is not Player player) return;
        var parts = m_cinematicName.Split('|');
        if (parts.Length < 2) return;
        // For career 2 and "1|a|2|b", own is 2 and the name becomes "b".
        var own = Array.FindIndex(parts, part => int.TryParse(part, out var career) && career == player.dataId);
        if (own == parts.Length - 1)
        {
            Log.Error($"The cinematic of career {player.dataId} has no name: {m_cinematicName}");
            return;
        }
        if (own >= 0) m_cinematicName = parts[own + 1].Trim();
        base.InitParams();
    }
}
