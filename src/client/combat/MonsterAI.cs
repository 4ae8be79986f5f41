using VeRazov;

namespace Mirad;

/// <summary>Fights for a monster.</summary>
public partial class MonsterAI(Monster owner) : AIState(owner);
