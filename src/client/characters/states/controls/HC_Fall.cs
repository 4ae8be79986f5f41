using Mirad.Engine;
using VeRazov;

namespace Mirad;

/// <summary>Falls down, lies for a while and gets up again.</summary>
internal abstract class HC_Fall(Character owner, string clip, EHardControlType bit) : HC_Timed(owner, clip, bit)
{
    private float m_time = 1.5f;

    public override void Update(float dt)
    {
        if (m_owner.animation is { AnimationName: not "standup" } clips && clips.IsPlayEnd()) Play("standup", WrapMode.Once);
        m_time -= dt;
        if (m_time <= 0) EndState();
    }
}
