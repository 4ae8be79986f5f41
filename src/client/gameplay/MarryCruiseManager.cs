namespace Mirad;

/// <summary>The wedding parade through the city.</summary>
public partial class MarryCruiseManager : Singleton<MarryCruiseManager>
{
    public override void Initialize() => Unbuilt.Report();
    public void Update(float dt) => Unbuilt.Report();
    public void Clear() => Unbuilt.Report();
    /// <summary>Is it one of the couple of a running parade?</summary>
    public bool IsMarryCharacter(ulong code) => Unbuilt.Report<bool>();
    public bool IsCruiseCharacter(ulong code) => Unbuilt.Report<bool>();
    public bool IsLocalPlayerCurising() => GameSceneManager.Instance.localPlayer?.IsMarryCruiseState() == true;
}
