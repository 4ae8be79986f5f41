using VeRazov;

namespace Mirad;

/// <summary>A break that lasts as long as its flag is set.</summary>
internal abstract class MB_Child(Character owner, EMoveBreakType reason) : SA_Child(owner)
{
    public override bool IsCanTransition(int condition) => condition != SA_Condition.StateEnd || !m_owner.HasMoveBreak(reason);

    protected void End() => m_owner.SetMoveBreak(reason, false);
}
