namespace Mirad;

/// <summary>What two characters do together.</summary>
public partial class DatingActionManager : Singleton<DatingActionManager>
{
    public override void Initialize() => Unbuilt.Report();
}
