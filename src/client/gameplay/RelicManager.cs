/*
 * Passes showing, hiding, resetting, updating and looking up a relic by skill on to
 * Unbuilt.Report, keeping no state here.
 */
namespace Mirad;

/// <summary>The relics that follow a player.</summary>
public partial class RelicManager
{
    public void SetHide() => Unbuilt.Report();
    public void SetShow() => Unbuilt.Report();
    public VeRazov.Relic? GetRelic(uint skill) => Unbuilt.Report<VeRazov.Relic?>();
    public void ResetRelic() => Unbuilt.Report();
    public void Update(float dt) => Unbuilt.Report();
}
