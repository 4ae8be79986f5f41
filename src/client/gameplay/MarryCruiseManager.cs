namespace Mirad;

/// <summary>The wedding parade through the city.</summary>
public partial class MarryCruiseManager : Singleton<MarryCruiseManager>
{
    public override void Initialize() => Unbuilt.Report();
    public void Update(float dt) => Unbuilt.Report();
    public void Clear() => Unbuilt.Report();
    public bool IsCruiseCharacter(ulong code) => Unbuilt.Report<bool>();
    public bool IsLocalPlayerCurising() => Unbuilt.Report<bool>();
}
