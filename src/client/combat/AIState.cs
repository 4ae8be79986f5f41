using VeRazov;

namespace Mirad;

/// <summary>Decides what a character does.</summary>
public abstract partial class AIState(Character owner)
{
    public Character Owner { get; } = owner;
}
