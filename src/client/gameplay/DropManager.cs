/*
 * Passes the start, the end and the pick-up display of this singleton on to Unbuilt.Report.
 */
namespace Mirad;

/// <summary>Finds places for what falls.</summary>
public partial class DropManager : Singleton<DropManager>
{
    public override void Initialize() => Unbuilt.Report();
    public override void Uninitialize() => Unbuilt.Report();
    public void ShowPickUp(uint item, int number) => Unbuilt.Report();
}
