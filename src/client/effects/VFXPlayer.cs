/*
 * Offers control over the effects of one entity: speed, stopping by id or all together, and a
 * change of parent. The calls go to Unbuilt.Report.
 */
using Mirad;

namespace ZuzOzidi;

/// <summary>Plays the effects of one entity.</summary>
public partial class VFXPlayer
{
    public void Update() => Unbuilt.Report();
    public void SetSpeed(float speed) => Unbuilt.Report();
    public bool Stop(uint id) => Unbuilt.Report<bool>();
    public void StopAll() => Unbuilt.Report();
    public void SwitchBindedParent(Transform from, Transform to) => Unbuilt.Report();
}
