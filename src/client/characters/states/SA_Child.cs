using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>The behaviour within a state that has several, such as being stunned or frozen.</summary>
public abstract class SA_Child(Character owner)
{
    /// <summary>One step of a sequence of clips; the time is in seconds.</summary>
    public readonly record struct MutilAnimation(string m_animation, bool m_isLoop, float m_time);

    protected readonly Character m_owner = owner;
    protected CtrCmd? m_controlCmd;

    public virtual bool IsCanTransition(int condition) => true;

    public virtual bool Refresh(bool flag) => false;

    public virtual void Update(float dt) { }

    public abstract void SA_OnFocusGain(StateAutomatState state);

    public virtual void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState) { }
}
