using VeRazov;

namespace Mirad;

/// <summary>Fights for another player.</summary>
public partial class PlayerAI(Player owner) : AIState(owner);
