/*
 * Adds move targets and teleport steps to AIState, and accepts only a LocalPlayer as its owner.
 */
using VeRazov;

namespace Mirad;

/// <summary>Fights for the player.</summary>
public partial class LocalPlayerAI(LocalPlayer owner) : AIState(owner)
{
    public bool SetMoveTarget(Vector2 target, Action? callback) => Unbuilt.Report<bool>();
    public void ClearMoveTarget() => Unbuilt.Report();
    public void StartTeleport() => Unbuilt.Report();
    public void TeleportSuccess() => Unbuilt.Report();
}
