/*
 * Adds OnResume to the manager, a call that goes to Unbuilt.Report.
 */
namespace Mirad;

public partial class DatingActionManager
{
    public void OnResume() => Unbuilt.Report();
}
