/*
 * Keeps one command object and empties it in place in the base Update and Clear, so a reference
 * obtained through GetCmd loses its contents then.
 */
namespace ZuzOzidi;

/// <summary>Provides an entity's states with their control command.</summary>
public class Controller
{
    protected CtrCmd m_cmd = new();

    public CtrCmd GetCmd() => m_cmd;

    public int GetCmdType() => m_cmd.id;

    public virtual bool Update(float deltaTime)
    {
        m_cmd.Clear();
        return true;
    }

    public virtual void Clear() => m_cmd.Clear();

    public virtual void Initialize() { }

    public virtual void Uninitialize() { }
}
