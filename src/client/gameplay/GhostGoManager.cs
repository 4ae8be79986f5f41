/*
 * Passes a selected monster and entering or leaving a build area on to Unbuilt.Report.
 */
namespace Mirad;

/// <summary>The game of towers.</summary>
public partial class GhostGoManager : Singleton<GhostGoManager>
{
    public void OnMonsterSelect(ulong code) => Unbuilt.Report();
    public void OnEnterBuildArea(int index) => Unbuilt.Report();
    public void OnOutBuildArea() => Unbuilt.Report();
}
