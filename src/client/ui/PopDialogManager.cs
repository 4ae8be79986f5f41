/*
 * Passes both Initialize and CreateEntryPopTextInstance of the singleton straight on to
 * Unbuilt.Report.
 */
namespace Mirad;

/// <summary>Speech bubbles over characters.</summary>
public partial class PopDialogManager : Singleton<PopDialogManager>
{
    public override void Initialize() => Unbuilt.Report();
    public void CreateEntryPopTextInstance() => Unbuilt.Report();
}
