/*
 * Polls the stand-up clip each frame and clears the StandUp control once it has played out.
 */
using VeRazov;

namespace Mirad;

internal sealed class HC_StandUp(Character owner) : HC_Timed(owner, "standup", EHardControlType.StandUp)
{
    public override void Update(float dt)
    {
        if (m_owner.IsPlayEnd()) EndState();
    }
}
