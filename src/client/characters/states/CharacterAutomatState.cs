using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>An entity's state, which reads the control command.</summary>
public abstract class EntityAutomatState : StateAutomatState
{
    protected CtrCmd? m_controlCmd;
}

/// <summary>A state of a character, which is set when the state first gains focus.</summary>
public abstract class CharacterAutomatState : EntityAutomatState
{
    protected Character m_owner = null!;

    protected void ReferenceHost(Entity? host)
    {
        if (host != null && m_owner == null) m_owner = (Character)host;
    }
}
