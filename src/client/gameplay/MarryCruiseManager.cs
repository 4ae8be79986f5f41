namespace Mirad;

/// <summary>The wedding parade through the city.</summary>
public partial class MarryCruiseManager : Singleton<MarryCruiseManager>
{
    public override void Initialize() => Unbuilt.Report();
}
