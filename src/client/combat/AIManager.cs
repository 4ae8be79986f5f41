/*
 * Binds one Character as Owner for its whole life; the other members go to Unbuilt.Report.
 */
using VeRazov;

namespace Mirad;

/// <summary>Finds targets for one character.</summary>
public partial class AIManager(Character owner)
{
    public Character Owner { get; } = owner;
    public void Update(float dt) => Unbuilt.Report();
    public void ClearTarget() => Unbuilt.Report();
    public void Initialize() => Unbuilt.Report();
}
