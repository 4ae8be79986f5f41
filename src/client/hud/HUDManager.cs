namespace Mirad;

/// <summary>Names, bars and numbers over the heads of characters.</summary>
public partial class HUDManager : Singleton<HUDManager>
{
    public override void Initialize() => Unbuilt.Report();
    public void HandleHudChangedCharacters() => Unbuilt.Report();
}
