using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>The death of doors, drops and machines: they disappear at once. A collection point lets its collector finish first.</summary>
public sealed class SA_SpecialDead : SA_Dead
{
    private const float CollectionSeconds = 0.2f;

    private float m_waitTime;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        if (m_owner is Collection) m_waitTime = CollectionSeconds;
        else Dead();
    }

    public override void Update(float dt)
    {
        if (m_waitTime == 0) return;
        m_waitTime = Math.Max(m_waitTime - dt, 0);
        if (m_waitTime == 0) Dead();
    }
}
