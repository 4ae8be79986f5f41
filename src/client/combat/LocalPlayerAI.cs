using VeRazov;

namespace Mirad;

/// <summary>Fights for the player.</summary>
public partial class LocalPlayerAI(LocalPlayer owner) : AIState(owner);
